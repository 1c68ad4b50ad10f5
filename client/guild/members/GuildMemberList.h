#pragma once
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// A guild's members, the highest level first, and the row of the division's level cap behind those who have reached
// it. Its template is Widgets/GuildMemberList. Its screen sets it up again when the guilds have changed.
class GuildMemberList : public Component {
public:
    // Asks the server for them. A list without members waits for the answer, unless that is a refusal.
    void Ask(std::int64_t guildId, Callback<> onRefused);
    // A viewer 0 only looks: they get no menus, and no notice that they have reached the cap themselves.
    void Setup(std::int64_t guildId, std::int64_t myId);
    Ref<SceneObject> RowAt(int index) const;  // missing outside the list

    // For the rows of this list. Runs the action after a yes; the question names the member.
    void AskFirst(const std::string& tag, const std::string& name, std::function<void()> action);

private:
    void ShowCapReached(bool isReached);

    Ref<ScrolledSlots> _slots = Field("_slots", SameObject);
    Ref<MultiSwitch> _isEmpty = Field("_isEmpty"), _loading = Field("_loading");
    Ref<MultiSwitch> _hasRoom = Field("_hasRoom", Optional);            // below the rows: for more members
    Ref<MultiSwitch> _capLimitInfo = Field("_capLimitInfo", Optional);  // among the rows
    Ref<TextSetter> _capLimitText = Field("_capLimitText", Optional);
    Ref<MultiSwitch> _capLimitReached = Field("_capLimitReached", Optional);
    Ref<LayoutGroup> _verticalLayoutGroup = Field("_verticalLayoutGroup", Optional);  // makes room for that notice

    Latest _question;
};

}  // namespace Velmora
