#include "client/battle/boss/BattleBoss.h"
#include "client/battle/scene/BattleLocationBase.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/assets/AssetImage.h"
#include "framework/ui/audio/PlayAudio.h"
#include "game/model/Root.h"

namespace Velmora {

// On the root of an event's downloaded ground.
class BossEventLocationBundle final : public Location {
public:
    Ref<SceneObject> BossTransform = Field("_bossTransform", Optional);
};

class BossEventLocationLoader final : public BundleLoader<BossEventEntry, BossEventLocationBundle> {
    std::uint64_t GetFileId(const BossEventEntry& event) const override { return event->LocationAssetId.Value; }
    void SetupBundle(const BossEventEntry&, BossEventLocationBundle&) override {}
};

// The scene of a boss event: one team, and one target. Ground and boss are downloaded, and stay for as long as the
// events ask for the same files. It also fetches the background of the crit screen, so that the screen opens complete.
class BossEventLocation final : public BattleLocationBase {
public:
    void Setup(std::int64_t battleId, int lineIndex) override;

private:
    void SetupTeams(const BattleHeroesEventData& event) override;
    void Attack(BattleHero& attacker, const Heroes& otherTeam) override;

    void DropWhatDiffers(const Bridge::StaticBossEvent& event);
    void LoadCritBackground(std::uint64_t id);
    void OnLocationLoaded(BossEventLocationBundle& location);
    void OnBossLoaded(BattleBoss& boss);
    bool IsLoading() const {
        return (_locationId != 0 && !_location) || (_bossId != 0 && !_boss) || _awaitsCritBackground;
    }
    void ArrangeIfLoaded();

    Ref<BossEventLocationLoader> _locationLoader = Field("_locationLoader");
    Ref<BossEventLoader> _bossLoader = Field("_bossLoader");
    Ref<AssetImage> _critBackgroundImage = Field("_critBackgroundImage");
    Ref<MultiSwitch> _loading = Field("_loading");
    Ref<PlayAudio> _bossEventEnterSound = Field("_bossEventEnterSound");
    Ref<PlayAudio> _bossEventEnterSoundShort = Field("_bossEventEnterSoundShort");

    Ref<BossEventLocationBundle> _location;
    Ref<BattleBoss> _boss;
    std::uint64_t _locationId = 0, _bossId = 0, _critBackgroundSpriteId = 0;  // loaded, or on their way
    bool _awaitsCritBackground = false;
    int _lineIndex = 0;
    Latest _enterSound;
};

namespace {

constexpr std::size_t HappyFighters = 3;

const Registered<BossEventLocationBundle> registeredBundle;
const Registered<BossEventLocationLoader> registeredLoader;
const Registered<BossEventLocation> registered;

LoggerWrapper Log() { return Services::Log("BossEventLocation"); }

}  // namespace

// ---- Loading

void BossEventLocation::Setup(std::int64_t battleId, int lineIndex) {
    const BossEventEntry event = BossEventOf(*GameServices::Data(), battleId);
    _lineIndex = lineIndex;
    DropWhatDiffers(*event);
    LoadCritBackground(event->CritBackgroundAssetId.Value);
    if (_locationId != 0) _locationLoader->LoadBundleAsync(event, Late(&BossEventLocation::OnLocationLoaded));
    if (_bossId != 0) _bossLoader->LoadBundleAsync(event, Late(&BossEventLocation::OnBossLoaded));
    _loading->SetState(IsLoading());
}

void BossEventLocation::DropWhatDiffers(const Bridge::StaticBossEvent& event) {
    if (std::exchange(_bossId, event.BossAssetId.Value) != event.BossAssetId.Value) {
        _bossLoader->Clear();
        _boss = nullptr;
    }
    if (std::exchange(_locationId, event.LocationAssetId.Value) != event.LocationAssetId.Value) {
        if (_boss) _boss->SetParent(&_bossLoader->Object());  // or he would go with the ground
        _locationLoader->Clear();
        _location = nullptr;
    }
}

void BossEventLocation::LoadCritBackground(std::uint64_t id) {
    if (std::exchange(_critBackgroundSpriteId, id) == id) return;
    _awaitsCritBackground = id != 0;
    if (id == 0) return _critBackgroundImage->Clear();
    _critBackgroundImage->LoadAssetAsync(id, Late([this](Sprite sprite) {
                                             if (!sprite) _critBackgroundSpriteId = 0;  // the next set-up asks again
                                             _awaitsCritBackground = false;
                                             ArrangeIfLoaded();
                                         }));
}

void BossEventLocation::OnLocationLoaded(BossEventLocationBundle& location) {
    // The screen is set up before it is on.
    const Ref<PlayAudio> sound = _location ? _bossEventEnterSoundShort : _bossEventEnterSound;
    RunUntilDisabled(_enterSound, AfterFrames(1, [sound] { sound->Play(); }));
    _location = &location;
    location.Setup(_lineIndex);
    ArrangeIfLoaded();
}

void BossEventLocation::OnBossLoaded(BattleBoss& boss) {
    _boss = &boss;
    ArrangeIfLoaded();
}

void BossEventLocation::ArrangeIfLoaded() {
    if (IsLoading()) return;
    _loading->SetState(false);
    if (!_location) return;
    if (!_location->BossTransform) Log().Warning("boss transform is null in location");
    if (_boss) _boss->SetParent(_location->BossTransform);
    StandOn(*_location);
}

// ---- Heroes

void BossEventLocation::SetupTeams(const BattleHeroesEventData& event) {
    const std::int64_t playerId = GameServices::Data()->Player.Id.Value;
    std::size_t place = 0;
    bool hasPlayer = false;
    for (std::size_t rank = 0; rank < event.Team1.size(); ++rank) {
        const BattleData::Fighter& fighter = event.Team1[rank];
        const AvatarEmotion face =
            event.TeamWon == 1 && rank < HappyFighters ? AvatarEmotion::Happy : AvatarEmotion::Normal;
        if (fighter.Id == playerId) {
            Place(*_myHero, &fighter, -1, face);
            hasPlayer = true;
        } else if (place < _team1.size()) {
            BattleHero& hero = *_team1[place++];
            Place(hero, &fighter, static_cast<int>(place), face);
        }
    }
    for (; place < _team1.size(); ++place) Place(*_team1[place], nullptr, 0, AvatarEmotion::Normal);
    if (!hasPlayer) Place(*_myHero, nullptr, -1, AvatarEmotion::Normal);
}

void BossEventLocation::Attack(BattleHero& attacker, const Heroes& /*otherTeam*/) {
    if (IsLoading()) return;
    if (!_location) return Log().Warning("loaded location is null");
    if (!_boss) return Log().Warning("loaded boss is null");
    attacker.PerformAttack(0, _boss->AttackSpot->WorldPosition(), Late([this, hero = Ref<BattleHero>(&attacker)] {
                               if (_boss && hero) _boss->GetHit(hero->WeaponType());
                           }));
}

}  // namespace Velmora
