// Shows where the player can get a missing item, with links.
#pragma once

#include <memory>
#include <vector>

#include "ui/framework/ui_window.h"

class CommonItemData;
class ShipItemData;
struct ForgeMaterialModel;
struct crews_attr_type_raw;
struct crews_info_raw;
struct get_item_raw;
struct item_raw;

namespace lobby {
class UI_GetItem_Main;
class UI_GetItem_Main_Transition;
class UI_JumpItem;
}  // namespace lobby

namespace protocol {
class ShipRoadActivityInfoConfig;
}

enum class OPType { None, Gacha, Crew, Ship, Fragment, ShipRoad, Material, Charm };

// Values of the column "type" in the table get_item.
enum class GetItemWay {
    Shop = 1,
    CampaignChapter,
    SpecialAction,
    Portal,
    TaskProgress,
    PortalTab,
    Event,
    Tournament,
    Fragments,
    Campaign,
    SpecialActions,
    Ships,
    ShipDevelopment,
    NationWar,
    AdvancedTasks,
    Raid,
    DoomTower,
    Tasks
};

class UIGetItemWindow : public WindowOf<lobby::UI_GetItem_Main_Transition> {
public:
    static void ShowWaysTo(const std::vector<const item_raw*>& items, OPType type,
                           Callback<void(UIGetItemWindow*)> addInfo = {});

    // Call SetItemDatas or SetShipRoad before the other setters.
    void SetItemDatas(std::vector<const item_raw*> itemRaws, OPType type, bool isFusionPanel);
    // Lists the ways to earn points for one target of the ship road, or for all if targetId is 0.
    void SetShipRoad(const protocol::ShipRoadActivityInfoConfig* shipRoadConfig, uint32_t targetId);

    // `jumpCallBack` runs once, after the player has followed a link.
    void SetShipInfo(const std::shared_ptr<ShipItemData>& ship, Callback<void()> jumpCallBack);
    void SetCrewInfo(const item_raw& itemRaw, const crews_info_raw* crewsInfoRaw,
                     const crews_attr_type_raw* crewsAttrTypeRaw, Callback<void()> jumpCallBack);
    void SetMaterialInfo(const ForgeMaterialModel& materialModel);
    void SetCharmInfo(const std::shared_ptr<CommonItemData>& charm);

    void SetBeforeJumpListener(Callback<void()> listener) { mOnBeforeJumpListener.push_back(std::move(listener)); }

private:
    void Init() override;
    void AddWay(const get_item_raw* way);
    void AddWaysOf(const item_raw& item);
    bool IsWayOpen(const get_item_raw& way, const item_raw& item);
    void SetGetItems();
    void SetWayRow(lobby::UI_JumpItem& row, const get_item_raw& way);
    static bool MustBuyShard(const get_item_raw& way);
    void SetFusionPortalRow(lobby::UI_JumpItem& row, const get_item_raw& way);
    void UpdateEventAndTournamentTime();
    std::vector<int> WantedRewards() const;
    void ShowTimeLeft(lobby::UI_JumpItem*& row, int64_t seconds);

    void OnGetItemClick(const get_item_raw& way);
    static std::string WhyLocked(const get_item_raw& way);  // empty if not locked
    bool Jump(const get_item_raw& way);                     // returns whether this window must close

    lobby::UI_GetItem_Main* mPanel = nullptr;
    std::vector<const get_item_raw*> mGetItemRawList;
    std::vector<const item_raw*> mTargetItems;
    bool mIsShipFusion = false;
    // Ids of the items that the player is looking for; 0 for none.
    int mFragmentItemId = 0, mShipItemId = 0;
    lobby::UI_JumpItem *mActivityEventJumItem = nullptr, *mTournamentJumpItem = nullptr;
    std::vector<Callback<void()>> mOnBeforeJumpListener, mOnJumpListener;
};
