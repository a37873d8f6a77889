/*
 * Runs the home screen with its menus, side panel, tutorials and pop-ups. Init connects the
 * handlers once; OnShow and OnHide then update the state on each visit and raise mOnShow and
 * mOnHide for the features. When the fade-in is complete, a tutorial gets the first chance, and
 * pop-ups follow if none is playing. A tap on a menu or panel entry uses the entry's name as a
 * key: a registered action comes first, and by default the name is opened as a URL through
 * LobbyWays.
 */
#include "ui/lobby/lobby_window.h"

#include "base/clock.h"
#include "engine/application.h"
#include "engine/ui/touches.h"
#include "framework/time_manager.h"
#include "scenes/ships/lobby_scene_ship_manager.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/account/support_service.h"
#include "services/lobby/condition_service.h"
#include "services/service_manager.h"
#include "ui/bulletin/bulletin_carousel.h"
#include "ui/common/common_message_box.h"
#include "ui/common/email_util.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ButtonItem.h"
#include "ui/lobby/UI_Component_MainUI.h"
#include "ui/lobby/UI_LobbyMainUiBottomBTN.h"
#include "ui/lobby/building_ui_container_view.h"
#include "ui/lobby/lobby_ways.h"
#include "ui/lobby/lobby_window_res_list.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/pop_window/notification_pop_window_manager.h"
#include "ui/tutorial/tutorial_manager.h"

UILobbyWindow::UILobbyWindow() { mPlayFadeOutTransication = true; }

UILobbyWindow::~UILobbyWindow() = default;

void UILobbyWindow::Init() {
    UINavigationWindow::Init();
    ui::Touches::Instance().SetSeveral(false);
    mUILobbyWindowResList = &AddView<UILobbyWindowResList>(mMain->m_List_Res->m_List_Res);
    mBuildingUIContainerView = &AddView<UIBuildingUIContainerView>(mMain->m_BuildingUIContainer);
    for (ui::List* menu : {mMain->m_Component_Menu->m_ButtonListLeft, mMain->m_Component_Menu->m_ButtonList_Right})
        menu->onItemClick.Add(this, &UILobbyWindow::OnFunctionButtonListItemClick);
    mMain->m_Button_ButtonPanel->onClick.Add(this, &UILobbyWindow::OnButtonPanelClick);
    mMain->m_ButtonPanel_Main->m_list->onItemClick.Add(this, &UILobbyWindow::OnButtonListItemClick);
    UIWindowManager::Instance().onWindowShown.Add(this, &UILobbyWindow::OnWindowShow);
    SetUpFeatures();
    SetUpStatusButtons();
}

void UILobbyWindow::OnDestroy() {
    UINavigationWindow::OnDestroy();
    UIWindowManager::Instance().onWindowShown.Remove(this);
}

void UILobbyWindow::OnShow() {
    UINavigationWindow::OnShow();
    mIsLobbyEnterShop = true;
    ConditionService::RecordEnterLobbyTimes();
    UIWindowManager::Instance().RemoveNavViewTo<UILobbyWindow>();
    AdditiveSceneManager::Instance().UnloadCurrentScene(true, true);
    mUILobbyWindowResList->LoadResourceItems(Url(), false);
    RefreshRedPoints();
    // The locks are evaluated on each show, because their conditions may have been met while
    // another page was open.
    for (UnlockButtonController& gate : mUnlocks) gate.RefreshUnlockState();
    // The end of one tutorial may make the next one possible, so it is tried at once.
    Listen(TutorialManager::Instance().OnCompleted, [this] { TryTriggerTutorial(); });
    Listen(NotificationPopWindowManager::Instance().onAdded, [this] { After(100, &UILobbyWindow::ShowLatecomers); });
    if (auto* ships = LobbySceneShipManager::Current()) ships->OnShow();
    if (auto* ships = LobbyShipManager::Current()) ships->Collect();
    ShowStatusButtons();
    mOnShow.Raise();
}

void UILobbyWindow::OnHide() {
    UINavigationWindow::OnHide();
    if (auto* ships = LobbySceneShipManager::Current()) ships->OnHide();
    TryStopNationMonthCountDown();
    mIsLobbyEnterShop = false;
    // Besides closing the panel, this removes the stage click handler, which would otherwise go on
    // receiving clicks while the lobby is hidden.
    CloseButtonPanelMain();
    mOnHide.Raise();
}

void UILobbyWindow::OnFadeInCompleted() {
    UINavigationWindow::OnFadeInCompleted();
    mBuildingUIContainerView->TransitionShow();
    // Touches stay blocked for 0.1 seconds, so that no tap can open a window between the end of
    // the fade-in and the start of a tutorial or pop-up.
    TutorialManager::SetTouchable(false);
    // Must run even if the lobby is destroyed, because it unlocks touches.
    Clock::Instance().real.After(0.1, Unguarded([lobby = Ref<UILobbyWindow>(this)] {
                                     TutorialManager::SetTouchable(true);
                                     // Within the delay the lobby may have been destroyed or
                                     // hidden. In that case nothing is shown.
                                     if (lobby && lobby->Visible()) lobby->ShowWhatHasWaited();
                                 }));
}

void UILobbyWindow::PlayFadeOutAnimation(Callback<void()> onComplete) {
    mBuildingUIContainerView->TransitionHide();
    UINavigationWindow::PlayFadeOutAnimation(std::move(onComplete));
}

// Shows pop-ups that arrive shortly after the login. Later ones wait until the port is shown again.
void UILobbyWindow::ShowLatecomers() {
    // welcomeEnds is 0 until ShowWhatHasWaited has run once, so nothing is shown from here before
    // that. If that first run is at second 50, the period ends at 60: a pop-up added at 55 appears
    // soon after, one added at 65 waits for the next visit.
    const bool isWelcomed = Clock::Instance().real.Now() < NotificationPopWindowManager::Instance().welcomeEnds;
    if (isWelcomed && UIWindowManager::Instance().GetCurrentTopWindow() == this) ShowWhatHasWaited();
}

// Shows at most one kind of interruption. While a tutorial plays, the screen fade is left alone
// and no pop-up is tried, but cached tips are still shown.
void UILobbyWindow::ShowWhatHasWaited() {
    constexpr double kWelcome = 10;  // in seconds
    auto& popUps = NotificationPopWindowManager::Instance();
    // The period is set once, and later visits to the lobby do not extend it.
    if (popUps.welcomeEnds == 0) popUps.welcomeEnds = Clock::Instance().real.Now() + kWelcome;
    const bool isGuided = TryTriggerTutorial();
    if (!isGuided) UICommonScreenFadeWindow::FadeOut();
    if (!isGuided && popUps.CanPopWindow) popUps.TryShow(NotiPopWindowTriggerType::ShowLobbyWindow);
    // A false value holds the pop-ups back for a single call. From the next call on they are
    // allowed again.
    popUps.CanPopWindow = true;
    PopTipsManager::Instance().ShowCacheTips();
}

void UILobbyWindow::Back() {
    // With the side panel open, going back closes just the panel. It takes a second press to get
    // the question about quitting.
    if (mMain->m_c2->SelectedPage() == Layout::Page_c2::open) return CloseButtonPanelMain();
    UINavigationWindow::Back();
    CommonMessageBoxData()
        .SetLocId("LOC_QUIT_GAME", "LOC_QUIT_GAME_TIPS", CommonMessageBoxType::ConfirmOkAndCancel, QuitApplication)
        .Show();
}

// --- Tutorials

bool UILobbyWindow::TryTriggerTutorial() {
    TutorialManager& tutorials = TutorialManager::Instance();
    // The evaluation stops at the first success: a tutorial already running, then one for opening
    // a page, then one of the lobby itself. A running tutorial counts as success, which is what
    // keeps the pop-ups away.
    return tutorials.IsPlayingTutorial() || tutorials.TryTriggerOpenPageTutorial() ||
           tutorials.TryStartTutorialFromPage(Url(), Guard(this, [this] {
                                                  if (Visible()) TryTriggerTutorial();
                                              }));
}

// Starts the page's tutorial. If another one is running, tries again a moment later, because opening the page may end
// it.
void UILobbyWindow::OnWindowShow(const std::string& url) {
    // The lobby's own tutorials are started by TryTriggerTutorial, in step with its pop-ups.
    if (url == Url()) return;
    // The URL is captured by value, because the delayed call runs after the parameter is gone.
    const Callback<void()> tryStart = Guard(this, [url] { TutorialManager::Instance().TryStartTutorialFromPage(url); });
    if (TutorialManager::Instance().IsPlayingTutorial()) Clock::Instance().real.After(0.2, tryStart);
    else tryStart();
}

// --- The menus

lobby::UI_LobbyMainUiBottomBTN& UILobbyWindow::MenuItem(const std::string& url) const {
    // Menu entries are named after their URLs, so one lookup by name in each of the two lists is
    // enough.
    ui::Object* item = mMain->m_Component_Menu->m_ButtonListLeft->GetChild(url);
    if (!item) item = mMain->m_Component_Menu->m_ButtonList_Right->GetChild(url);
    return Need(dynamic_cast<lobby::UI_LobbyMainUiBottomBTN*>(item), "item of the lobby's menu");
}

void UILobbyWindow::RegisterFunctionButtonAction(const std::string& url, Callback<void()> action) {
    mFunctionButtonActions[url] = std::move(action);
}

void UILobbyWindow::OnFunctionButtonListItemClick(ui::EventContext& context) {
    const ui::Object* item = std::any_cast<ui::Object*>(context.data);
    const std::string& url = item->Name();
    // Finds a gate that belongs to the tapped item and is still locked. Items without a gate count
    // as unlocked.
    const auto isLocked = [item](const UnlockButtonController& gate) {
        return gate.Button() == item && !gate.IsUnlock();
    };
    if (url.empty() || std::ranges::any_of(mUnlocks, isLocked)) return;
    if (const auto custom = mFunctionButtonActions.find(url); custom != mFunctionButtonActions.end()) custom->second();
    else LobbyWays::Open(url);
}

// --- The side panel

lobby::UI_ButtonItem* UILobbyWindow::PanelEntry(const std::string& name) const {
    return dynamic_cast<lobby::UI_ButtonItem*>(mMain->m_ButtonPanel_Main->m_list->GetChild(name));
}

void UILobbyWindow::OnButtonPanelClick(ui::EventContext& context) {
    // The click is not stopped here, so it goes on to OnStageClick, which closes the open panel if
    // the click is outside it. That makes the button work as a toggle.
    if (mMain->m_c2->SelectedPage() == Layout::Page_c2::open) return;
    SetButtonPanelHint();
    mMain->m_c2->SetSelectedPage(Layout::Page_c2::open);
    // The handler is registered just for the time the panel is open; CloseButtonPanelMain removes
    // it.
    ui::Touches::Instance().onClick.Add(this, &UILobbyWindow::OnStageClick);
    context.StopPropagation();  // otherwise, OnStageClick would get this click too, and close the panel
}

void UILobbyWindow::OnStageClick(ui::EventContext& context) {
    if (!mMain->m_ButtonPanel_Main->Contains(context.position)) CloseButtonPanelMain();
}

void UILobbyWindow::CloseButtonPanelMain() {
    mMain->m_c2->SetSelectedPage(Layout::Page_c2::closed);
    ui::Touches::Instance().onClick.Remove(this);
}

void UILobbyWindow::SetButtonPanelHint() {
    // Raised before the panel's page changes, so that features can update their entries before the
    // player sees them.
    mOnPanelOpens.Raise();
    if (ui::Object* helpDesk = PanelEntry("helpshift")) mMain->m_ButtonPanel_Main->m_list->RemoveChildToPool(helpDesk);
}

void UILobbyWindow::OnButtonListItemClick(ui::EventContext& context) {
    const auto* entry = dynamic_cast<lobby::UI_ButtonItem*>(std::any_cast<ui::Object*>(context.data));
    // An item of another type or without a name has no action, and the panel stays open.
    if (!entry || entry->Name().empty()) return;
    CloseButtonPanelMain();
    const std::string& name = entry->Name();
    // Registered actions take precedence over the fixed names below.
    if (const auto custom = mFunctionButtonActions.find(name); custom != mFunctionButtonActions.end()) custom->second();
    else if (name == "contactus" || (name == "helpshift" && !Service<HelpshiftService>().ShowFAQs()))
        EmailUtil::SendContactEmail();
    else LobbyWays::Open(name);
}

WINDOW(UILobbyWindow)
