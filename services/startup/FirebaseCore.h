#pragma once
#include "framework/core/Services.h"
#include "services/platform/MobileBackend.h"

#include <vector>

namespace Tessane {

// The service that starts the mobile back-end, and holds back what needs it. Main thread only.
class FirebaseCore final : public Owner {
public:
    static void Create();  // registers one for the rest of the run

    void Initialize();  // ignored while a start is running; one that has failed can be repeated
    bool IsInitialized() const { return _isInitialized; }
    void ExecuteWhenInitialized(Callback<> action);  // once; inside the call if it is initialized already

    MobileBackend Backend;

private:
    void OnDependenciesChecked(DependencyStatus status);

    const LoggerWrapper _logger = Services::Log("FIREBASE");
    bool _isInitializing = false, _isInitialized = false;
    std::vector<Callback<>> _executeOnInitialize;
};

}  // namespace Tessane
