#include "config/campaign_level_raw.h"

#include "config/battle_npc_raw.h"
#include "config/l_levels_raw.h"
#include "config/localization_manager.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"

namespace {

campaign_level_raw::Ships ShipsOfNpcs(const std::vector<int32_t>& npcIds) {
    campaign_level_raw::Ships ships;
    for (const int32_t id : npcIds)
        if (battle_npc_raw* npc = battle_npc_raw::GetData(id))
            ships.push_back(std::make_shared<ShipItemData>(*npc, item_raw::GetShipItem(npc->ship)));
    return ships;
}

}  // namespace

std::vector<campaign_level_raw*> campaign_level_raw::GetLevels(int campaignId, int hard) {
    return GetDataListIf([&](const auto& row) { return row.campaign == campaignId && row.hard == hard; });
}

campaign_level_raw* campaign_level_raw::GetNextLevelRaw() const {
    const auto find = [this](int chapter, int number) {
        return GetFirstDataIf(
            [&](const auto& row) { return row.campaign == chapter && row.hard == hard && row.level == number; });
    };
    campaign_level_raw* next = find(campaign, level + 1);
    return next ? next : find(campaign + 1, 1);
}

std::string campaign_level_raw::LocName() const {
    return LocalizationManager::Instance().GetLocalizedString<l_levels_raw>(name);
}
std::string campaign_level_raw::LocDesc() const {
    return LocalizationManager::Instance().GetLocalizedString<l_levels_raw>(desc);
}

const std::shared_ptr<UniversalItemData>& campaign_level_raw::NeedRes() {
    if (!mNeedRes) mNeedRes = std::make_shared<UniversalItemData>(energy_type, energy_cost);
    return mNeedRes;
}

const campaign_level_raw::Ships& campaign_level_raw::ShowEnemyShips() {
    if (!mShowEnemyShips) mShowEnemyShips = ShipsOfNpcs(show_enemy);
    return *mShowEnemyShips;
}

const campaign_level_raw::Ships& campaign_level_raw::ShowEnemyFormationShips() {
    if (!mShowFormationEnemyShips) mShowFormationEnemyShips = ShipsOfNpcs(show_enemy_formation);
    return *mShowFormationEnemyShips;
}
