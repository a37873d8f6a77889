/*
 * Supplies the level selection with the levels and drops of one chapter in one difficulty.
 * SetChapter has to come first, because Refresh does nothing without a chapter. Each Refresh
 * builds the models anew from the config and the player's progress and hands them out through
 * events. The proxy doesn't store them, so new progress shows up only after another Refresh.
 */
#include "ui/campaign/level_select_proxy.h"

#include "config/campaign_dropshow_raw.h"
#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/crews_info_raw.h"
#include "services/bag/universal_bag_service.h"
#include "services/campaign/campaign_service.h"
#include "services/service_manager.h"
#include "ui/campaign/campaign_window.h"
#include "ui/formation/formation_proxy.h"
#include "ui/framework/ui_window_manager.h"

namespace {

CampaignLevelItemModel ModelOfLevel(const campaign_level_raw& level) {
    const CampaignData& progress = Service<CampaignService>().CampaignData();
    CampaignLevelItemModel model;
    model.CampaignLevelRaw = &level;
    // An id of 0 or less means no crew to show, and CrewItemData then stays empty. The special
    // drop below follows the same rule.
    if (crews_info_raw* crew = level.drop_crew > 0 ? crews_info_raw::GetData(level.drop_crew) : nullptr)
        model.CrewItemData = std::make_shared<CrewItemData>(crew, 0);
    if (level.special_drop > 0)
        model.SpecialDropItem = CommonItemData::CreateCommonItemData(level.special_drop, level.special_drop_count);
    for (const FormationSlotModel& slot : ShownEnemies(level.show_enemy, level.id, protocol::BattleModeCampaign))
        model.NPCs.push_back(slot.Ship);
    // A level without a record keeps the default LevelInfo.
    if (const CampaignLevel* played = progress.GetCampaignLevel(level.id)) model.LevelInfo = played->StatisticsInfo;
    model.IsUnlock = progress.IsCampaignLevelUnlock(level);
    return model;
}

}  // namespace

// Refreshes even if nothing has changed, and doesn't tell the map, unlike SetHard.
void CampaignLevelSelectWindowProxy::SetChapter(int hard, const campaign_info_raw& chapter) {
    mHard = hard;
    mCampaignInfoRaw = &chapter;
    Refresh();
}

void CampaignLevelSelectWindowProxy::SetHard(int hard) {
    // Stores the new difficulty and stops if it is the same, which spares the map and the list a
    // needless update.
    if (hard == std::exchange(mHard, hard)) return;
    // The map's SetHard uses a proxy that its Init creates, so a window that hasn't loaded yet
    // must be left alone.
    if (auto* map = UIWindowManager::Instance().GetWindow<UICampaignWindow>(); map && map->IsLoaded())
        map->SetHard(hard);
    Refresh();
}

void CampaignLevelSelectWindowProxy::Refresh() {
    if (!mCampaignInfoRaw) return;
    OnUpdateHard.Raise(mHard);
    UpdateLevels();
    UpdateRewardItems();
    OnUpdateTopBarTitle.Raise(mCampaignInfoRaw->LocName());
}

void CampaignLevelSelectWindowProxy::UpdateLevels() {
    std::vector<CampaignLevelItemModel> levels;
    // Locked levels are included too, and IsUnlock tells them apart.
    for (const campaign_level_raw* level : campaign_level_raw::GetLevels(mCampaignInfoRaw->id, mHard))
        levels.push_back(ModelOfLevel(*level));
    OnUpdateLevelItems.Raise(levels);
}

void CampaignLevelSelectWindowProxy::UpdateRewardItems() {
    // Looks for the row of this chapter and this difficulty. There may be none, so handlers must
    // expect null.
    OnUpdateRewardItems.Raise(campaign_dropshow_raw::GetFirstDataIf(
        [&](const auto& row) { return row.campaign_id == mCampaignInfoRaw->id && row.campaign_difficiulty == mHard; }));
}

bool CampaignLevelSelectWindowProxy::IsCostItemEnough(const CampaignLevelItemModel& level) {
    // Each level names its own energy item and cost, so the answer for one level doesn't hold for
    // another.
    return Service<UniversalBagService>().Data().IsItemCostEnough(level.CampaignLevelRaw->energy_type,
                                                                  level.CampaignLevelRaw->energy_cost);
}
