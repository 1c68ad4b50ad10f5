#pragma once
#include "framework/net/mirror/Entity.h"

#include <bit>
#include <iterator>

namespace Tessane {

// Entries by key, each updated by itself, in the order of their arrival. Key is a whole number or a std::string; T is
// a piece of the tree or a bare value. The entries are shared: one that leaves the map keeps its content.
//
// It travels as an object or, if T has a `static Key KeyOf(const JsonView&)`, as a list; anything else adds nothing.
// If T is a branch whose `Id` is not read from the document, the map sets it from the key.
//
//     for (const auto& [id, guild] : guilds) ...   // may remove entries on its way, but not add any
template <class Key, class T>
class Map : public Branch {
public:
    struct Entry {
        Entry(Key id, std::shared_ptr<T> value) : Id(std::move(id)), Value(std::move(value)) {}
        Entry(const Entry& other) : Entry(other.Id, other.Value ? std::make_shared<T>(*other.Value) : nullptr) {}
        Entry(Entry&&) = default;
        Entry& operator=(Entry other) noexcept {
            Id = std::move(other.Id);
            Value = std::move(other.Value);
            return *this;
        }

        Key Id;
        std::shared_ptr<T> Value;  // a copy of the entry has its own
    };
    class Iterator;

    Iterator begin() const { return {_entries.data(), _entries.data() + _entries.size()}; }
    Iterator end() const { return {_entries.data() + _entries.size(), _entries.data() + _entries.size()}; }
    std::size_t Size() const { return _size; }
    bool Empty() const { return _size == 0; }
    bool Contains(const Key& id) const { return PlaceOf(id) != Nowhere; }

    std::shared_ptr<T> Find(const Key& id) const {  // or null
        const Place place = PlaceOf(id);
        return place == Nowhere ? nullptr : _entries[place].Value;
    }
    template <class Matches>  // matches(const T&); null if none does
    std::shared_ptr<T> FindIf(Matches matches) const {
        for (const Entry& entry : *this)
            if (matches(std::as_const(*entry.Value))) return entry.Value;
        return nullptr;
    }
    template <class Matches>
    std::vector<std::shared_ptr<T>> FindAll(Matches matches) const {
        std::vector<std::shared_ptr<T>> found;
        for (const Entry& entry : *this)
            if (matches(std::as_const(*entry.Value))) found.push_back(entry.Value);
        return found;
    }
    std::vector<std::shared_ptr<T>> Values() const {
        return FindAll([](const T&) { return true; });
    }

    std::shared_ptr<T> Add(const Key& id) {  // a new, empty entry, or the one that is there
        const std::shared_ptr<T> value = _entries[Provide(id, 0, MakeOne)].Value;
        Finish(NumberWhenSet(), Change::ByClient);
        return value;
    }
    void Remove(const Key& id) {
        const Place place = PlaceOf(id);
        if (place == Nowhere) return;
        Erase(_entries[place]);
        Finish(_updateNumber, Change::ByClient);
    }
    template <class Matches>
    void RemoveIf(Matches matches) {
        const std::size_t before = Size();
        for (Entry& entry : _entries)
            if (entry.Value && matches(std::as_const(*entry.Value))) Erase(entry);
        if (Size() != before) Finish(_updateNumber, Change::ByClient);
    }
    void Clear() {
        EraseAll();
        Finish(0, Change::ByClient);
    }

    void Read(const JsonView& json, int updateNumber) {
        if (std::exchange(ClearWhenKeysAreDifferentOnce, false) && !HasTheKeysOf(json)) EraseAll();
        // The entries of a first load share one allocation, which lives as long as any of them.
        const std::size_t count = _entries.empty() ? json.Size() : 0;
        const std::shared_ptr<T[]> block = count > 0 ? std::make_shared<T[]>(count) : nullptr;
        if (block) MakeRoom(count);
        std::size_t place = 0, taken = 0;
        const auto make = [&] { return taken < count ? std::shared_ptr<T>(block, &block[taken++]) : MakeOne(); };
        ForEachEntry(json, [&](Key id, const JsonView& value) {
            place = Provide(std::move(id), place, make);
            Entry& entry = _entries[place++];
            if (!ReadItem(*entry.Value, value, updateNumber)) Erase(entry);
        });
        FinishReading(updateNumber);
    }
    void Write(std::string& text) const {  // always as an object
        text += '{';
        for (const auto& [id, value] : *this) {
            if constexpr (std::integral<Key>)
                WriteJsonKey(text, std::to_string(id));
            else
                WriteJsonKey(text, id);
            WriteJson(text, *value);
            text += ',';
        }
        CloseJson(text, '}');
    }

    // The next update replaces all entries, unless it has just the keys that the map has.
    bool ClearWhenKeysAreDifferentOnce = false;

private:
    using Place = std::uint32_t;  // in _entries
    static constexpr Place Nowhere = ~Place{0};

    template <class Use>
    static void ForEachEntry(const JsonView& json, Use use) {
        if constexpr (requires { T::KeyOf(json); }) {
            json.ForEachElement([&](const JsonView& value) {
                if (CanBeItem<T>(value)) use(T::KeyOf(value), value);
            });
        } else {
            json.ForEachMember([&](std::string_view key, const JsonView& value) {
                if (!CanBeItem<T>(value)) return;
                if constexpr (!std::integral<Key>)
                    use(Key(key), value);
                else if (const auto id = Converter::FromText<Key>(key))
                    use(*id, value);
            });
        }
    }

    bool HasTheKeysOf(const JsonView& json) const {
        std::vector<bool> isNamed(_entries.size());  // a list may name a key twice
        std::size_t all = 0, known = 0;
        ForEachEntry(json, [&](const Key& id, const JsonView&) {
            ++all;
            const Place place = PlaceOf(id);
            if (place == Nowhere || isNamed[place]) return;
            isNamed[place] = true;
            ++known;
        });
        return all == known && all == Size();
    }

    static std::shared_ptr<T> MakeOne() { return std::make_shared<T>(); }

    // The place of an entry, which is made if need be. Updates mostly have the map's order, hence the guess.
    template <class Make>
    std::size_t Provide(Key id, std::size_t guess, const Make& make) {
        if (guess < _entries.size() && _entries[guess].Id == id && _entries[guess].Value) return guess;
        if (2 * (_entries.size() + 1) > _slots.size()) MakeRoom(_size / 2 + 4);
        Place& place = _slots[SlotOf(id)];
        if (place == Nowhere) {
            const Entry& entry = _entries.emplace_back(std::move(id), make());
            GiveId(*entry.Value, entry.Id);
            place = static_cast<Place>(_entries.size() - 1);
            ++_size;
        }
        return place;
    }

    Place PlaceOf(const Key& id) const { return _slots.empty() ? Nowhere : _slots[SlotOf(id)]; }

    // The slot that leads to the entry, or else the free one that would.
    std::size_t SlotOf(const Key& id) const {
        constexpr std::uint64_t GoldenRatio = 0x9E3779B97F4A7C15;  // a number's hash is the number: this spreads it
        for (std::size_t slot = std::hash<Key>()(id) * GoldenRatio >> 32;; ++slot) {
            slot &= _slots.size() - 1;
            const Place place = _slots[slot];
            if (place == Nowhere || (_entries[place].Id == id && _entries[place].Value)) return slot;
        }
    }

    // Closes the gaps, too.
    void MakeRoom(std::size_t more) {
        std::erase_if(_entries, [](const Entry& entry) { return !entry.Value; });
        _slots.assign(std::bit_ceil(2 * (_size + more)), Nowhere);
        _entries.reserve(_slots.size() / 2);
        for (Place place = 0; place < _entries.size(); ++place) _slots[SlotOf(_entries[place].Id)] = place;
    }

    static void GiveId([[maybe_unused]] T& value, [[maybe_unused]] const Key& id) {
        if constexpr (std::is_base_of_v<Branch, T> && requires { value.Id; })
            if constexpr (!std::is_base_of_v<MirrorNode, decltype(T::Id)>) value.Id = decltype(T::Id)(id);
    }

    // Leaves a gap, so that no other entry has to move.
    void Erase(Entry& entry) {
        entry.Value = nullptr;
        --_size;
    }
    void EraseAll() {
        _entries.clear();
        _slots.clear();
        _size = 0;
    }

    std::vector<Entry> _entries;
    // A hash table over the entries, a power of two long and at most half full. std::unordered_map would allocate for
    // each entry, and copy its key.
    std::vector<Place> _slots;
    std::size_t _size = 0;  // without the gaps
};

// Steps over the gaps.
template <class Key, class T>
class Map<Key, T>::Iterator {
public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = Entry;
    using difference_type = std::ptrdiff_t;
    using pointer = const Entry*;
    using reference = const Entry&;

    Iterator() = default;
    Iterator(const Entry* at, const Entry* end) : _at(at), _end(end) {
        while (_at != _end && !_at->Value) ++_at;
    }

    const Entry& operator*() const { return *_at; }
    const Entry* operator->() const { return _at; }
    Iterator& operator++() { return *this = Iterator(_at + 1, _end); }
    Iterator operator++(int) { return std::exchange(*this, Iterator(_at + 1, _end)); }
    bool operator==(const Iterator&) const = default;

private:
    const Entry* _at = nullptr;
    const Entry* _end = nullptr;
};

}  // namespace Tessane
