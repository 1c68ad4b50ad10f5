// Typed settings on the device. Each is one member line, behind its group:
//
//     LocalDataGroup _player{_logger, "PLAYER", storage};
//     LocalDataSetting<int> RollMultiplier = _player.Create<int>("roll_multiplier", 0);
//
// Main thread only. The storage must outlive the group, and the group its settings.
#pragma once
#include "framework/net/storage/JsonFileLocalDataStorage.h"

namespace Tessane {

class LocalDataGroup;

// What a group knows of its settings. It knows them by their address, so they can be neither copied nor moved.
class LocalDataSettingBase {
public:
    LocalDataSettingBase(const LocalDataSettingBase&) = delete;

    virtual void Clear() = 0;  // forgets the cached value; the stored one stays

    const std::string Tag;  // in the storage: the group's id, "__" and the setting's own tag

protected:
    LocalDataSettingBase(LocalDataGroup& group, std::string_view tag);
    ~LocalDataSettingBase();
    JsonFileLocalDataStorage& Storage() const;

private:
    LocalDataGroup& _group;
};

// T is a text or whatever JsonText.h can read and write.
template <class T>
class LocalDataSetting final : public LocalDataSettingBase {
    static_assert(!std::same_as<T, std::optional<std::string>>, "a text has no null: use the empty one");

public:
    using OnSet = std::function<void(const LocalDataSetting&)>;

    LocalDataSetting(LocalDataGroup& group, std::string_view tag, T defaultValue, OnSet onSet)
        : LocalDataSettingBase(group, tag), _defaultValue(std::move(defaultValue)), _onSet(std::move(onSet)) {}

    // Reads the storage once. The reference holds until the next Set, Modify or Clear.
    const T& Get() const {
        if (!_isRead) _value = Storage().Load(Tag, _defaultValue);
        _isRead = true;
        return _value;
    }

    // Calls `onSet`, also for an equal value.
    void Set(T value) {
        Storage().Save(Tag, value);
        _value = std::move(value);
        _isRead = true;
        ++_revision;
        if (_onSet) _onSet(*this);
    }

    // `change` gets the value. Of a std::optional it gets the content, or a new one if there is none. What it returns
    // is set, or, if it returns nothing, what it has made of its argument.
    template <class Change>
    void Modify(Change change) {
        auto value = Content();
        if constexpr (std::is_void_v<decltype(change(value))>) {
            change(value);
            Set(std::move(value));
        } else {
            Set(change(value));
        }
    }

    void Clear() override {
        _isRead = false;
        ++_revision;
    }

    // Changes with each Set, Modify or Clear, for whoever keeps something that they have made of the value.
    std::uint64_t Revision() const { return _revision; }

private:
    auto Content() const {
        if constexpr (Json::Nullable<T>)
            return Get().value_or(typename T::value_type());
        else
            return Get();
    }

    const T _defaultValue;
    const OnSet _onSet;
    mutable T _value{};  // no std::optional, which a compiler takes long to read
    mutable bool _isRead = false;
    std::uint64_t _revision = 0;
};

// Settings that are deleted, and brought back from a backup, together. Neither calls their `onSet`.
class LocalDataGroup {
public:
    LocalDataGroup(LoggerWrapper logger, std::string_view id, JsonFileLocalDataStorage& storage);
    LocalDataGroup(const LocalDataGroup&) = delete;

    // Reads nothing yet. A tag that is taken is an Error; both settings then share the stored value, but not the cache.
    template <class T>
    LocalDataSetting<T> Create(std::string_view tag, T defaultValue, typename LocalDataSetting<T>::OnSet onSet = {}) {
        return {*this, tag, std::move(defaultValue), std::move(onSet)};
    }

    void DeleteAll();
    void LoadBackupFile(std::string_view suffix);  // of the storage, for this group alone
    void ForgetCache();                            // the storage has read its file anew

private:
    friend class LocalDataSettingBase;

    const LoggerWrapper _logger;
    const std::string _tagPrefix;
    JsonFileLocalDataStorage& _storage;
    std::vector<LocalDataSettingBase*> _settings;
};

}  // namespace Tessane
