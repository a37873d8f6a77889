// The levels of one chapter in one difficulty.
#pragma once

#include "base/event.h"
#include "items/ship_item_data.h"
#include "services/campaign/campaign_data.h"
#include "ui/framework/game_proxy.h"

struct campaign_dropshow_raw;

struct CampaignLevelItemModel {
    const campaign_level_raw* CampaignLevelRaw = nullptr;
    protocol::CampaignStatisticsInfo LevelInfo;  // empty until the player has played the level
    bool IsUnlock = false;
    ShipItemList NPCs;
    std::shared_ptr<CommonItemData> CrewItemData, SpecialDropItem;  // possible drops, or null

    int StarNum() const { return static_cast<int>(LevelInfo.star()); }
    int BestTime() const { return static_cast<int>(LevelInfo.best_time_sec()); }
    int BestTurnCount() const { return static_cast<int>(LevelInfo.best_round()); }
};

class CampaignLevelSelectWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    void SetChapter(int hard, const campaign_info_raw& chapter);
    void SetHard(int hard);  // also changes the map's difficulty
    void Refresh();
    const campaign_info_raw* CampaignInfoRaw() const { return mCampaignInfoRaw; }  // null until a chapter is set
    int Hard() const { return mHard; }
    static bool IsCostItemEnough(const CampaignLevelItemModel& level);

    Event<int> OnUpdateHard;
    Event<const std::vector<CampaignLevelItemModel>&> OnUpdateLevelItems;
    Event<const campaign_dropshow_raw*> OnUpdateRewardItems;  // null if the table has no row for the chapter
    Event<const std::string&> OnUpdateTopBarTitle;

private:
    void UpdateLevels();
    void UpdateRewardItems();

    const campaign_info_raw* mCampaignInfoRaw = nullptr;
    int mHard = 1;
};
