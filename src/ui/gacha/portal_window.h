// The portal, where the player gets ships. The functions that open it are in portal_entries.cpp.
#pragma once

#include "protocol/item/item_types.pb.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/framework/window_scene.h"
#include "ui/jump/jump_ui.h"
#include "ui/lobby/common_top_bar.h"
#include "ui/red_point/red_points.h"

class GachaPanelViewProxy;
class UIEventGachaPanelView;
class UIFragmentPanelView;
class UIFusionPanelView;
class UIGachaPanelView;

namespace lobby {
class UI_Portal_Main;
}

class UIPortalWindow : public NavigationWindowOf<lobby::UI_Portal_Main>,
                       public ICommonTopBar,
                       public IJumpUI,
                       public WindowWithScene {
public:
    enum class TabType : uint8_t { Gacha, Fusion, Fragment, EventGacha };

    // --- Callable from anywhere
    static void Show(protocol::ITEM_SUB_TYPE itemSubType);
    static void ShowColorful(int itemId);
    static void ShowFragment(int itemId);

    // --- Call when it is shown
    void ShowFirst();
    void ShowEventGachaFirst();
    void ShowEventGachaByConsumeItemId(int itemId);
    void ShowEventGachaByActivityId(int activityId);
    void ShowEventGachaByShardItem(protocol::ITEM_SUB_TYPE itemSubType);
    void ShowByColorfulItemId(int itemId);
    void ShowByShardItem(protocol::ITEM_SUB_TYPE itemSubType);
    void ShowByFragmentItemId(int itemId);
    void ShowFusion() { OpenTab(TabType::Fusion); }
    void ShowFragment() { OpenTab(TabType::Fragment); }
    void OnTab(int tabIndex);
    void OnUrlJump(const JumpUIDataMap& data) override;

    // --- Used by its pages
    void ChangeBackGroundImg(const std::string& bgUrl);
    void EventChangeBackGroundImg(std::string bgUrl, const std::string& lang);
    void OnShowColorful(bool isColorful);
    RedPointBaseController* FragmentPointController() const { return mFragmentPointController; }

    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;
    std::string GetLoadSceneName() const override;
    void OnSceneLoaded(AdditiveSceneLoadTask* scene) override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnClickDeviceBackButton() override;  // closes an open preview or list of ships, otherwise the window
    void OnDestroy() override { mRedPoints.Clear(); }
    void ComeBack();

    TabType CurrentTab() const;
    bool HasEventPools() const;
    void OpenTab(TabType tab);
    void OpenGachaTab();
    void OpenEventGachaTab();
    void OpenFusionTab();
    void OpenFragmentTab();
    void UpdateScene();

    // Blocks the back button while the fragments page loads its ship.
    void StartShipLock();
    void CheckShipLock();
    void StopShipLock();

    GachaPanelViewProxy* mProxy = nullptr;
    Ref<UIGachaPanelView> mGachaView;  // null until the tab is first opened
    Ref<UIEventGachaPanelView> mEventGachaView;
    Ref<UIFusionPanelView> mFusionView;
    Ref<UIFragmentPanelView> mFragmentView;
    RedPoints mRedPoints;
    Ref<RedPointBaseController> mFragmentPointController;
};
