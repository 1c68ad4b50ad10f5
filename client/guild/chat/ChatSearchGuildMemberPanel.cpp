/*
 * Lets the player pick a guild member while writing in the chat. Setup takes the chat's field from
 * the config, and a frame later TakeOverTyping moves the begun name into the search field and
 * notes its place. Refresh lists the members that match the search. Choosing a member and closing
 * the panel both write through WriteInChat, which puts the text at the noted place.
 */
#include "client/guild/chat/ChatSearchGuildMemberPanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/content/Registered.h"
#include "engine/input/InputField.h"
#include "engine/text/Label.h"
#include "engine/text/Utf8.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

namespace {

// One row of the list. It keeps the member it was set up with, so that a click can hand that
// member to the callback.
class SearchGuildMemberSlot : public Component {
public:
    void Setup(const MentionedMember& member, Callback<MentionedMember> onClick) {
        _member = member;
        _onClick = std::move(onClick);
        _avatar->Setup(member->Id);
        _name->SetText(member->Name());
    }
    void OnClick() { _onClick(_member); }

private:
    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<Label> _name = Field("_name");
    Callback<MentionedMember> _onClick;
    MentionedMember _member;
};

// The members of one letter.
class SearchGuildMemberSlots : public Component {
public:
    void Setup(const MembersByLetter& group, const Callback<MentionedMember>& onClick) {
        _label->SetText(group.Letter);
        _slots->RebuildSlots(static_cast<int>(group.Members.size()),
                             [&](SearchGuildMemberSlot& slot, int i) { slot.Setup(group.Members[i], onClick); });
    }

private:
    Ref<Label> _label = Field("_label");
    Ref<Slots> _slots = Field("_slots");
};

const Registered<SearchGuildMemberSlot> registeredRow{{"OnClick", &SearchGuildMemberSlot::OnClick}};
const Registered<SearchGuildMemberSlots> registeredGroup;
const Registered<ChatSearchGuildMemberPanel> registered{{"Refresh", &ChatSearchGuildMemberPanel::Refresh}};

}  // namespace

// Sorting comes before grouping, so the groups and the members in them come out in order without a
// second sort. With the filter "an", the names "Anna", "Bob" and "andre" give one group "A" with
// andre before Anna.
std::vector<MembersByLetter> MembersToMention(const Bridge::GuildMembers& members, std::int64_t myId,
                                              std::string_view filter) {
    std::vector<MentionedMember> sorted = members.Values();
    // Names that differ only in case keep the order they had in the member list.
    std::ranges::stable_sort(sorted, {}, [](const MentionedMember& member) { return FoldCase(member->Name()); });

    std::vector<MembersByLetter> groups;
    for (const MentionedMember& member : sorted) {
        const std::string name = member->Name();
        // An empty filter lets any name through, since each string starts with the empty one.
        if (member->Id < 0 || member->Id == myId || !FoldCase(name).starts_with(FoldCase(filter))) continue;
        // A first character can take several bytes, such as two for "é" in UTF-8, so its end is
        // looked up before the cut.
        const std::string letter = name.empty() ? " " : ToUpperCase(name.substr(0, ByteOffsetOf(name, 1)));
        auto group = std::ranges::find(groups, letter, &MembersByLetter::Letter);
        // The insertion point is the end, so the group is appended. The returned iterator replaces
        // the old one, which the insertion makes invalid.
        if (group == groups.end()) group = groups.insert(group, {letter, {}});
        group->Members.push_back(member);
    }
    return groups;
}

void ChatSearchGuildMemberPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _inputField = config.As<Config>().InputField;
    _searchInputField->SetText("");
    // Until this runs, the search field is empty and the Refresh below lists the members
    // unfiltered.
    RunUntilDisabled(AfterFrames(1, [this] { TakeOverTyping(); }));
    Refresh();
}

// The player has typed on behind the "@" while this screen was opening. What stands behind the caret was there before.
void ChatSearchGuildMemberPanel::TakeOverTyping() {
    // With "hi @an you" and the caret at 6, the "@" is at 3 and the name starts at 4. The search
    // field gets "an", the chat keeps "hi @ you", and _placeOfName is 4. Without an "@" before the
    // caret nothing is moved, and the place is the caret itself.
    const std::string text = _inputField->Text();
    const std::size_t caret = ByteOffsetOf(text, _inputField->CaretPosition());
    const std::size_t at = text.substr(0, caret).rfind('@'), name = at == std::string::npos ? caret : at + 1;
    _inputField->DeactivateInputField();
    _searchInputField->ActivateInputField();
    _searchInputField->SetText(text.substr(name, caret - name));
    _inputField->SetText(text.substr(0, name) + text.substr(caret));
    // Carets count characters while string offsets count bytes, so the offset is turned back into
    // a count.
    _placeOfName = CharacterCount(text.substr(0, name));
}

void ChatSearchGuildMemberPanel::Refresh() {
    std::vector<MembersByLetter> groups;
    // Without a guild the groups stay empty, which _isEmpty then shows.
    if (const auto guild = OwnGuild())
        groups = MembersToMention(guild->Members, GameServices::Data()->Player.Id.Value, _searchInputField->Text());
    const Callback<MentionedMember> onClick = Late(&ChatSearchGuildMemberPanel::OnGuildMemberSelected);
    _slots->RebuildSlots(static_cast<int>(groups.size()),
                         [&](SearchGuildMemberSlots& slot, int index) { slot.Setup(groups[index], onClick); });
    _isEmpty->SetState(groups.empty());
}

void ChatSearchGuildMemberPanel::OnGuildMemberSelected(const MentionedMember& member) {
    if (member) WriteInChat(member->Name() + " ");
    // The base's Close is called on purpose: this class's own would write the search text behind
    // the name.
    GamePanel::Close();
}

// Not every "@" begins a name, so the chat gets what was typed here.
void ChatSearchGuildMemberPanel::Close() {
    WriteInChat(_searchInputField->Text());
    GamePanel::Close();
}

void ChatSearchGuildMemberPanel::WriteInChat(const std::string& text) {
    // The caret has to be in place before the text goes in, or the name could land elsewhere in
    // the message.
    _inputField->SetCaretPosition(_placeOfName);
    _inputField->OnText(text);
    _inputField->ActivateInputField();
}

}  // namespace Velmora
