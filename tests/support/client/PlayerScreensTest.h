#pragma once
#include "client/shell/panels/PanelsManager.h"
#include "tests/support/client/ShellTest.h"

namespace Velmora {

// At home in the product that the parameter names.
class PlayerScreensTest : public ShellTest, public testing::WithParamInterface<const char*> {
protected:
    PlayerScreensTest() : ShellTest(GetParam()) {
        GoHome();
        Settle();
        TakeRequests();
    }

    void Rest() {  // until windows stand still, answers are in, and the next tap is no second one
        for (int half = 0; half < 2; ++half) {
            StepSeconds(0.25);
            Settle();
        }
    }
    void Open(PanelType type, PanelConfig config = {}) {
        PanelsManager::Show(type, std::move(config));
        Rest();
    }
    void Do(std::string_view button) {
        Tap(button);
        Rest();
    }
    void Press(std::string_view button) {  // also one that its list has scrolled out of sight
        ScrollTo(button);
        Do(button);
    }
    void Write(std::string_view field, std::string text) {
        Do(field);
        Type(std::move(text));
        Rest();
    }
    std::vector<std::string> Requests(std::string_view word) {  // those since the last look that hold it
        std::vector<std::string> requests = TakeRequests();
        std::erase_if(requests, [&](const std::string& request) { return request.find(word) == request.npos; });
        return requests;
    }
    void Pictures(const std::string& name) { TakePictures(_product + "-" + name); }
    std::string Alert() { return IsShown("AlertText") ? TextOf("AlertText") : ""; }
};

#define IN_BOTH_PRODUCTS(Suite)                                              \
    INSTANTIATE_TEST_SUITE_P(, Suite, testing::Values("velmora", "kestrow"), \
                             [](const auto& info) { return info.param; })

}  // namespace Velmora
