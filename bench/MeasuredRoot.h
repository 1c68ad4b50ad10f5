// The tree that the benchmarks read into: any Model::Root that knows every key of ServerDocuments.
#pragma once
#include "framework/net/connection/Root.h"
#include "tests/support/framework/SampleRoot.h"

namespace Tessane {

struct MeasuredRoot : Model::Root {
    void List(Members& members) override {
        members("chat", Chat)("player", Player)("battle_log", BattleLog)("move", BattleMove)("guilds", Guilds);
        members("gifts", Gifts)("static_skins", Items);
        Model::Root::List(members);
    }

    Sample::Chat Chat;
    Sample::Player Player;
    Sample::BattleLog BattleLog;
    Sample::BattleMove BattleMove;
    Sample::Guilds Guilds;
    Sample::Gifts Gifts;
    Sample::Items Items;
};

}  // namespace Tessane
