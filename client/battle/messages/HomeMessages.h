#pragma once
#include "client/battle/messages/HomeMessage.h"

#include <deque>

namespace Velmora {

// Decides which bubble the home screen shows: one at a time, first come, first served. Each source has a key of its
// own. A service from the first time that the home screen is shown, and also while it is hidden.
//
//     auto speech = std::make_shared<GuildMasterHomeMessageConfig>();
//     speech->Tag = "TUTORIAL_1_1";
//     if (const auto bubbles = GameServices::TryGetService<HomeMessages>())
//         bubbles->AddOrUpdate(HomeMessages::TutorialKey, speech);
class HomeMessages : public Component {
public:
    static constexpr const char* TutorialKey = "tutorial_dialogue";  // goes when a tutorial stops

    // If the key is shown already, it is drawn anew in place, and the config loses its Animate. With a higher priority
    // than the shown bubble, the new one takes its place and sends it to the back of the queue. A key that waits
    // already keeps its place there.
    void AddOrUpdate(const std::string& key, std::shared_ptr<HomeMessageConfig> config);
    void RemoveKey(const std::string& key);

    std::string ShownKey() const { return _current ? _current->Key : ""; }
    Vector2 SenderTarget() const { return _current ? _current->SenderTarget() : Vector2{}; }  // a WorldPosition()

protected:
    void OnWake() override;
    void OnDestroy() override;

private:
    struct Bubble {
        std::string Key;
        std::shared_ptr<HomeMessageConfig> Config;
    };

    void AddToQueue(Bubble bubble);
    void TakeOutOfQueue(const std::string& key);
    void Show(const Bubble& bubble);
    void ShowNext();

    std::vector<Ref<HomeMessage>> _messages = Field("_messages");

    std::deque<Bubble> _queue;
    Ref<HomeMessage> _current;
};

}  // namespace Velmora
