/*
 * Turns a gain into a swarm of icons. Animate clears the former swarm, creates the new one and
 * gives each icon its own Fly routine, delayed by its place in the row. The durations are the same
 * for all, so the icons arrive in the order in which they set out, and the first to arrive gives
 * the notice.
 */
#include "client/shell/stats/CurrencyAnimator.h"

#include "client/shell/stats/CurvedPath.h"
#include "engine/base/Chance.h"
#include "engine/content/Registered.h"
#include "engine/content/Resources.h"
#include "engine/motion/Tween.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Velmora {
namespace {

const Registered<CurrencyAnimator> registered;
const RegisteredSettings<CurrencyAnimationSettings> energy{"FlyIns/Energy"}, xp{"FlyIns/Xp"}, gems{"FlyIns/Gems"},
    shields{"FlyIns/Shields"};

// A zero vector has no direction and would divide by zero, so it is returned as it is. A negative
// length turns the vector round.
Vector2 WithLength(Vector2 way, float length) { return way == Vector2{} ? way : way * (length / way.Length()); }

}  // namespace

std::int64_t IconsFor(const std::vector<CurrencyAnimationSettings::Range>& ranges, std::int64_t amount) {
    if (ranges.empty()) return 1;
    if (amount <= ranges.front().Amount) return std::max<std::int64_t>(amount, 0);
    // With ranges up to 5, 20 and 100, an amount of 3 gives 3 icons, 20 takes the second range's
    // count, 21 the third's, and 500 the third's too.
    const auto range = std::ranges::find_if(ranges, [&](const auto& each) { return amount <= each.Amount; });
    return (range == ranges.end() ? ranges.back() : *range).SpawnCount;
}

bool CurrencyAnimator::Animate(Vector2 startOnScreen, Callback<float> onCollectStarted, std::int64_t amount) {
    for (Icon& icon : std::exchange(_allCreated, {})) {
        // The flight stops before its icon is destroyed, as it would go on moving it.
        icon.Flight.Stop();
        ResourceManager::Destroy(icon.Object);
    }

    const std::int64_t count = IconsFor(_settings->Ranges, amount);
    const auto delayOf = [&](std::int64_t index) { return static_cast<float>(index) / _settings->SpawnRate; };
    // Five icons at a rate of 20 set out over 4 / 20 = 0.2 seconds, and that is also the time
    // between the first and the last arrival.
    const Callback<> notify = Late([onCollectStarted, seconds = delayOf(count - 1)] { onCollectStarted(seconds); });
    for (std::int64_t index = 0; index < count; ++index) {
        Icon& icon = _allCreated.emplace_back();
        icon.Object = ResourceManager::Instantiate(_settings->SpawnTemplate, Object());
        icon.Object->Placement.Position = _destinationParent->FromWorld(startOnScreen);
        Run(icon.Flight, Fly(icon.Object, delayOf(index), index == 0 ? notify : nullptr));
    }
    return count > 0;
}

Routine CurrencyAnimator::Fly(Ref<SceneObject> icon, float delay, Callback<> onArrived) {
    const CurrencyAnimationSettings& settings = *_settings;
    const Vector2 start = icon->LocalPosition();
    const Vector2 spread = start + WithLength({Chance::Between(-1, 1), Chance::Between(-1, 1)},
                                              Chance::Between(settings.SpawnRadiusMin, settings.SpawnRadiusMax));
    const Vector2 way = _destinationParent->LocalPosition() - spread;
    // At right angles to the way: (10, 0) gives (0, -10). The random factor between -1 and 1 picks
    // both the side and how far the middle point is pushed out.
    const Vector2 bend = WithLength({way.Y, -way.X}, Chance::Between(-1, 1) * settings.CollectDeviation);
    const CurvedPath path({spread, spread + way * 0.5f + bend, {}});
    const auto spreadOut = [&](float share) { icon->SetLocalPosition(Lerp(start, spread, share)); };
    const auto followPath = [&](float share) { icon->SetLocalPosition(path.At(share)); };

    // An icon whose template is inactive stays hidden until its own delay is over.
    if (delay > 0) co_await Seconds(delay);
    icon->SetActive(true);
    co_await Tween(settings.SpawnDuration, spreadOut, settings.SpawnEasing);
    co_await Seconds(settings.CollectDelay);
    co_await Tween(settings.CollectDuration, followPath, settings.CollectEasing);
    ResourceManager::Destroy(icon);
    onArrived();
}

}  // namespace Velmora
