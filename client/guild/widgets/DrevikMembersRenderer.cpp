#include "client/guild/widgets/DrevikMembersRenderer.h"

#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/guild/Guilds.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

const Registered<DrevikMembersRenderer> registered;

void ShowFigure(SkarrowDataLoader& figure, const Bridge::GuildMember* member) {
    const bool hasLook = member && member->Skin.Present();
    if (hasLook) figure.Load(member->Skin.Value, member->Id);
    figure.Object().SetActive(hasLook);
}

}  // namespace

void DrevikMembersRenderer::Setup(const std::shared_ptr<const Bridge::Guild>& guild) {
    _members.Stop();
    ShowMembers(guild.get());
    if (const auto game = GameServices::Game(); game && guild && !guild->Members.Present())
        game->GuildActions.GetGuildInfo(guild->Id, Late(_members, [this, guild] { ShowMembers(guild.get()); }));
}

void DrevikMembersRenderer::ShowMembers(const Bridge::Guild* guild) {
    const Bridge::GuildMember *master = nullptr, *firstDeputy = nullptr, *secondDeputy = nullptr;
    if (guild) {
        for (const auto& [id, member] : guild->Members) {
            if (member->GuildMaster.Value)
                master = member.get();
            else if (member->Deputy.Value)
                (firstDeputy ? secondDeputy : firstDeputy) = member.get();
        }
    }
    _deputyCount->SetState((firstDeputy ? 1 : 0) + (secondDeputy ? 1 : 0));
    ShowFigure(*_gmDataLoader, master);
    ShowFigure(*_firstDeputyDataLoader, firstDeputy);
    ShowFigure(*_secondDeputyDataLoader, secondDeputy);
}

}  // namespace Velmora
