#pragma once
#include "engine/scene/Callback.h"
#include "framework/core/ServiceLocator.h"

namespace Tessane {

// Does `work` on a pool thread and gives its result to `answer` on the main thread:
//
//     RunAside("decode avatar", [bytes] { return DecodePng(bytes); },
//              Late(_picture, [this](Sprite picture) { _avatar->SetSprite(picture); }));
//
// `work` must hold values only. No answer comes when it throws, which is logged, or after quit. False: not begun.
template <class Work>
bool RunAside(std::string_view name, Work work, Callback<std::invoke_result_t<Work&>> answer) {
    auto action = [work = std::move(work), answer = std::move(answer)](Dispatcher& dispatcher, ThreadRun&) mutable {
        auto result = work();
        dispatcher.TryExecuteOnMainThreadAsync(
            [answer = std::move(answer), result = std::move(result)]() mutable { answer(std::move(result)); });
    };
    return Services::Core()->BackgroundWorker.TryExecuteOnBackgroundThread(std::move(action), name) != nullptr;
}

}  // namespace Tessane
