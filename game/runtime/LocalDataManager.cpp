/*
 * Keeps the stored settings in step with what the server reports. A login swaps the player's
 * settings through backup files named by server and player id, and a later player update records
 * whose settings they now are. The next swap relies on that id to put them aside. Changes reach
 * the rest of the game through the events hub.
 */
#include "game/runtime/LocalDataManager.h"

#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/GameState.h"
#include "game/model/player/Player.h"
#include "game/model/season/Season.h"
#include "game/model/server/Answers.h"
#include "game/runtime/GameStates.h"
#include "game/runtime/ServerType.h"

namespace Velmora {

namespace {

constexpr int WhicheverRuns = -1;  // in place of a season's number, until the server has told it

}  // namespace

template <class Data>
std::function<void(const LocalDataSettingBase&)> LocalDataManager::Raises() {
    return [this](const LocalDataSettingBase&) { _dataChangedNotifier.Rise(Data{}); };
}

template <class Data, class T>
std::function<void(const LocalDataSetting<T>&)> LocalDataManager::RaisesWithValue() {
    return [this](const LocalDataSetting<T>& setting) { _dataChangedNotifier.Rise(Data{setting.Get()}); };
}

LocalDataManager::LocalDataManager(const ILogger& logger, JsonFileLocalDataStorage& storage,
                                   EventsHub& dataChangedNotifier)
    : _logger(logger.GetWrapper("LOCAL_DATA")), _dataChangedNotifier(dataChangedNotifier), _storage(storage) {
    Listen<Bridge::Login>(&LocalDataManager::SwitchPlayer);
    Listen<Bridge::Player>(&LocalDataManager::RememberPlayer);
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        if (!event.Is<GameStatePlayerCreated>()) return;
        SaidMyChatHello.Set(false);
        SeasonInfoShown.Set(WhicheverRuns);  // the season has begun before the player came, so it is no news
    });
    Listen<Bridge::Season>([this](const Bridge::Season& season) {
        // Fills in the number only while the marker stands: -1 becomes 7 when season 7 arrives,
        // and season 8 then leaves the 7 alone.
        if (SeasonInfoShown.Get() == WhicheverRuns && season.No.Present()) SeasonInfoShown.Set(season.No.Value);
    });
}

LocalDataManager::~LocalDataManager() = default;

void LocalDataManager::ClearAll() {
    _logger.Info("clearing all data");
    _player.DeleteAll();
    _shared.DeleteAll();
}

void LocalDataManager::ClearPlayer() {
    _logger.Info("clearing player data");
    // The token and the server type belong to this group, so they go back to their defaults too.
    // No backup is made.
    _player.DeleteAll();
}

void LocalDataManager::ReadMissedFile() {
    if (IsReadable()) return;
    _storage.ReadMissedFile();
    // Values cached before the file was read would hide the stored ones.
    _player.ForgetCache();
    _shared.ForgetCache();
    _dataChangedNotifier.Rise(LocalizationChangedEvent{PreferredLanguage.Get()});
}

std::string LocalDataManager::GetDefaultLanguage() {
    const std::string code = Services::Core()->DeviceInfo.Locale().LanguageCode().value_or("");
    return code.empty() ? "en" : code;
}

std::string LocalDataManager::DefaultServerType() {
    return std::string(DeviceInfo::IsProdBuild ? Velmora::ServerType::PROD : Velmora::ServerType::DEV);
}

void LocalDataManager::SwitchPlayer(const Bridge::Login& login) {
    if (login.Token.Value.empty() || !login.Id.Present()) return;

    const std::string server = ServerType.Get();  // a copy: the setting goes with the others
    // Must come before DeleteAll. With id 0 there is no known player to file the settings under.
    if (PlayerId.Get() > 0) _storage.MakeBackupFile(server + std::to_string(PlayerId.Get()));
    _player.DeleteAll();
    _player.LoadBackupFile(server + std::to_string(login.Id.Value));
    // Set after the backup is loaded, so that the server in use wins over a stored one.
    ServerType.Set(server);

    _logger.Info("setting token");
    // Last, because the loaded backup may bring an older token.
    Token.Set(login.Token.Value);
}

void LocalDataManager::RememberPlayer(const Bridge::Player& player) {
    // Raised before the new value is stored, so the event carries the old one: with 1000 stored
    // and 2000 arriving, it tells 1000.
    _dataChangedNotifier.Rise(DailyReloadTimestampChangedEventData{DailyReloadTimestamp.Get()});
    DailyReloadTimestamp.Set(player.DailyReloadTimestamp.Value);
    // An id of 0 must not replace a known one, or the next SwitchPlayer would skip the backup.
    if (player.Id.Value != 0) PlayerId.Set(player.Id.Value);
}

}  // namespace Velmora
