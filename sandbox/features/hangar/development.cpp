// Development of ships: level, rank, skills and ascension.
#include "config/item_raw.h"
#include "config/role_init_raw.h"
#include "config/ship_ascend_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_levelup_raw.h"
#include "config/skill_info_raw.h"
#include "config/skill_uprade_consume_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship_bag.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/hangar/deeds.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// Turns requests to develop a ship into a price and a change: experience, a higher rank, skill
// levels or ascension. The handlers load the ship as an item for their checks, collect the price,
// call Pay, use up the offered ships if the request has them, and only then change the stored
// ship. RaiseRank serves both the single and the batch request. Rank, skill and ascension changes
// end with a deed reported to listeners, which refers to the ship in its new state.
int ExperienceOfItem(const item_raw& item, const ShipItemData& ship) {
    if (item.type != protocol::ITEM_TYPE_ShipXp)
        Refuse(protocol::RcShipLvUpShipXpFood, "item {} teaches nothing", item.id);
    return item.p2 == ship.ShipInfoRaw()->color_type ? item.p3 : item.p1;
}

void LevelUpShip(Player& player, const protocol::ShipLvUpReqMsg& request, protocol::ShipLvUpAckMsg&) {
    const auto ship = ShipAsItem(player, request.id());
    if (ship->LevelRankAttribute().IsLevelMax) Refuse(protocol::RcShipMaxLv, "the rank allows no more");
    int64_t experience = 0;
    // The price starts with a count of zero, and each food adds its share to this first entry. Two
    // ships that cost 500 and 300, and 4 items at 100 each, make 1200.
    Items price{{ship_levelup::GetCostItem(ship.get())->CfgId(), 0}};
    for (const uint32_t id : request.ship_food()) {
        const auto food = ShipAsItem(player, id);
        experience += food->LevelRankAttribute().GetProvideExp();
        price[0].count += ship_levelup::GetCostItem(food.get())->Amount;
    }
    for (const auto& food : request.item_food()) {
        // The count is held in 64 bits, so the products below are computed in 64 bits too.
        const int64_t count = CountOrRefuse(food.cnt());
        // An item whose p2 equals the ship's color_type gives p3 experience a piece, and otherwise
        // p1.
        experience += count * ExperienceOfItem(RowOrRefuse<item_raw>(food.item_id()), *ship);
        price[0].count += count * ShipLvUpXpItemCost()->Amount;
        price.push_back({food.item_id(), count});
    }
    // This also catches a request without any food, before Pay is called.
    if (experience == 0) Refuse(protocol::RcShipLvUpFood, "nothing is offered");
    Pay(player, price, protocol::IcsShipLvUp);
    UseUpShips(player, request.ship_food(), request.id());
    AddShipExperience(player, request.id(), experience);
}

template <class Request>
void RaiseRank(Player& player, const Request& request) {
    const auto ship = ShipAsItem(player, request.id());
    const int rank = ship->Star();
    if (rank >= SystemConfig::MaximumRankLevel) Refuse(protocol::RcShipRankLimit, "it has the highest rank");
    // A rank can be gained only at the top level of the present one, the very state in which
    // LevelUpShip refuses.
    if (!ship->LevelRankAttribute().IsLevelMax) Refuse(protocol::RcShipRankLv, "its level is too low");
    // The rank is also the number of foods: a ship of rank 4 takes four, for example three ships
    // of rank 4 and one crest whose p1 is 4.
    if (request.ship_food_size() + request.item_food_size() != rank)
        Refuse(protocol::RcShipRankConsume, "it takes {} ships or crests", rank);
    for (const uint32_t id : request.ship_food())
        if (std::cmp_not_equal(ShipOrRefuse(player, id).rank(), rank))
            Refuse(protocol::RcShipRankUpFoodRank, "ship {} has another rank", id);
    Items price{ToItem(*ship_rank_info::GetCostItem(ship.get()))};
    for (const uint32_t id : request.item_food()) {
        const item_raw& crest = RowOrRefuse<item_raw>(id);
        if (crest.type != protocol::ITEM_TYPE_ShipRankup || crest.p1 != rank)
            Refuse(protocol::RcShipRankUpItemFoodRank, "item {} is no crest of its rank", id);
        price.push_back({id});
    }
    Pay(player, price, protocol::IcsShipRankLvUp);
    UseUpShips(player, request.ship_food(), request.id());
    // The stored ship is looked up after UseUpShips, so no reference to it is held while other
    // ships are being removed.
    protocol::ShipInfo& raised = ShipOrRefuse(player, request.id());
    raised.set_rank(rank + 1);
    // The ship starts again at level 1 without experience, so it has to be levelled up before it
    // can gain another rank.
    raised.set_lv(1);
    raised.set_exp(0);
    TellShipChange(player, raised);
    Did(player, RaisedShipRank{raised});
}

void RankUpShip(Player& player, const protocol::ShipRankLvUpReqMsg& request, protocol::ShipRankLvUpAckMsg&) {
    RaiseRank(player, request);
}

void RankUpShips(Player& player, const protocol::ShipOnekeyRankLvUpReqMsg& request,
                 protocol::ShipOnekeyRankLvUpAckMsg&) {
    // The entries run in order, each on the state that the last one left. A ship raised from rank
    // 3 to 4 by one entry counts as rank 4 if a later entry offers it as food.
    for (const auto& each : request.req_infos()) RaiseRank(player, each);
}

// Returns a reference into the ship's own skill list, so that the caller raises the stored skill
// and not a copy.
protocol::ShipSkillInfo& RollSkillThatCanGrow(Player& player, protocol::ShipInfo& ship) {
    const auto& rows = Need(ship_info_raw::GetData(ship.cfg_id()), "row of a ship").GetSkills();
    std::vector<protocol::ShipSkillInfo*> skills;
    // The index is tested first because the other two conditions use it on rows. With 4 entries in
    // skill_uprade, a skill can grow from level 1 to 5, as level 4 still passes and level 5 does
    // not. The ship must also have reached the skill's ascend_lv.
    for (auto& skill : *ship.mutable_skill())
        if (skill.idx() < rows.size() && skill.lv() <= rows[skill.idx()]->skill_uprade.size() &&
            std::cmp_less_equal(rows[skill.idx()]->ascend_lv, ship.ascension_lv()))
            skills.push_back(&skill);
    // Without this check the dice would be asked for a number between 0 and -1.
    if (skills.empty()) Refuse(protocol::RcShipMaxLv, "no skill can grow any more");
    return *skills[player.world.Dice().Between(0, std::ssize(skills) - 1)];
}

// Raises a random skill of the ship for each book, or ship of the same kind, that is used up.
void UpgradeSkills(Player& player, const protocol::ShipSkillUpgradeReqMsg& request, protocol::ShipSkillUpgradeAckMsg&) {
    const auto ship = ShipAsItem(player, request.id());
    const int count = request.ship_food_size() + request.skill_books_size();
    // A ship and a book count alike, and the limit applies to their sum.
    if (count < 1 || count > Need(role_init_raw::RoleInitData(), "row of new players").skill_upgrade_limit)
        Refuse(protocol::RcShipSkillBook, "{} books cannot be read at once", count);
    // This cost depends on the whole count. The books themselves are added to the price one by one
    // below.
    Items price{ToItem(*skill_uprade_consume::GetCostItem(ship.get(), count))};
    for (const int book : request.skill_books()) {
        // The ship's rarity selects the row, and the row lists the books that are accepted.
        if (std::ranges::count(RowOrRefuse<skill_uprade_consume_raw>(ship->Rarity()).item_id, book) == 0)
            Refuse(protocol::RcShipSkillBook, "item {} is no book for its rarity", book);
        price.push_back({book});
    }
    Pay(player, price, protocol::IcsShipSkillUpgrade);
    UseUpSisterShips(player, request.ship_food(), request.id());

    protocol::ShipInfo& taught = ShipOrRefuse(player, request.id());
    for (int i = 0; i < count; ++i) {
        // The choice is made anew for each raise, so one skill can grow several times, and a skill
        // that reaches its limit drops out of the next roll.
        protocol::ShipSkillInfo& skill = RollSkillThatCanGrow(player, taught);
        skill.set_lv(skill.lv() + 1);
    }
    protocol::ShipSkillUpdateNtfMsg notice;
    notice.set_ship_id(taught.id());
    // The item loaded at the start serves as the state before the raises, so it must not be loaded
    // again after them. A skill raised twice is sent once, with its final level.
    for (int i = 0; i < taught.skill_size(); ++i)
        if (taught.skill(i).lv() != ship->ShipInfo()->skill(i).lv()) *notice.add_skills() = taught.skill(i);
    player.Send(notice);
    Did(player, RaisedShipSkills{taught, count});
}

void AscendShip(Player& player, const protocol::ShipAscensionLvUpReqMsg& request, protocol::ShipAscensionLvUpAckMsg&) {
    const auto ship = ShipAsItem(player, request.id());
    // A ship at ascension 1 that asks for 2 more has the target 3, and so needs at least rank 3.
    const int64_t target = ship->AscensionLevel() + CountOrRefuse(request.lvup_times());
    if (ship->Rarity() == 1 || target > ship->Star()) Refuse(protocol::RcShipAscensionLimit, "it cannot ascend so far");
    Items price;
    // Each step on the way is paid for: going from 1 to 3 needs the rows for 2 and 3. One missing
    // row refuses the whole request before payment.
    for (int level = ship->AscensionLevel() + 1; level <= target; ++level) {
        const auto* step = ship_ascend_raw::GetFirstDataIf([&](const auto& row) {
            return row.ship_rarity == ship->Rarity() && row.ship_color == ship->ShipInfoRaw()->color_type &&
                   row.ascend_level == level;
        });
        if (!step) Refuse(protocol::RcShipAscensionCfg, "ascension {} has no price", level);
        price.push_back({step->consume_item1, step->consume_item1_num});
        price.push_back({step->consume_item2, step->consume_item2_num});
    }
    Pay(player, price, protocol::IcsShipAscensionLvUp, protocol::RcShipAscensionConsume);
    protocol::ShipInfo& ascended = ShipOrRefuse(player, request.id());
    ascended.set_ascension_lv(target);
    TellShipChange(player, ascended);
    Did(player, AscendedShip{ascended});
}

GATHERED(Handlers& handlers) {
    handlers.Add(LevelUpShip);
    handlers.Add(RankUpShip);
    handlers.Add(RankUpShips);
    handlers.Add(UpgradeSkills);
    handlers.Add(AscendShip);
}

}  // namespace
}  // namespace sandbox
