#include "bench/LastingTree.h"

#include <nlohmann/json.hpp>

namespace Tessane {

namespace {

// A patch replaces a list whole, so a roll would lose the fighters that it does not name.
void KeyFightersById(nlohmann::json& patch) {
    const auto battles = patch.find("battle_log");
    if (battles == patch.end()) return;
    for (nlohmann::json& battle : *battles)
        for (nlohmann::json& line : battle.at("fighters")) {
            nlohmann::json byId;
            for (nlohmann::json& fighter : line) {
                const auto id = fighter.at("id").get<std::int64_t>();
                byId[std::to_string(id)] = std::move(fighter);
            }
            line = std::move(byId);
        }
}

class NlohmannTree : public LastingTree {
public:
    void Read(const std::string& document) override {
        nlohmann::json patch = nlohmann::json::parse(document);
        KeyFightersById(patch);
        _root.merge_patch(patch);
    }
    std::string ToJson() const override { return _root.dump(); }

private:
    nlohmann::json _root;
};

}  // namespace

std::unique_ptr<LastingTree> MakeNlohmannTree() { return std::make_unique<NlohmannTree>(); }

}  // namespace Tessane
