#pragma once
#include "engine/base/Names.h"
#include "framework/core/log/ILogger.h"
#include "framework/core/threading/ConcurrentList.h"

#include <fmt/format.h>
#include <functional>
#include <optional>

namespace Tessane {

// Keeps objects for reuse; the one returned last is handed out first. T is a handle that can be copied and compared,
// such as a Ref or a shared_ptr. For one thread at a time.
template <class T>
class ObjectsPool {
public:
    using Action = std::function<void(const T&)>;

    // `logger` must outlive the pool; without one, problems go untold. Without `validateFunction` an object is valid
    // when it is there.
    ObjectsPool(const ILogger* logger, std::function<T()> createFunction, Action destroyFunction = {},
                std::function<bool(const T&)> validateFunction = {}, Action beforeReturnFunction = {})
        : _logger(logger),
          _createFunction(std::move(createFunction)),
          _destroyFunction(std::move(destroyFunction)),
          _validateFunction(std::move(validateFunction)),
          _beforeReturnFunction(std::move(beforeReturnFunction)) {
        if (!_createFunction) LogMissing("createFunction");
    }

    int FreeItemsCount() const { return _idle.Count(); }
    int DispatchedItemsCount() const { return _dispatched.Count(); }
    std::vector<T> GetDispatchedObjects() const { return _dispatched.Snapshot(); }

    // A new object is answered even when it is not valid, but then it does not count as dispatched.
    T GetOrCreate() {
        while (const std::optional<T> item = PopIdle()) {
            if (!IsValid(*item)) continue;
            _dispatched.Add(*item);
            return *item;
        }
        if (!CanCreate()) return T{};
        T item = _createFunction();
        if (IsValid(item)) _dispatched.Add(item);
        return item;
    }

    // By value: the before-return function may clear the very handle that the caller passed.
    void Return(T item) {
        if (!IsValid(item)) return LogError("Trying to return invalid object");
        if (_idle.Contains(item)) return LogError("Cannot return item to pool: already returned");
        if (!_dispatched.Contains(item)) LogError("Cannot find object in dispatched objects");
        if (_beforeReturnFunction) _beforeReturnFunction(item);
        _dispatched.Remove(item);
        _idle.Add(std::move(item));
    }

    void ReturnAll() {  // the last one first
        const std::vector<T> items = _dispatched.Snapshot();
        for (auto item = items.rbegin(); item != items.rend(); ++item) Return(*item);
    }

    std::uint32_t WarmUp(std::uint32_t objectsToCreate) {  // gives how many of them were valid
        if (!CanCreate()) return 0;
        std::uint32_t valid = 0;
        for (; objectsToCreate > 0; --objectsToCreate) {
            T item = _createFunction();
            if (!IsValid(item)) continue;
            _idle.Add(std::move(item));
            ++valid;
        }
        return valid;
    }

    void ClearAll() {  // destroys the dispatched objects too
        if (!_destroyFunction) LogMissing("_destroyFunction");
        for (const T& item : _dispatched.Snapshot())
            if (IsValid(item)) Destroy(item);
        _dispatched.Clear();
        while (const std::optional<T> item = PopIdle())
            if (IsValid(*item)) Destroy(*item);
    }

    void TrimFreeInstancesToValue(std::uint32_t value) {
        std::string firstName;
        int trimmed = 0;
        for (std::int64_t surplus = std::int64_t{_idle.Count()} - value; surplus > 0; --surplus) {
            const std::optional<T> item = PopIdle();
            if (!item || !IsValid(*item)) continue;
            if (++trimmed == 1) firstName = TextOf(*item);
            Destroy(*item);
        }
        if (trimmed > 0 && _logger)
            _logger->Info(fmt::format("Trimmed object with name: {0}. Trimmed count: {1}", firstName, trimmed));
    }

private:
    static std::string TextOf(const T& item) {
        if constexpr (requires { std::string(item->Name); })
            return item->Name;
        else if constexpr (requires { item.operator->(); } || std::is_pointer_v<T>)
            return ShortNameOf(typeid(decltype(*item)));
        else
            return fmt::to_string(item);
    }

    bool IsValid(const T& item) const { return _validateFunction ? _validateFunction(item) : item != T{}; }

    bool CanCreate() const {
        if (!_createFunction) LogMissing("_createFunction");
        return _createFunction != nullptr;
    }
    void Destroy(const T& item) const {
        if (_destroyFunction) _destroyFunction(item);
    }
    std::optional<T> PopIdle() {
        const int last = _idle.Count() - 1;
        if (last < 0) return std::nullopt;
        T item = _idle.Get(last);
        _idle.RemoveAt(last);
        return item;
    }

    void LogError(std::string_view text) const {
        if (_logger) _logger->Error(text);
    }
    void LogMissing(const std::string& argument) const {
        if (_logger) _logger->Exception(std::make_exception_ptr(std::invalid_argument("missing argument " + argument)));
    }

    ConcurrentList<T> _idle;
    ConcurrentList<T> _dispatched;
    const ILogger* _logger;
    std::function<T()> _createFunction;
    Action _destroyFunction;
    std::function<bool(const T&)> _validateFunction;
    Action _beforeReturnFunction;
};

}  // namespace Tessane
