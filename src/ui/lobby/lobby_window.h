// The home screen over the port. lobby_features.cpp connects the features, lobby_status_buttons.cpp the buttons that
// depend on the player's state.
#pragma once

#include <list>
#include <map>

#include "protocol/activity/activity_types.pb.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/red_point/red_points.h"

// Declares the home screen as one class whose methods are spread over several source files. The
// window's own lifecycle drives the rest: Init calls the set-up methods once, and afterwards the
// three events tell the features when the lobby is shown, hidden or about to open its side panel.
// Menus and panel share one map of actions, and locks and red points are kept here so that each
// show can refresh them together.
class BulletinCarousel;
class UIBuildingUIContainerView;
class UILobbyWindowResList;
class UITournamentsButtonView;
struct ActivityInfo;

namespace lobby {
class UI_ButtonItem;
class UI_Component_MainUI;
class UI_LobbyMainUiBottomBTN;
}  // namespace lobby

namespace protocol {
class ItemChgNtfMsg;
class RechargeSuccessNtfMsg;
class TakeAssetsLoadingRewardAckMsg;
}  // namespace protocol

class UILobbyWindow : public NavigationWindowOf<lobby::UI_Component_MainUI> {
public:
    UILobbyWindow();
    // Defined in the source file, because BulletinCarousel is merely declared here and unique_ptr
    // needs the complete type to delete it.
    ~UILobbyWindow() override;

    void Back() override;  // asks whether to quit

    UILobbyWindowResList* LobbyWindowResList() const { return mUILobbyWindowResList; }
    void RefreshRedPoints() { mRedPoints.Refresh(); }
    // Refreshes immediately, exactly like RefreshRedPoints. Nothing is deferred or merged.
    void NeedRefreshRedPoints() { RefreshRedPoints(); }
    void UpdateBattleButtonRedPoint();
    void OnLobbyMainEnterShop();

    // After this call, a tap on the menu entry with this URL calls the action, instead of opening a window.
    void RegisterFunctionButtonAction(const std::string& url, Callback<void()> action);

private:
    void Init() override;
    void OnDestroy() override;
    void OnShow() override;
    void OnHide() override;
    void OnFadeInCompleted() override;
    void PlayFadeOutAnimation(Callback<void()> onComplete) override;
    void ShowWhatHasWaited();
    void ShowLatecomers();
    bool TryTriggerTutorial();  // returns whether a tutorial is playing
    void OnWindowShow(const std::string& url);

    template <class View>
    View& AddView(ui::Component* component) {  // the window shows, hides and destroys the view
        // Members keep the view's address as a plain pointer, so it must not be used once the
        // window has destroyed its children.
        View& view = UIViewManager::Instance().CreateView<View>(component);
        AddChild(view, true);
        return view;
    }
    // Searches both menus and expects the entry to exist, in contrast to PanelEntry, where a
    // missing entry is a normal result.
    lobby::UI_LobbyMainUiBottomBTN& MenuItem(const std::string& url) const;
    void OnFunctionButtonListItemClick(ui::EventContext& context);

    // --- The side panel
    lobby::UI_ButtonItem* PanelEntry(const std::string& name) const;  // null if there is no such entry
    void OnButtonPanelClick(ui::EventContext& context);
    // Gets clicks from the whole stage while the panel is open, and ignores those whose position
    // is inside the panel.
    void OnStageClick(ui::EventContext& context);
    // May be called with the panel already closed, as OnHide does on each hide.
    void CloseButtonPanelMain();
    // Prepares the entries and has to run before the panel becomes visible: it raises
    // mOnPanelOpens and takes the "helpshift" entry out of the list.
    void SetButtonPanelHint();
    void OnButtonListItemClick(ui::EventContext& context);

    // --- lobby_features.cpp
    void SetUpFeatures();
    void SetUpProfile();
    void SetUpBattle();
    void SetUpTasks();
    void SetUpFleet();
    void SetUpShips();
    void SetUpShop();
    void SetUpMail();
    void SetUpCheckIn();
    void SetUpLevelRewards();
    void SetUpPanelBadge();
    void SetUpChat();
    void SetUpEvents();
    void SetUpTournaments();
    void SetUpCommunity();
    void OnShopButtonClick();
    void OnTaskButtonClick();
    void ShowGoldCard();
    void ShowLoginRewards(protocol::ActivityType type);
    void OnLoginRewardClick();
    void OnNationMonthButtonClick();
    void ShowWhatIsOn();
    void RefreshSysEventsFunctionUnlock();
    void RefreshSysTournamentFunctionUnlock();

    // --- lobby_status_buttons.cpp
    void SetUpStatusButtons();
    // Runs in each OnShow, after the red points and locks are refreshed and before mOnShow is
    // raised.
    void ShowStatusButtons();
    void UpdateOnlineRewardButton();
    void SetLoginRewardButton();
    void OnLoginRewardTimerUpdate();
    void RefreshNationMonthButtonState();
    void TryStartNationMonthCountDown();
    // Called on each hide, so it has to accept that no countdown is running.
    void TryStopNationMonthCountDown();
    void UpdateNationMonthCountDown();
    void RefreshGoldCardBtnState();
    void RefreshGoldCardBtnState(const protocol::RechargeSuccessNtfMsg& purchase);
    void UpdateDoubleXp();
    void UpdateExpGold();
    void UpdateRaidCard();
    void UpdateLegendExtra();
    void OnItemChanged(const protocol::ItemChgNtfMsg& notice);
    void SetUpAssetsLoadingButton();
    void OnAssetsDownloadProgressUpdated(float progress);
    void OnDownloadCompleted();
    void OnTakeReward(const protocol::TakeAssetsLoadingRewardAckMsg& answer);
    void OnAssetsLoadingClick();
    void CheckMiniGameButtonRedPoint();
    void CheckShowMaintenanceMsgBox();
    void TellOfMaintenance();

    // mOnShow and mOnHide are raised as the last step of OnShow and OnHide, so their callbacks
    // find the window's state already updated.
    Event<> mOnShow, mOnHide, mOnPanelOpens;  // callbacks added in lobby_features.cpp
    // True from OnShow until OnHide.
    bool mIsLobbyEnterShop = false;
    bool mIsCountingNationMonth = false;
    // The key is an entry's name: a URL in the menus, and either a URL or a plain word such as
    // "contactus" in the side panel. Registering a key again replaces its action.
    std::map<std::string, Callback<void()>> mFunctionButtonActions;
    // Elements of a std::list do not move when others are added, so references to a gate stay
    // valid while more features are set up.
    std::list<UnlockButtonController> mUnlocks;
    RedPoints mRedPoints;
    std::unique_ptr<BulletinCarousel> mCarousel;
    // May be null, so test it before use.
    Ref<ActivityInfo> mLoginRewardActivityInfo;

    // Both are null until Init creates the views. The window manages their lifetime through
    // AddChild, so they are not deleted through these pointers.
    UILobbyWindowResList* mUILobbyWindowResList = nullptr;
    UIBuildingUIContainerView* mBuildingUIContainerView = nullptr;
    UIView *mEventsButton = nullptr, *mRechargeEventButton = nullptr, *mBattlePassButton = nullptr;
    UITournamentsButtonView* mTournamentsButtonView = nullptr;
};
