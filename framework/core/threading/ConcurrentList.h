#pragma once
#include "framework/core/threading/LockedObject.h"

#include <algorithm>
#include <span>
#include <stdexcept>
#include <vector>

namespace Tessane {

// A list for any thread: each operation is one step under its lock. Walk it by a Snapshot. An index or a range outside
// the list throws std::out_of_range and changes nothing.
template <class T>
class ConcurrentList {
public:
    ConcurrentList() = default;
    explicit ConcurrentList(std::size_t capacity) {
        _list.Invoke([&](List& list) { list.reserve(capacity); });
    }
    explicit ConcurrentList(std::vector<T> items) : _list(std::move(items)) {}

    int Count() const {
        return _list.Get([](const List& list) { return static_cast<int>(list.size()); });
    }
    T Get(int index) const {
        return _list.Get([&](const List& list) { return list.at(index); });
    }
    void Set(int index, T item) {
        _list.Invoke([&](List& list) { list.at(index) = std::move(item); });
    }

    int IndexOf(const T& item) const {  // -1 when it is not there
        return _list.Get([&](const List& list) {
            const auto found = std::find(list.begin(), list.end(), item);
            return found != list.end() ? static_cast<int>(found - list.begin()) : -1;
        });
    }
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }

    void Add(T item) {
        _list.Invoke([&](List& list) { list.push_back(std::move(item)); });
    }
    void Insert(int index, T item) {
        _list.Invoke([&](List& list) { list.insert(StartOfRange(list, index, 0), std::move(item)); });
    }

    bool Remove(const T& item) {  // the first equal one
        return _list.Get([&](List&) {
            const int index = IndexOf(item);
            if (index >= 0) RemoveAt(index);
            return index >= 0;
        });
    }
    void RemoveAt(int index) { RemoveRange(index, 1); }
    void RemoveRange(int startIndex, int length) {
        _list.Invoke([&](List& list) {
            const auto start = StartOfRange(list, startIndex, length);
            list.erase(start, start + length);
        });
    }
    void Clear() {
        _list.Get([](List& list) { return std::exchange(list, List()); });
    }

    std::vector<T> Snapshot() const {
        return _list.Get([](const List& list) { return list; });
    }
    ConcurrentList Clone() const { return ConcurrentList(Snapshot()); }
    void CopyTo(std::span<T> array, int arrayIndex) const {
        _list.Invoke(
            [&](const List& list) { std::ranges::copy(list, StartOfRange(array, arrayIndex, std::ssize(list))); });
    }

private:
    using List = std::vector<T>;

    static auto StartOfRange(auto& items, std::ptrdiff_t index, std::ptrdiff_t length) {
        if (index < 0 || length < 0 || index + length > std::ssize(items))
            throw std::out_of_range("the range lies outside the list");
        return items.begin() + index;
    }

    LockedObject<List> _list;
};

}  // namespace Tessane
