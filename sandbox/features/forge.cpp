// The forge makes random crews by a recipe. Charms influence the result, such as the crew's number of stars.
#include <set>

#include "config/crew_generation_raw.h"
#include "config/crews_attr_minor_raw.h"
#include "config/crews_info_raw.h"
#include "config/forge_charm_info_raw.h"
#include "config/forge_info_raw.h"
#include "protocol/crew/crew.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/level.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// The limit is inclusive: a request for 10 crews passes, one for 11 is refused.
constexpr uint32_t kMostCrafts = 10;

// Holds a copy of the recipe's generation row, so that charms can change the odds of one request
// without touching the configuration.
struct Casting {
    crew_generation_raw rule;
    int minorAttribute = 0;
};

// Limits a roll to the charm's options and gives them equal weights. Each option must already be
// in the recipe's list: values {3, 4, 5} with weights {70, 25, 5} and options {4, 5} become {4, 5}
// with weights {1, 1}.
void Narrow(std::vector<int>& values, std::vector<int>& weights, const forge_charm_info_raw& charm) {
    for (const int wanted : charm.option)
        if (std::ranges::count(values, wanted) == 0)
            Refuse(protocol::RcCrewForgeCharm, "charm {} asks for what the recipe does not make", charm.id);
    values = charm.option;
    weights.assign(values.size(), 1);
}

void ApplyCharm(Casting& casting, const forge_charm_info_raw& charm) {
    crew_generation_raw& rule = casting.rule;
    switch (charm.type_id) {
        case protocol::CfctStar: return Narrow(rule.star, rule.star_weight, charm);
        case protocol::CfctPart: return Narrow(rule.slot, rule.slot_weight, charm);
        // Unlike stars and parts, rarities are not compared with the recipe's list. The charm
        // brings its own values and weights, which must be replaced together to stay in step.
        case protocol::CfctRarity:
            rule.rarity = charm.new_rarity;
            rule.rarity_weight = charm.new_weight;
            return;
        // The type is set aside here, and GiveMinorAttribute applies it after the crew is rolled.
        case protocol::CfctMinorAttr: casting.minorAttribute = charm.option.at(0); return;
        default: Refuse(protocol::RcCrewForgeCharm, "charm {} does nothing", charm.id);
    }
}

// Replaces the crew's first minor attribute. Does nothing if the crew has none, or already has this type.
void GiveMinorAttribute(protocol::CrewInfo& crew, int type) {
    const auto* minor = crews_attr_minor_raw::GetFirstDataIf(
        [&](const auto& row) { return row.type == type && row.star == KindOf(crew).star; });
    // The last two tests prevent duplicates: the same row among the minor attributes, or the same
    // type among the main ones.
    if (minor && crew.minor_attr_cfg_ids_size() > 0 &&
        std::ranges::count(crew.minor_attr_cfg_ids(), static_cast<uint32_t>(minor->id)) == 0 &&
        std::ranges::count(crew.main_attrs_type(), static_cast<uint32_t>(type)) == 0)
        crew.set_minor_attr_cfg_ids(0, minor->id);
}

void ForgeCrews(Player& player, const protocol::CrewForgeReqMsg& request, protocol::CrewForgeAckMsg& answer) {
    RefuseUnlessOpen(player, protocol::SysForge);
    const auto& recipe = RowOrRefuse<forge_info_raw>(request.forge_cfg_id());
    const int64_t times = request.forge_times();
    if (times < 1 || times > kMostCrafts) Refuse(protocol::RcErr, "the forge does not make {} crews at once", times);

    Items price{{recipe.price_type, recipe.price * times}};
    for (size_t i = 0; i < recipe.material_id.size(); ++i)
        price.push_back({recipe.material_id[i], recipe.material_count.at(i) * times});
    Casting casting{RowOrRefuse<crew_generation_raw>(recipe.generation_id)};
    casting.rule.set_type = {recipe.set_type};
    casting.rule.set_weight = {1};
    std::set<int> freeSlots(recipe.charm_type.begin(), recipe.charm_type.end());
    for (const uint32_t id : request.charm_cfg_id()) {
        const auto& charm = RowOrRefuse<forge_charm_info_raw>(id, protocol::RcCrewForgeCharm);
        // erase returns 0 both when the recipe has no slot of this type and when an earlier charm
        // took it, so a request can use one charm per type.
        if (!freeSlots.erase(charm.type_id)) Refuse(protocol::RcCrewForgeCharm, "there is no slot for charm {}", id);
        ApplyCharm(casting, charm);
        price.push_back({charm.item_id, times});
    }
    // The charms are checked before this point, so an unsuitable one is refused before the price
    // is taken.
    Pay(player, price, protocol::IcsCrewForge);

    for (int i = 0; i < times; ++i) {
        const crews_info_raw& kind = RollKindOfCrew(player.world.Dice(), casting.rule);
        protocol::CrewInfo& crew = *answer.add_crews() = NewCrew(player, kind);
        GiveMinorAttribute(crew, casting.minorAttribute);
        // Must be asked before ReceiveCrew: this crew may take the last free place, and the result
        // would then be about the next crew.
        const bool hasRoom = HasRoomForCrew(player, kind);
        ReceiveCrew(player, crew);
        if (!hasRoom) crew.clear_id();  // tells the client that the crew is in the temporary bag
    }
}

GATHERED(Handlers& handlers) { handlers.Add(ForgeCrews); }

}  // namespace
}  // namespace sandbox
