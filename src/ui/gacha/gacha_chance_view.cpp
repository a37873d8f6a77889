/*
 * Fills two lists: the chance of each rarity in the shard pools, and the ships whose chances are
 * boosted there. TabSelect draws both through Refresh and watches the activities they depend on.
 * Both lists start from ShardPools and ask GachaService for the buffs of each pool. For the second
 * list, GroupBoostedShips turns the flat list of buffs into one row per set of ships that share
 * the same boosts.
 */
#include "ui/gacha/gacha_chance_view.h"

#include <algorithm>

#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "protocol/item/item_types.pb.h"
#include "rules/gacha_odds.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/operator_data/resident_backstage_data.h"
#include "services/service_manager.h"
#include "ui/common/items/fill_items.h"
#include "ui/gacha/gacha_ship_rows.h"
#include "ui/lobby/UI_Gacha_Chance.h"
#include "ui/lobby/UI_Gacha_ChanceCell.h"
#include "ui/lobby/UI_Gacha_ChanceRow.h"
#include "ui/lobby/UI_Gacha_Target.h"
#include "ui/lobby/UI_Gacha_TargetTips.h"

namespace {

// Keeps the published order. A pool is left out if its cost item has no configuration, is of
// another type, or is a welfare shard. The pointers refer to the published records, which must
// outlive their use.
std::vector<const protocol::GachaInfoRaw*> ShardPools() {
    std::vector<const protocol::GachaInfoRaw*> pools;
    for (const auto& gacha : PublishedGachas().GachaInfoRawList()) {
        const item_raw* item = item_raw::GetData(static_cast<int>(gacha.consume_item_id()));
        if (item && item->type == protocol::ITEM_TYPE_Choukadaibi && item->subtype != protocol::ItemSubWelfareShard)
            pools.push_back(&gacha);
    }
    return pools;
}

// Pairs compare by pool first and by probability only within the same pool. Sorting and comparing
// of buffs both rely on this key.
auto BoostKey(const GachaActivityBuff& buff) { return std::pair(buff.Config.gacha_id(), buff.Config.probability()); }

void ShowChanceRow(lobby::UI_Gacha_ChanceRow& row, const protocol::GachaInfoRaw& gacha, bool isNewPlayer) {
    const auto buffs = GachaService::GetGachaActivityBuffList(gacha.id(), isNewPlayer);
    // These pointers refer to elements of buffs, so buffs must stay alive and unchanged while they
    // are in use.
    std::vector<const protocol::GachaActivityInfoConfig*> boosts;
    for (const GachaActivityBuff& buff : buffs) boosts.push_back(&buff.Config);
    const RarityChances chances = BoostedChances(gacha, boosts);
    row.m_title->SetText(FindPublishedText(gacha.name()));
    row.m_icon->SetUrl(CommonItemData(0, static_cast<int>(gacha.consume_item_id()), 1).IconPath());
    row.m_Cells->Fill<lobby::UI_Gacha_ChanceCell>(
        std::array{1, 2, 3, 4, 5, 6}, Unguarded([chances](lobby::UI_Gacha_ChanceCell& cell, const int& rarity) {
            // The values are weights, not percentages: 25 out of a total of 1000 gives 0.025 and
            // is shown as 2.5%. A weight of zero is shown as a dash.
            const float share = static_cast<float>(chances.value[rarity]) / static_cast<float>(chances.total);
            cell.SetName(std::to_string(rarity));
            cell.m_Boost->SetSelectedIndex(chances.boosted[rarity]);
            cell.m_title->SetText(chances.value[rarity] == 0 ? "-" : Format("{0:F1}%", share * 100));
        }));
}

void ShowTargetTips(lobby::UI_Gacha_TargetTips& tips, const GachaActivityBuff& buff) {
    const int rank = ship_info_raw::GetData(static_cast<int>(buff.Config.ship_id()))->rank;
    // Ranks 2 to 6 map to pages 0 to 4. Lower ranks use page 0 and higher ones page 4.
    tips.m_Color->SetSelectedIndex(std::clamp(rank - 2, 0, 4));
    tips.m_title->SetText(Loc("LOC_GACHA_ACTIVITY_TARGET_TIPS",
                              FindPublishedText(NeedGacha(buff.Config.gacha_id()).name()),
                              static_cast<int>(buff.Config.probability())));
}

}  // namespace

// Compares position by position, so both lists must already be sorted by BoostKey. The ships and
// activities of the buffs are not compared.
bool GachaShipGroup::IsBuffSame(const GachaShipGroup& other) const {
    return std::ranges::equal(ShipBuffs, other.ShipBuffs, [](const auto& one, const auto& another) {
        return BoostKey(one) == BoostKey(another) && one.Config.rarity() == another.Config.rarity();
    });
}

// Works in three steps: collect the buffs of each ship, merge ships whose buffs match, then sort
// the groups. Buffs with probability 0, and ships for which ShipOnShow gives null, are dropped.
std::vector<GachaShipGroup> GroupBoostedShips(const std::vector<GachaActivityBuff>& buffs) {
    std::vector<GachaShipGroup> groups;
    for (const GachaActivityBuff& buff : buffs) {
        const auto ship = buff.Config.probability() != 0 ? ShipOnShow(buff.Config.ship_id(), false) : nullptr;
        if (!ship) continue;
        // No groups have been merged yet, so the first ship identifies its group.
        auto group =
            std::ranges::find(groups, ship->ShipCfgId(), [](auto& one) { return one.ShipList[0]->ShipCfgId(); });
        // Inserting can move the vector's storage, so the iterator is replaced by the one that
        // insert returns.
        if (group == groups.end()) group = groups.insert(group, {{ship}, {}});
        group->ShipBuffs.push_back(buff);
        std::ranges::stable_sort(group->ShipBuffs, {}, BoostKey);
    }
    // Going backwards, a match can only lie before the current group, since later ones were
    // already compared. Erasing it moves the current group down by one, so the next step visits
    // that group again and finds further matches. With A, B and C alike, C takes A, then B,
    // leaving one group in the order C, A, B.
    for (int index = static_cast<int>(groups.size()) - 1; index >= 0; --index) {
        GachaShipGroup& group = groups[index];
        const auto same = std::ranges::find_if(
            groups, [&](const GachaShipGroup& other) { return &other != &group && group.IsBuffSame(other); });
        if (same == groups.end()) continue;
        group.ShipList.insert(group.ShipList.end(), same->ShipList.begin(), same->ShipList.end());
        groups.erase(same);
    }
    // Sorts in descending order by the rarity of the first ship, then by the pool and probability
    // of the first buff. Equal groups keep their order.
    std::ranges::stable_sort(groups, std::greater(), [](const GachaShipGroup& group) {
        return std::pair(group.ShipList[0]->Rarity(), BoostKey(group.ShipBuffs[0]));
    });
    return groups;
}

UIGachaChanceView::UIGachaChanceView() = default;

void UIGachaChanceView::TabSelect() {
    auto& activities = Service<ActivityService>();
    // Both kinds of activity matter: one carries boosts, and the other decides whether the player
    // counts as new.
    const auto boosts = [&activities] {
        return std::pair(RoundsOf(activities.GetValidActivityInfos(protocol::AtGachaBoost)),
                         RoundsOf(activities.GetValidActivityInfos(protocol::AtGachaNewPlayerDraw)));
    };
    Watch(boosts, &UIGachaChanceView::Refresh);
    Refresh();
}

void UIGachaChanceView::Refresh() {
    // Read once and passed to both lists, so that they agree on whether the player is new.
    const bool isNewPlayer = !Service<ActivityService>().GetValidActivityInfos(protocol::AtGachaNewPlayerDraw).empty();
    UpdateChanceList(isNewPlayer);
    UpdateTargetPanel(isNewPlayer);
}

void UIGachaChanceView::UpdateChanceList(bool isNewPlayer) {
    mMain->m_ChanceList->Fill<lobby::UI_Gacha_ChanceRow>(
        ShardPools(), Unguarded([=](lobby::UI_Gacha_ChanceRow& row, const protocol::GachaInfoRaw* const& gacha) {
            ShowChanceRow(row, *gacha, isNewPlayer);
        }));
}

void UIGachaChanceView::UpdateTargetPanel(bool isNewPlayer) {
    // Buffs of all the pools are collected before grouping, so a ship boosted in two pools gets
    // one row with two tips.
    std::vector<GachaActivityBuff> buffs;
    for (const protocol::GachaInfoRaw* gacha : ShardPools())
        std::ranges::move(GachaService::GetGachaActivityBuffList(gacha->id(), isNewPlayer), std::back_inserter(buffs));
    const std::vector<GachaShipGroup> groups = GroupBoostedShips(buffs);
    mMain->m_TargetList->Fill<lobby::UI_Gacha_Target>(
        groups, Guard(this, [this](lobby::UI_Gacha_Target& row, const GachaShipGroup& group) {
            // The first buff exists because GroupBoostedShips adds one to each group as soon as it
            // creates it.
            CountDown(*row.m_CountDown, {.until = group.ShipBuffs[0].ActivityInfo->record.activity_head().end_time(),
                                         .key = "LOC_TIME_LEFT"});
            FillItems(*row.m_ShipList, CommonItemList(group.ShipList.begin(), group.ShipList.end()));
            row.m_TipsList->Fill<lobby::UI_Gacha_TargetTips>(group.ShipBuffs, ShowTargetTips);
        }));
    // Page 1 is for a list with boosted ships, page 0 for an empty one.
    mMain->m_c1->SetSelectedIndex(!groups.empty());
}
