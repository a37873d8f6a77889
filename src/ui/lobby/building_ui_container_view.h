// The labels of the port's buildings, which follow the camera.
#pragma once

#include <list>

#include "base/task.h"
#include "ui/framework/ui_view.h"

class SceneObject;
class UIWindow;
enum class BuildingType;
struct ActivityInfo;
struct BuildingData;

namespace lobby {
class UI_BuildingUI;
class UI_Button_ADTips;
class UI_Button_GachaTips;
class UI_Component_GachaTips;
class UI_Component_Resources;
}  // namespace lobby

namespace protocol {
class ItemChgNtfMsg;
}

class UIBuildingUIContainerView : public UIView {
public:
    // Ties a building to its label and the bubbles on it. The mine's and the billboard's bubbles
    // are null until they are first needed, so check them before use.
    struct BuildingUIItem {
        // Points into the list of BuildingsManager, whose elements must stay in place as long as
        // the labels exist.
        const BuildingData* Building = nullptr;
        lobby::UI_BuildingUI* BuildingUI = nullptr;
        lobby::UI_Component_GachaTips* GachaTips = nullptr;
        // Kept once created: when there is nothing to collect it is either null or invisible.
        lobby::UI_Component_Resources* MineTips = nullptr;
        lobby::UI_Button_ADTips* ADTips = nullptr;
        Ref<ActivityInfo> FragmentActivityInfo;  // activity whose reward the portal's fragment bubble shows
        // Set by RefreshBuildingUIUnlock; decides both what a tap does and whether news can be
        // shown.
        bool IsUnlock = false;
        // The first parameter of the unlock condition, shown in the label as a level except for
        // the mine.
        int UnlockLv = 0;
        std::string UnlockTips;

        BuildingType Type() const;
    };

    using UIView::UIView;

    BuildingUIItem* GetBuildingUIItem(BuildingType buildingType);  // null if the port lacks the building

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnTimerUpdate();

    // To be called once, since it appends to the list without emptying it.
    void CreateBuildingNameList();
    ui::Component* AddBubble(const BuildingUIItem& item, const std::string& url);
    void FollowBuildings();
    void KeepClearOfButtons(const BuildingUIItem& item) const;
    void KeepSummonsOnScreen(const BuildingUIItem& item) const;
    void RefreshBuildingListUIUnlock();
    void RefreshBuildingUIUnlock(BuildingUIItem& item);
    void RefreshBuildingRedDot(BuildingUIItem& item);

    void OnBuildingPressDown(BuildingUIItem& item);
    void OnPressedUp();
    void OnBuildingButtonClick(BuildingUIItem& item);
    // True if the building is locked, in which case the caller must stop.
    bool TryShowLockedTips(const BuildingUIItem& item);
    // Reopens the gate before it calls onShown.
    void Enter(const std::string& url, Callback<void(UIWindow*)> onShown = {});
    void OpenGate() { canClick = true; }

    void RefreshMineTips();
    Task<> SendMineCollectItem();
    void RefreshAdTips();

    // --- portal_tips.cpp
    void RefreshPortalActivity();
    void RefreshPortalTimeCountDown();
    void SpawnGachaEffect(uint32_t gachaId);
    void DespawnGachaEffect();
    void RefreshPortalTips();
    void RefreshFragment(int& tipsNum);
    lobby::UI_Button_GachaTips& GetGachaTips(int num);
    lobby::UI_Button_GachaTips& AddTip(int& tipsNum, int itemId);
    void AddItemTip(int& tipsNum, int itemId, int64_t count);
    void AddDrawsTip(int& tipsNum, int itemId, uint32_t gachaId);  // shows how many summons the player can pay for
    void AddOfferTips(int& tipsNum);
    void OnChangedItemRsp(const protocol::ItemChgNtfMsg& notice);
    void OnGachaTipsShardItemClick(int itemId);
    void OnFragmentItemClick(int itemId);

    // A list, because handlers and mLastPressedBuilding keep the addresses of its elements, which
    // must not move when more are added.
    std::list<BuildingUIItem> mBuildingUIItems;
    // Null until the first press, then the item pressed last, even after the release.
    BuildingUIItem* mLastPressedBuilding = nullptr;
    Ref<ActivityInfo> mPortalGachaActivity;
    Ref<SceneObject> mGachaEffect;
    uint32_t mGachaEffectGachaId = 0;
    bool canClick = true;  // false while a window is loading
};
