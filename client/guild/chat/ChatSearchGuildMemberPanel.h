#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Tessane {
class MultiSwitch;
class ScrolledSlots;
}  // namespace Tessane

namespace Velmora {

namespace Bridge {
class GuildMember;
class GuildMembers;
}  // namespace Bridge

using MentionedMember = std::shared_ptr<Bridge::GuildMember>;

struct MembersByLetter {
    std::string Letter;  // a capital; a space for those without a name
    std::vector<MentionedMember> Members;
};

// Whom the player can mention: the other real members whose names begin with the filter in any case, sorted by name.
std::vector<MembersByLetter> MembersToMention(const Bridge::GuildMembers& members, std::int64_t myId,
                                              std::string_view filter);

// Opens when "@" is typed in the chat, and writes the chosen member's name behind it, or else what was typed here.
class ChatSearchGuildMemberPanel : public GamePanel {
public:
    struct Config {
        Ref<Engine::InputField> InputField = {};
    };
    PanelType Type() const override { return PanelType::ChatSearchGuildMember; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Close() override;
    void Refresh();
    void OnGuildMemberSelected(const MentionedMember& member);

private:
    void TakeOverTyping();
    void WriteInChat(const std::string& text);

    Ref<ScrolledSlots> _slots = Field("_slots");
    Ref<MultiSwitch> _isEmpty = Field("_isEmpty");
    Ref<InputField> _searchInputField = Field("_searchInputField");
    Ref<InputField> _inputField;
    int _placeOfName = 0;  // in its text: behind the "@"
};

}  // namespace Velmora
