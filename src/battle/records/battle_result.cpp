/*
 * Turns the rewards that came with a battle's result into item lists. The mode decides the path:
 * raids and test levels give nothing, the doom tower has its own method, and the others collect
 * win rewards, crews, general rewards and activity items in that order. Collecting isn't a pure
 * query, as it also passes crews to the services that sell them, so a second call would repeat
 * that.
 */
#include "battle/records/battle_result.h"

#include <limits>

#include "items/crew_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/item/items.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/bag/temp_bag_service.h"
#include "services/battle/multi_battle_service.h"
#include "services/service_manager.h"

namespace {

// Adds a reward to the list, unless its item is unknown.
template <class Entry>
void AddDrop(CommonItemList& list, const Entry& entry) {
    // The count is unsigned, so it is capped before the cast: 3000000000 becomes 2147483647
    // instead of a negative number.
    const auto count = static_cast<int>(std::min<uint32_t>(entry.cnt(), std::numeric_limits<int>::max()));
    if (item_raw* row = item_raw::GetData(static_cast<int>(entry.cfg_id())))
        if (auto item = CommonItemData::CreateCommonItemData(row, count)) list.push_back(std::move(item));
}

CommonItemList DropsOf(const google::protobuf::RepeatedPtrField<protocol::Items>& entries) {
    CommonItemList list;
    for (const protocol::Items& entry : entries) AddDrop(list, entry);
    return list;
}

}  // namespace

bool BattleResultBase::TryCollectDropItems(protocol::BattleModeType modeType, bool isPlayerWin, bool isMultiBattle,
                                           CommonItemList& itemDataList, std::vector<protocol::CrewInfo>& autoSellCrews,
                                           CommonItemList& firstWinRewards) const {
    // Returns before the lists are cleared, so they keep what the caller had in them.
    if (!BattleRewardsInfo || modeType == protocol::BattleModePvpRaid || modeType == protocol::BattleModePveTest)
        return false;
    itemDataList.clear();
    firstWinRewards.clear();
    // Here firstWinRewards stays empty; ships from the first win go into itemDataList.
    if (modeType == protocol::BattleModeDoomTower) return TryCollectDoomTowerDropItems(isPlayerWin, itemDataList);

    const protocol::BattleDropsShowInfo& drops = *BattleRewardsInfo;
    if (isPlayerWin) {
        firstWinRewards = DropsOf(drops.first_win_reward());
        // Crews are added from drops.crews() below, so they are left out here.
        std::erase_if(firstWinRewards, [](const auto& item) { return item->ItemType() == protocol::ITEM_TYPE_Crew; });
        itemDataList = DropsOf(drops.second_win_reward());
    }
    if (isPlayerWin && !drops.crews().empty()) {
        auto& series = Service<MultiBattleService>();
        autoSellCrews.clear();
        for (int i = 0; i < drops.crews_size(); ++i) {
            // The flags run parallel to the crews but may be fewer. With three crews and the
            // single flag 1, only the first crew is a first-win reward.
            const bool isFirst = i < drops.is_first_drop_crew_size() && drops.is_first_drop_crew(i) == 1;
            // A crew that will be sold appears in neither item list.
            if (isMultiBattle && series.CanAutoSellCrew(drops.crews(i))) autoSellCrews.push_back(drops.crews(i));
            else if (auto crew = CrewItemData::FromServer(drops.crews(i)))
                (isFirst ? firstWinRewards : itemDataList).push_back(std::move(crew));
        }
        Service<TempBagService>().AutoSellCrewsInTempBag(
            {drops.crew_in_temp_bag_id().begin(), drops.crew_in_temp_bag_id().end()});
        series.AutoSellCrews(std::exchange(autoSellCrews, {}));
    }
    // From here on the outcome doesn't matter, so these rewards are listed after a defeat too.
    for (const auto& entry : drops.reward()) AddDrop(itemDataList, entry);
    for (const auto& entry : drops.drop_res()) AddDrop(itemDataList, entry);
    auto* activities = ServiceManager::Instance().GetService<ActivityService>();
    for (const auto& entry : drops.tour_items()) {
        const ActivityInfo* tournament = activities->GetActivityInfo(static_cast<int>(entry.tour_id()));
        // Items of a tournament that is unknown or no longer active are skipped.
        if (tournament && tournament->IsActive()) AddDrop(itemDataList, entry);
    }
    if (const ActivityInfo* road = activities->GetCurShipRoadActivityInfo();
        road && drops.ship_road_info().item_cnt() > 0) {
        // The server sends only a number of points, so an entry is built with the item id from the
        // activity's config, which AddDrop can then handle like the others.
        protocol::Items points;
        points.set_cfg_id(activities->GetShipRoadActivityInfoConfig(road->Id())->need_point_id());
        points.set_cnt(drops.ship_road_info().item_cnt());
        AddDrop(itemDataList, points);
    }
    return !itemDataList.empty() || !firstWinRewards.empty();
}

// Expects an empty itemDataList, since a defeat or a lack of watcher rewards returns without
// touching it. Of the first-win rewards, only ships are added.
bool BattleResultBase::TryCollectDoomTowerDropItems(bool isPlayerWin, CommonItemList& itemDataList) const {
    if (!isPlayerWin || BattleRewardsInfo->watcher_reward_items().empty()) return false;
    itemDataList = DropsOf(BattleRewardsInfo->watcher_reward_items());
    for (const auto& item : DropsOf(BattleRewardsInfo->first_win_reward()))
        if (item->ItemType() == protocol::ITEM_TYPE_Ship) itemDataList.push_back(item);
    return !itemDataList.empty();
}
