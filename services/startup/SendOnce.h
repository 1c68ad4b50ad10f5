#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Owner.h"

#include <functional>
#include <optional>
#include <string>

namespace Tessane {

// Brings one text to the server, once in a run. It begins a second after it was made, and tries again after a refusal
// or a lost connection.
class SendOnce final : public Owner {
public:
    using SendFunction = std::function<void(const std::string& text, Callback<bool> onAnswer)>;
    struct Job {
        std::function<bool()> MayBeSent;
        std::function<std::string()> Text;  // empty while there is none yet
        SendFunction Send;
        double PauseSeconds = 0;  // before the next try; 0 is one frame
    };
    explicit SendOnce(Job job);

    void StartOver();  // also after a success

private:
    Routine Deliver();

    const Job _job;
    Latest _delivery, _request;
    std::optional<bool> _answer;
};

}  // namespace Tessane
