/*
 * Serves flags by country code and lists of codes by region. GetFlag hands the picture queue a key
 * and a way to load; the queue starts LoadFlag, which looks through the region folders and reports
 * what it found. The lists are read from their resource at the first request and kept from then
 * on.
 */
#include "client/shell/players/CountryFlags.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/content/Resources.h"
#include "framework/core/utils/JsonText.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const Registered<CountryFlags> registered;

// The code comes from the server and goes into a path.
bool IsPlainName(std::string_view code) {
    // Neither a dot nor a slash passes, so the code stays a single name within the path: "en-GB"
    // is accepted, "../x" is not.
    return !code.empty() && std::ranges::all_of(code, [](char c) {
        return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '-' || c == '_';
    });
}

Routine LoadFlag(std::string code, Callback<PictureQueue::Made> onMade) {
    Services::Log().Info(fmt::format("Loading country flag: {}", code));
    co_await Frames(1);  // one flag a frame, however long the list that asks
    Sprite flag;
    // The code does not tell its region, so the folders are tried in the order of the enum until
    // one has the sprite. The loop counts from 0 to International, which must therefore stay the
    // last value. After five misses the flag is null, and that is reported like a find.
    for (int region = 0; !flag && region <= static_cast<int>(CountryFlagRegion::International); ++region)
        flag = LoadSprite(fmt::format("Sprites/Flags/{}/{}", NameOf(CountryFlagRegion{region}), code));
    onMade({flag});
}

std::map<std::string, CountryFlags::Codes> ReadCountryCodes() {
    try {
        const std::string text = Resources::Current().LoadText("CountryCodes").value_or("");
        return Json::FromText<std::map<std::string, CountryFlags::Codes>>(text);
    } catch (const std::exception& error) {
        Services::Log().Error("cannot read CountryCodes", {error.what()});
        return {};
    }
}

}  // namespace

void CountryFlags::OnWake() { GameServices::AddService(this); }
void CountryFlags::OnDestroy() { GameServices::RemoveService(this); }

void CountryFlags::GetFlag(const std::string& countryCode, Callback<Sprite> onLoaded) {
    if (!IsPlainName(countryCode)) return onLoaded(nullptr);
    // The code is captured by value, because the load may run after the caller's string is gone.
    const auto load = [countryCode](Callback<PictureQueue::Made> onMade) { return LoadFlag(countryCode, onMade); };
    _pictures.Get({.Key = countryCode, .Make = load}, std::move(onLoaded));
}

void CountryFlags::GetCountyCodes(CountryFlagRegion region, Callback<std::optional<Codes>> onFinish) {
    // A failed read leaves an empty map, which is kept as well: the resource is not read again,
    // and each region then gets none.
    if (!_countryCodes) _countryCodes = ReadCountryCodes();
    const auto codes = _countryCodes->find(NameOf(region));
    onFinish(codes != _countryCodes->end() ? std::optional(codes->second) : std::nullopt);
}

}  // namespace Velmora
