#include "framework/net/storage/LocalDataGroup.h"

#include <algorithm>

namespace Tessane {

LocalDataSettingBase::LocalDataSettingBase(LocalDataGroup& group, std::string_view tag)
    : Tag(group._tagPrefix + std::string(tag)), _group(group) {
    if (std::ranges::count(group._settings, Tag, &LocalDataSettingBase::Tag) > 0)
        group._logger.Error("creating local data setting with same tag " + Tag);
    group._settings.push_back(this);
}

LocalDataSettingBase::~LocalDataSettingBase() { std::erase(_group._settings, this); }

JsonFileLocalDataStorage& LocalDataSettingBase::Storage() const { return _group._storage; }

LocalDataGroup::LocalDataGroup(LoggerWrapper logger, std::string_view id, JsonFileLocalDataStorage& storage)
    : _logger(std::move(logger)), _tagPrefix(std::string(id) + "__"), _storage(storage) {}

void LocalDataGroup::DeleteAll() {
    for (LocalDataSettingBase* setting : _settings) {
        _storage.Delete(setting->Tag);
        setting->Clear();
    }
}

void LocalDataGroup::LoadBackupFile(std::string_view suffix) {
    _storage.LoadBackupFile(suffix, _tagPrefix);
    ForgetCache();
}

void LocalDataGroup::ForgetCache() {
    for (LocalDataSettingBase* setting : _settings) setting->Clear();
}

}  // namespace Tessane
