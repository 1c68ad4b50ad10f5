#include "client/battle/messages/HomeMessages.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/runtime/GameEvents.h"

#include <algorithm>

namespace Velmora {

static const Registered<HomeMessages> registered;

void HomeMessages::OnWake() {
    GameServices::AddService(this);
    Listen<TutorialStoppedEventData>([this] { RemoveKey(TutorialKey); });
}

void HomeMessages::OnDestroy() { GameServices::RemoveService(this); }

void HomeMessages::AddOrUpdate(const std::string& key, std::shared_ptr<HomeMessageConfig> config) {
    if (!config) return;
    if (_current && _current->Key == key) {
        config->Animate = false;
        if (!config->IsSame(_current->Config.get())) _current->Show(key, config, Late(&HomeMessages::ShowNext));
    } else if (_current && _current->Config && _current->Config->Priority < config->Priority) {
        TakeOutOfQueue(key);
        if (!_current->IsClosing()) AddToQueue({_current->Key, _current->Config});
        Show({key, config});
    } else {
        AddToQueue({key, config});
        ShowNext();
    }
}

void HomeMessages::RemoveKey(const std::string& key) {
    TakeOutOfQueue(key);
    if (_current && _current->Key == key) _current->Disable();
}

void HomeMessages::AddToQueue(Bubble bubble) {
    if (const auto waiting = std::ranges::find(_queue, bubble.Key, &Bubble::Key); waiting != _queue.end())
        *waiting = std::move(bubble);
    else
        _queue.push_back(std::move(bubble));
}

void HomeMessages::TakeOutOfQueue(const std::string& key) {
    std::erase_if(_queue, [&](const Bubble& bubble) { return bubble.Key == key; });
}

void HomeMessages::Show(const Bubble& bubble) {
    for (const auto& view : _messages) {
        if (!view) continue;
        if (view->IsValid(bubble.Config.get())) {
            view->Show(bubble.Key, bubble.Config, Late(&HomeMessages::ShowNext));
            _current = view;
        } else {
            view->ChangeActive(false);
        }
    }
}

void HomeMessages::ShowNext() {
    if (!ShownKey().empty()) return;
    _current = nullptr;
    if (_queue.empty()) return;
    const Bubble next = std::move(_queue.front());
    _queue.pop_front();
    Show(next);
}

}  // namespace Velmora
