/*
 * Joins the config rows of a special action's levels with the player's progress and raises the
 * result as view models. SetAction drives it: it stores the action, prepares the super raid,
 * raises the levels, then fills both drop lists and raises the reward event. Refresh repeats that
 * for the stored action. Costs are worked out when asked for, so they follow the super raid rate
 * of that moment instead of the one at build time.
 */
#include "ui/special_action/level_select_proxy.h"

#include "config/battle_npc_raw.h"
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/special_action_info_raw.h"
#include "config/special_action_level_raw.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/operator_data/event_config.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/battle/super_raid_service.h"
#include "services/service_manager.h"

namespace {

// Ids for which no item can be created are left out, so the result can be shorter than ids and an
// item's position in it need not match its position in the config.
CommonItemList OneOfEach(const std::vector<int32_t>& ids) {
    CommonItemList items;
    for (const int id : ids)
        if (auto item = CommonItemData::CreateCommonItemData(id, 1)) items.push_back(std::move(item));
    return items;
}

// The first enemy of the boss type wins. The result is null if the level has no enemy list or no
// such enemy.
std::shared_ptr<ShipItemData> BossOf(const special_action_level_raw& level) {
    constexpr int kBoss = 2;
    if (const auto* enemies = battle_npc_raw::GetNPCListByLevelId(level.id, protocol::BattleModeSpecialAction))
        for (battle_npc_raw* enemy : *enemies)
            if (enemy->enemy_type == kBoss)
                return std::make_shared<ShipItemData>(*enemy, item_raw::GetShipItem(enemy->ship));
    return nullptr;
}

SpecialActionLevelItemModel ModelOfLevel(const special_action_level_raw& level) {
    const auto& progress = Service<SpecialActionService>();
    SpecialActionLevelItemModel model;
    model.LevelRaw = &level;
    // A level without a record keeps default statistics, which read as zeros; HasStatistics tells
    // that case apart.
    if (const auto* won = progress.GetStatisticsInfo(level)) {
        model.StatisticsInfo = *won;
        model.HasStatistics = true;
    }
    model.IsUnlock = progress.IsLevelUnlock(level);
    model.LocName = Loc<l_levels_raw>(level.name);
    model.BossShip = BossOf(level);
    // This is the price of one normal battle. CostAtRate multiplies it later, so keep the rate out
    // of it here.
    model.NeedRes = std::make_shared<UniversalItemData>(level.energy_type, level.energy_cost);
    model.LevelItemDrop = OneOfEach(level.drop_item);
    return model;
}

bool IsInBag(const UniversalItemData& cost) {
    return Service<UniversalBagService>().Data().IsItemCostEnough(cost.CfgId(), cost.Amount);
}

}  // namespace

std::shared_ptr<UniversalItemData> SpecialActionLevelItemModel::CostAtRate() const {
    // Null tells the service that the level has no record yet. With a price of 10 and a rate of 3
    // the result is 30.
    const uint32_t rate = Service<SuperRaidService>().GetActualRate(HasStatistics ? &StatisticsInfo : nullptr);
    return std::make_shared<UniversalItemData>(NeedRes->CfgId(), NeedRes->Amount * rate);
}

std::shared_ptr<UniversalItemData> SpecialActionLevelItemModel::ExtraCost() const {
    // Unlike CostAtRate, this price is not multiplied by the super raid rate.
    if (!SpecialActionService::IsIronTwins(LevelRaw->campaign)) return nullptr;
    return std::make_shared<UniversalItemData>(LevelRaw->special_cost_item, LevelRaw->special_cost_amount);
}

// Compares versions, not just a flag: if the config raises the reward from version 1 to 2, a
// player whose record says 1 counts as not having received it.
bool SpecialActionLevelItemModel::HasReceivedFirstWinReward() const {
    return IsUnlock && HasStatistics &&
           static_cast<int>(StatisticsInfo.first_win_reward_ver()) >= LevelRaw->first_win_reward_ver;
}

void SpecialActionLevelSelectWindowProxy::SetAction(const special_action_info_raw& action) {
    mSpecialActionInfoRaw = &action;
    // Has to come before the levels are raised: listeners may price them through CostAtRate, which
    // asks the same service for the rate.
    Service<SuperRaidService>().InitCurrentSuperRaidActivity(protocol::AsrstSpecialAction, action.id);

    std::vector<SpecialActionLevelItemModel> levels;
    for (const special_action_level_raw* level : special_action_level_raw::GetDataList())
        if (level->campaign == action.id) levels.push_back(ModelOfLevel(*level));
    OnUpdateLevelItems.Raise(levels);
    // Both lists must be filled before the reward event, because it carries no data and listeners
    // read them through the getters. While the level event runs, they still hold their previous
    // content.
    mSpecialDropItems = OneOfEach(action.drop_item);
    mDropItems = OneOfEach(action.common_drop);
    OnUpdateRewardItems.Raise();
}

void SpecialActionLevelSelectWindowProxy::Refresh() {
    if (mSpecialActionInfoRaw) SetAction(*mSpecialActionInfoRaw);
}

SpecialActionService::DropFever SpecialActionLevelSelectWindowProxy::DropFever() const {
    // Call only after SetAction, since the id comes from the stored action.
    return Service<SpecialActionService>().GetActivityCrewConfig(mSpecialActionInfoRaw->id);
}

ActivityService::SuperRaid SpecialActionLevelSelectWindowProxy::SuperRaid() {
    return Service<SuperRaidService>().GetCurrentActivity();
}

bool SpecialActionLevelSelectWindowProxy::IsCostItemEnough(const SpecialActionLevelItemModel& level) {
    return IsInBag(*level.NeedRes);
}

// A level without an extra cost counts as affordable.
bool SpecialActionLevelSelectWindowProxy::IsSpecialCostItemEnough(const SpecialActionLevelItemModel& level) {
    const auto cost = level.ExtraCost();
    return !cost || IsInBag(*cost);
}
