#pragma once
#include "framework/net/mirror/Entity.h"

namespace Tessane {

// A list of bare values or of entities, replaced whole by each update; anything but a list empties it. Keep an item
// as a shared pointer, never as a reference: so it stays as it was when the list is replaced or changed.
template <class T>
class Array : public Branch {
public:
    const T* begin() const { return _items.Shared ? _items.Shared->data() : nullptr; }
    const T* end() const { return begin() + Size(); }
    const T& operator[](std::size_t index) const { return (*_items.Shared)[index]; }
    // For marking items in place, which tells nobody.
    T* begin() { return _items.Shared ? _items.Shared->data() : nullptr; }
    T* end() { return begin() + Size(); }
    T& operator[](std::size_t index) { return (*_items.Shared)[index]; }

    std::size_t Size() const { return _items.Shared ? _items.Shared->size() : 0; }
    bool Empty() const { return Size() == 0; }

    std::shared_ptr<const T> Share(const T& item) const { return {_items.Shared, &item}; }  // an item of this list
    template <class Matches>  // matches(item); null if none does
    std::shared_ptr<const T> FindIf(Matches matches) const {
        for (const T& item : *this)
            if (matches(item)) return Share(item);
        return nullptr;
    }
    template <class Matches>
    std::vector<std::shared_ptr<const T>> FindAll(Matches matches) const {
        std::vector<std::shared_ptr<const T>> found;
        for (const T& item : *this)
            if (matches(item)) found.push_back(Share(item));
        return found;
    }

    void Set(std::vector<T> items) {
        _items.Replace(std::move(items));
        Finish(NumberWhenSet(), Change::ByClient);
    }
    void Add(T item) {
        std::vector<T> items(begin(), end());
        items.push_back(std::move(item));
        Set(std::move(items));
    }
    template <class Matches>
    void RemoveIf(Matches matches) {
        std::vector<T> items(begin(), end());
        if (std::erase_if(items, matches) > 0) Set(std::move(items));
    }
    void Clear() {
        _items.Shared = nullptr;
        Finish(0, Change::ByClient);
    }

    void Read(const JsonView& json, int updateNumber) {
        std::vector<T>& items = _items.Emptied();
        items.reserve(json.Size());
        json.ForEachElement([&](const JsonView& element) {
            if (CanBeItem<T>(element) && !ReadItem(items.emplace_back(), element, updateNumber)) items.pop_back();
        });
        FinishReading(updateNumber);
    }
    void Write(std::string& text) const {
        text += '[';
        for (const T& item : *this) {
            WriteJson(text, item);
            text += ',';
        }
        CloseJson(text, ']');
    }

private:
    // Shared with whoever keeps an item, but not with a copy of the list.
    struct Items {
        Items() = default;
        Items(const Items& other) {
            if (other.Shared) Replace(*other.Shared);
        }
        Items(Items&&) = default;
        Items& operator=(Items other) noexcept {
            Shared = std::move(other.Shared);
            return *this;
        }
        void Replace(std::vector<T> items) {
            Shared = items.empty() ? nullptr : std::make_shared<std::vector<T>>(std::move(items));
        }
        std::vector<T>& Emptied() {  // in the same memory, unless somebody keeps an item
            if (Shared.use_count() == 1)
                Shared->clear();
            else
                Shared = std::make_shared<std::vector<T>>();
            return *Shared;
        }

        std::shared_ptr<std::vector<T>> Shared;
    };

    Items _items;
};

}  // namespace Tessane
