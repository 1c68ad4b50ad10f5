#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "devtools/console/CommandSet.h"
#include "devtools/errors/ErrorLoggerInitializer.h"
#include "engine/base/Console.h"
#include "engine/scene/Scene.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

namespace {

std::string ShowPanel(const std::string& panelType) {
    const PanelType type = Converter::FromText<PanelType>(panelType).value_or(PanelType::None);
    const bool isAsWritten = NameOf(type) == panelType || Converter::FromText<int>(panelType);
    if (type == PanelType::None || !isAsWritten) return "panel not found: " + panelType;
    PanelsManager::Show(type);
    return "showing panel: " + panelType;
}

void TestError(const std::string& message) { Console::Error(message); }

void TestException() { throw std::runtime_error("test exception"); }

std::optional<bool> SetSendErrors(bool sendingEnabled) {
    const auto errorLogger = Scene::Current().FindFirst<ErrorLoggerInitializer>();
    if (!errorLogger) return std::nullopt;
    errorLogger->SetSendErrors(sendingEnabled);
    return errorLogger->SendErrors();
}

std::string Token(std::optional<std::string> token) {
    const auto localData = GameServices::LocalData();
    if (!localData) return "missing local data";
    if (token && !token->empty()) localData->Token.Set(*token);
    return localData->Token.Get();
}

CommandSet DevCommands() {
    return {"",
            {{"panel", &ShowPanel, {"panelType"}},
             {"test.error", &TestError, {"message"}},
             {"test.exception", &TestException},
             {"error.send", &SetSendErrors, {"sendingEnabled"}},
             {"token", &Token, {"token"}, Private}}};
}

const RegisteredCommands registered{&DevCommands};

}  // namespace
}  // namespace Velmora
