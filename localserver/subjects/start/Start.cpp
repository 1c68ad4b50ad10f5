// What a client asks before it logs in.
#include "localserver/world/Subject.h"

#include <fmt/format.h>

namespace Server {

namespace {

constexpr std::string_view LatestClientVersion = "1.0.1.180";

void GetStartupConfig(const Call& call, Document& answer) {
    Add(answer, Only(call.World.StaticData, {"static_gamesettings"}));
}

void Nop(const Call& call, Document& answer) {
    Add(answer, Only(call.World.StaticData, {"staticdata_ts"}));
    answer["assets_ts"] = call.World.Assets.Timestamp();
}

void GetStaticData(const Call& call, Document& answer) {
    Add(answer, call.World.StaticData);
    // Comes after the copy, since Add replaces whole members: the other way round, a "setup" among
    // the static data would wipe out the address. Only the answer's copy changes.
    DocumentAt(answer, "setup")["assets_url"] = call.World.Assets.Url;
}

void GetFilesInfo(const Call& call, Document& answer) {
    // Without a readable "quality" the number is 0, so the list under "0" is looked up.
    Add(answer, call.World.Assets.ListOf(NumberIn(call.Request, "quality")));
}

void GetLatestVersion(const Call&, Document& answer) { answer["version_latest"] = LatestClientVersion; }

void CheckMaintenance(const Call& call, Document& answer) {
    // With an end of 1000, a call at 940 gets 60 as the time left; from 1000 on the member is left
    // out.
    if (call.Now < call.World.MaintenanceEnd) answer["maintenance_on"] = call.World.MaintenanceEnd - call.Now;
}

// Plays the geolocation service, which also refuses with status 200.
HttpResponse Locate(const HttpCall& call) {
    const std::string& target = call.Request.Target;
    if (!call.Rest.empty()) return NotFound();
    // Ampersands on both sides make the search match a whole parameter: "/check?access_key=k1"
    // becomes "&access_key=k1&", where a configured "k" is not found. Without a question mark npos
    // + 1 wraps to 0, and the whole target is searched.
    const std::string query = fmt::format("&{}&", target.substr(target.find('?') + 1));
    const bool isKnown = query.find(fmt::format("&access_key={}&", call.World.Settings.GeoAccessKey)) != query.npos;
    return {200, isKnown ? R"({"country_code":"DE"})" : R"({"error":"invalid access key"})", "application/json"};
}

const Registered registered{{.Tasks = {{"unlogged/getpreconfig", GetStartupConfig},
                                       {"unlogged/nop", Nop},
                                       {StaticDataTask, GetStaticData},
                                       {"unlogged/getfilesinfo", GetFilesInfo},
                                       {"unlogged/getlatestclientversion", GetLatestVersion},
                                       {"unlogged/checkmaintenance", CheckMaintenance}},
                             .Paths = {{"POST", "/check", Locate}}}};

}  // namespace

}  // namespace Server
