// Crews gain levels and expertise. The server rolls in advance how many attempts to reach each level will fail. The
// client shows these failures, and the player pays for each attempt.
#include "base/entries.h"
#include "config/change_attributes_raw.h"
#include "config/crew_enchant_info_raw.h"
#include "config/crews_attr_minor_raw.h"
#include "config/crews_info_raw.h"
#include "config/crews_level_raw.h"
#include "items/common_item_data.h"
#include "items/prices.h"
#include "protocol/crew/crew.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/level.h"
#include "sandbox/features/crews/deeds.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// The level must already be set in the entry, because the largest possible number of failures is
// read from that level's row.
void RollFailures(Player& player, protocol::CrewLvUpFailInfo& failures) {
    failures.set_left_fail_times(player.world.Dice().Between(0, RowOrRefuse<crews_level_raw>(failures.lv()).max_fail));
}

// The level is the one to be reached, not the crew's present one. The entry belongs to the player
// and not to a crew, so all crews share it. A known roll is returned unchanged, and asking again
// does not roll anew.
protocol::CrewLvUpFailInfo& FailuresBefore(Player& player, uint32_t level) {
    auto& all = *player.Assets().mutable_crews()->mutable_fail_infos();
    if (auto* known = FindEntry(all, level, &protocol::CrewLvUpFailInfo::lv)) return *known;
    protocol::CrewLvUpFailInfo& failures = *all.Add();
    failures.set_lv(level);
    RollFailures(player, failures);
    return failures;
}

// Runs for new players and on every load. Existing rolls stay, so a load only adds entries for
// levels that have none yet.
void RollAllFailures(Player& player) {
    for (const crews_level_raw* level : crews_level_raw::GetDataList()) FailuresBefore(player, level->id);
}

// Takes the level to be reached. Accessories have their own price table, and both tables depend on
// the stars. Three failures and the success after them make 4 attempts, which cost four times the
// amount.
Item PriceOfAttempts(const crews_info_raw& kind, uint32_t level, int64_t attempts) {
    const int id = RowOrRefuse<crews_level_raw>(level, protocol::RcCrewLvupNoNextCfg).id;
    const auto price =
        kind.IsAccessory() ? crews_level::GetAccessoryPrice(id, kind.star) : crews_level::GetPrice(id, kind.star);
    return {Need(price.get(), "price of a crew's level").CfgId(), price->Amount * attempts};
}

// Writes a changed copy of the crew back to where it came from; ship 0 stands for the bag.
void KeepCrew(Player& player, uint32_t shipId, const protocol::CrewInfo& crew) {
    if (shipId == 0) PutInCrewBag(player, crew);
    else PutAboard(player, shipId, crew);
}

// Raises the crew by one level, and then up to the target level as long as the player can pay.
template <class Request, class Answer>
void Climb(Player& player, const Request& request, int64_t target, protocol::ItemChgSource source, Answer& answer) {
    // A copy, so the steps below change nothing in the bag or on the ship until KeepCrew stores
    // the result.
    protocol::CrewInfo crew = CrewOrRefuse(player, request.ship_id(), request.id());
    const crews_info_raw& kind = KindOf(crew);
    if (std::cmp_greater_equal(crew.lv(), kind.level_max))
        Refuse(protocol::RcCrewLvupNoNextCfg, "it has its last level");
    Items price;
    std::vector<protocol::CrewInfo> steps;
    std::vector<protocol::CrewLvUpFailInfo> rolled;
    int64_t sum = 0;
    int failures = 0;
    // The body runs at least once, so a target at or below the present level still gives one
    // level. A crew at level 5 with target 8 reaches 6, 7 and 8 if the player can pay.
    do {
        protocol::CrewLvUpFailInfo& next = FailuresBefore(player, crew.lv() + 1);
        const Item step = PriceOfAttempts(kind, crew.lv() + 1, next.left_fail_times() + 1);
        // With 100 in hand and steps of 40, 50 and 30, the sums are 40, 90 and 120, so the climb
        // stops after two levels and costs 90. The first step is exempt, which leaves it to Pay to
        // refuse a player who cannot afford even that. The sum assumes that all the steps are paid
        // in the same item.
        if ((sum += step.count) > CountOf(player, step.id) && !steps.empty()) break;
        price.push_back(step);
        // Must come before the new roll, since next refers to the stored entry and RollFailures
        // overwrites its count. The new roll is for the next crew that wants this level.
        failures += static_cast<int>(next.left_fail_times());
        RollFailures(player, next);
        rolled.push_back(next);
        RaiseCrewLevel(player.world.Dice(), crew);
        steps.push_back(crew);
    } while (crew.lv() < std::min<int64_t>(target, kind.level_max));
    Pay(player, price, source, protocol::RcCrewLvUpPrice);
    KeepCrew(player, request.ship_id(), crew);
    // Reported only after the crew is paid for and stored. Each level is a separate deed carrying
    // the crew as it was at that level, on which BroadcastCrewLevel relies.
    for (const auto& step : steps) Did(player, RaisedCrewLevel{step});
    if (failures > 0) Did(player, FailedToRaiseCrew{failures});
    answer.mutable_fail_infos()->Add(rolled.begin(), rolled.end());
}

void LevelUpCrew(Player& player, const protocol::CrewLvUpReqMsg& request, protocol::CrewLvUpAckMsg& answer) {
    // Target 0 lies below every level, so Climb stops after the first.
    Climb(player, request, 0, protocol::IcsCrewLvUp, answer);
}

void LevelUpCrewQuickly(Player& player, const protocol::CrewQuickLvUpReqMsg& request,
                        protocol::CrewQuickLvUpAckMsg& answer) {
    RefuseUnlessOpen(player, protocol::SysCrewQuickLevelUp);
    Climb(player, request, request.lv(), protocol::IcsCrewQuickLvups, answer);
}

// The client reports failures that it has already shown. They are paid now and taken off the
// stored roll, so Climb charges only the rest: with 3 rolled and 2 reported, 1 is left, and the
// level then costs 2 attempts.
void CountFailures(Player& player, const protocol::CrewLvUpFailReqMsg& request, protocol::CrewLvUpFailAckMsg& answer) {
    const auto& kind = RowOrRefuse<crews_info_raw>(request.crew_cfg_id(), protocol::RcCrewCfgId);
    const Item price = PriceOfAttempts(kind, request.lv(), request.fail_times());
    protocol::CrewLvUpFailInfo& failures = FailuresBefore(player, request.lv());
    // Also keeps the subtraction below from going under zero.
    if (request.fail_times() > failures.left_fail_times()) Refuse(protocol::RcNoLeftTimes, "not so many could fail");
    failures.set_left_fail_times(failures.left_fail_times() - request.fail_times());
    Pay(player, {price}, protocol::IcsCrewLvUpFail, protocol::RcCrewLvUpPrice);
    if (request.fail_times() > 0) Did(player, FailedToRaiseCrew{static_cast<int>(request.fail_times())});
    *answer.mutable_fail_info() = failures;
}

// Stores the rolled value if the crew has no equal or higher one. Returns whether it did.
bool KeepBetterExpertise(protocol::CrewInfo& crew, const crew_enchant_info_raw& expertise, int rolled) {
    auto& known = *crew.mutable_enchant_infos();
    // The search goes by attribute and not by the id of the expertise, so a crew keeps one value
    // for each attribute even if different expertises have taught it.
    const auto old = std::ranges::find(known, expertise.attr_type, [](const protocol::CrewEnchantInfo& info) {
        const auto* row = crew_enchant_info_raw::GetData(info.enchant_cfg_id());
        return row ? row->attr_type : 0;
    });
    // The stored number is the id of a row and not the value itself, and so is the rolled one. The
    // comparison therefore needs both rows. An old id without a row counts as no value and is
    // replaced.
    const auto* had = old == known.end() ? nullptr : change_attributes_raw::GetData(old->attr_value());
    if (had && had->value >= RowOrRefuse<change_attributes_raw>(rolled).value) return false;
    protocol::CrewEnchantInfo& info = old == known.end() ? *known.Add() : *old;
    info.set_enchant_cfg_id(expertise.id);
    info.set_attr_value(rolled);
    return true;
}

void TeachExpertise(Player& player, const protocol::CrewEnchantReqMsg& request, protocol::CrewEnchantAckMsg& answer) {
    answer.set_enchant_item_id(request.enchant_item_id());
    protocol::CrewInfo crew = CrewOrRefuse(player, request.ship_id(), request.crew_id());
    const auto& expertise = RowOrRefuse<crew_enchant_info_raw>(request.enchant_item_id());
    if (KindOf(crew).star < expertise.star) Refuse(protocol::RcCrewStar, "the crew has too few stars");
    // Expertise only strengthens an attribute that the crew already has among its minor ones.
    if (std::ranges::none_of(crew.minor_attr_cfg_ids(), [&](uint32_t id) {
            return RowOrRefuse<crews_attr_minor_raw>(id).type == expertise.attr_type;
        }))
        Refuse(protocol::RcCrewAttrTypeMatch, "the crew has no such attribute");
    // The expertise is itself an item and is used up along with its cost. This is paid before the
    // roll, even if the result turns out no better than the old one.
    Pay(player, {{expertise.id}, {expertise.enchant_item, expertise.enchant_item_cost}}, protocol::IcsCrewEnchant);
    // The weighted roll gives an index, so the lists of values and weights must run in parallel.
    answer.set_attr_value(expertise.attr_value.at(player.world.Dice().Weighted(expertise.attr_value_weight)));
    // The client is told the rolled value in any case, and this flag says whether the crew took
    // it.
    answer.set_is_large(KeepBetterExpertise(crew, expertise, answer.attr_value()));
    KeepCrew(player, request.ship_id(), crew);
}

void SellExpertise(Player& player, const protocol::CrewEnchantSellReqMsg& request, protocol::CrewEnchantSellAckMsg&) {
    Items sold, proceeds;
    for (const auto& item : request.sell_items()) {
        const auto& expertise = RowOrRefuse<crew_enchant_info_raw>(item.enchant_item_id());
        sold.push_back({expertise.id, CountOrRefuse(item.enchant_item_num())});
        // Uses the count that CountOrRefuse has passed, not the raw number from the request.
        proceeds.push_back({expertise.sell_item, expertise.sell_item_number * sold.back().count});
    }
    Exchange(player, sold, proceeds, protocol::IcsCrewEnchantSell);
}

GATHERED(Handlers& handlers) {
    handlers.Add(LevelUpCrew);
    handlers.Add(LevelUpCrewQuickly);
    handlers.Add(CountFailures);
    handlers.Add(TeachExpertise);
    handlers.Add(SellExpertise);
    handlers.onNewPlayer.Add(RollAllFailures);
    handlers.onLoad.Add(RollAllFailures);
}

}  // namespace
}  // namespace sandbox
