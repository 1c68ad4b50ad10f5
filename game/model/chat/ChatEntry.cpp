/*
 * Takes apart the two texts that a chat message packs data into: its key, which holds its time,
 * and the comma-separated body of a shared line or attack. The readers of the body draw fields
 * from one Fields object, so the order of their calls is the format.
 */
#include "game/model/chat/ChatEntry.h"

#include <algorithm>

namespace Velmora {

namespace {

// Hands out the comma-separated fields of a text, one after the other.
class Fields {
public:
    explicit Fields(std::string_view text) : _rest(text) {}

    // "a,,b" gives "a", an empty text and "b", then nothing. "a," still has an empty second field.
    std::optional<std::string> NextText() {
        if (!_rest) return std::nullopt;
        const std::size_t comma = _rest->find(',');
        std::string field(_rest->substr(0, comma));
        _rest = comma == std::string_view::npos ? std::nullopt : std::optional(_rest->substr(comma + 1));
        return field;
    }
    template <class T>
    T Next() {
        // Uses up the field even if it is no number, so the fields behind it stay in place.
        return Converter::FromText<T>(NextText().value_or("")).value_or(0);
    }

private:
    std::optional<std::string_view> _rest;  // none behind the last field, which may be empty
};

ChatShareInfo ReadBattleAndLine(Fields& fields) {
    // Braces evaluate from left to right, so the battle is read before the line.
    return {.BattleId = fields.Next<std::int64_t>(), .LineIndex = fields.Next<int>()};
}

}  // namespace

// Key must be declared before TimestampNano, which is read from it. A key of underscores alone
// finds no other character, and the minimum then cuts it to an empty text.
ChatKey::ChatKey(std::string_view key)
    : Key(key.substr(std::min(key.find_first_not_of('_'), key.size()))),
      TimestampNano(Converter::FromText<std::uint64_t>(Key).value_or(0)) {}

}  // namespace Velmora

namespace Velmora::Bridge {

void ChatEntry::List(Members& members) {
    members("p", SenderId)("msg", Message)("t", Type)("g2", Guild2Id);
    members("pin", PinnedTimestamp)("be", EventId)("it", IsTournament);
}

ChatShareInfo ChatEntry::GetShareInfoMessage() const {
    Fields fields(Message.Value);
    return ReadBattleAndLine(fields);
}

ChatShareInfo ChatEntry::GetLineShareInfoMessage() const {
    Fields fields(Message.Value);
    ChatShareInfo info = ReadBattleAndLine(fields);
    info.SharedName = fields.NextText();
    info.OtherGuildId = fields.Next<std::int64_t>();
    return info;
}

ChatShareInfo ChatEntry::GetCritShareInfoMessage() const {
    Fields fields(Message.Value);
    ChatShareInfo info = ReadBattleAndLine(fields);
    // The count stands before the name here; reading them in the other order would put the number
    // into SharedName.
    info.ShieldsCount = fields.Next<int>();
    info.SharedName = fields.NextText();
    info.OtherGuildId = fields.Next<std::int64_t>();
    return info;
}

}  // namespace Velmora::Bridge
