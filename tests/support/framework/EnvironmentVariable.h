#pragma once
#include <cstdlib>
#include <ctime>
#include <optional>
#include <string>

namespace Tessane {

// Sets a variable of the environment while it lives. "TZ" takes effect at once.
class EnvironmentVariable {
public:
    EnvironmentVariable(const char* name, const char* value) : _name(name) {
        if (const char* old = std::getenv(name)) _old = old;
        setenv(name, value, true);
        tzset();
    }
    ~EnvironmentVariable() {
        _old ? setenv(_name, _old->c_str(), true) : unsetenv(_name);
        tzset();
    }

private:
    const char* _name;
    std::optional<std::string> _old;
};

}  // namespace Tessane
