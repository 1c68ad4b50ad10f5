// The steps that all screens share on the way into a guild.
#pragma once
#include "client/guild/search/JoinRules.h"
#include "engine/scene/Component.h"
#include "game/runtime/actions/Verdict.h"

namespace Velmora {

int GuildMemberLimit();  // 0 until the server has told it
// An empty name brings the server's suggestions.
void SearchGuildsNamed(std::string_view name, Callback<bool> onFinish = {});

// Shows its alert, if it has one, and tells the server's statistics.
void ReportRefusal(const JoinRefusal& refusal, std::int64_t guildId, JoinWay way,
                   std::optional<std::int64_t> invitationId = {});
bool CheckRequirements(std::int64_t guildId, int maxGuildSize, bool apply);  // and reports a refusal

void ShowJoinScreen(std::int64_t guildId, int maxGuildSize);  // if the player meets the requirements
void RequestJoin(std::int64_t guildId, std::optional<std::int64_t> invitationId = {}, Callback<Verdict> onFinish = {});
// If the player meets the requirements, lets them write a message, unless the server wants none. Once the server has
// taken the application, the guild in the model says so.
void BeginApplication(std::int64_t guildId);

}  // namespace Velmora
