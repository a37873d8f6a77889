/*
 * Runs the portal window, which switches between four pages over a common background and 3D scene.
 * Every change of tab goes through OpenTab, which puts the old page to rest, selects the new
 * index, adjusts the scene and then opens the page. Pages are created on first opening and kept,
 * so their pointers must be checked until then. The two gacha pages share one proxy, whose pool
 * type is set before either of them is selected. The selected index of the tab control is the sole
 * record of the current tab, and the scene is derived from it.
 */
#include "ui/gacha/portal_window.h"

#include <algorithm>

#include "scenes/gacha/gacha_scene_manager.h"
#include "services/adverts/ad_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/gacha/ship_fusion_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/event_gacha_panel_view.h"
#include "ui/gacha/fragments/fragment_panel_view.h"
#include "ui/gacha/fusion/fusion_panel_view.h"
#include "ui/gacha/gacha_panel_view.h"
#include "ui/hangar/ship_red_points.h"
#include "ui/lobby/UI_Fragment_Panel.h"
#include "ui/lobby/UI_Fusion_Panel.h"
#include "ui/lobby/UI_Gacha_Panel.h"
#include "ui/lobby/UI_Portal_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

constexpr int kColorfulItem = 25;

UILobbyTopBarWindow* PortalTopBar() { return UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>(); }

template <class View>
View* MakePortalPage(UIView& portal, ui::Loader& room) {
    // The URL must be set first, because the view is built on the loader's content.
    room.SetUrl(View::Layout::kUrl);
    View* page = UIViewManager::Instance().CreateViewFromLoader<View>(room, room.Content(), true, true);
    page->SetParent(portal, true);
    return page;
}

}  // namespace

void UIPortalWindow::Init() {
    UINavigationWindow::Init();
    mProxy = CreateProxy<GachaPanelViewProxy>();
    mProxy->OnGachaFailed.Add(this, &UIPortalWindow::ComeBack);
    mMain->m_Button_Gacha->onClick.Add(this, [this] { OpenTab(TabType::Gacha); });
    mMain->m_Button_Fusion->onClick.Add(this, [this] { OpenTab(TabType::Fusion); });
    mMain->m_Button_Fragment->onClick.Add(this, [this] { OpenTab(TabType::Fragment); });
    mMain->m_Button_Event->onClick.Add(this, [this] { OpenTab(TabType::EventGacha); });
    mMain->m_Background->onLoadStart.Add(this, [this] { mMain->m_Loading->SetVisible(true); });
    mMain->m_Background->onLoadEnd.Add(this, [this] { mMain->m_Loading->SetVisible(false); });
    mFragmentPointController = &mRedPoints.Add<::FragmentPointController>(mMain->m_Button_Fragment->m_RedPoint);
}

void UIPortalWindow::OnShow() {
    UINavigationWindow::OnShow();
    mProxy->UpdateGachaList();
    mMain->m_Button_Gacha->m_RedPoint->SetVisible(Service<AdService>().IsShowGachaAdHint());
    mMain->m_Button_Fragment->SetVisible(!Service<ShipBagService>().IsAllFragmentShipBuilt());
    ShipFusionService& fusion = Service<ShipFusionService>();
    mMain->m_Button_Fusion->SetVisible(fusion.IsAvailableFusion());
    const bool knowsSummons = TutorialManager::Instance().IsTutorialCompleted(protocol::TutorialGacha);
    const auto showEventTab = [this] { mMain->m_Button_Event->SetVisible(HasEventPools()); };
    if (knowsSummons) {
        showEventTab();
        // The list of pools can change while the window is open, so the button is updated again
        // with each change.
        Listen(mProxy->OnUpdateActivityList, showEventTab);
    }
    const bool wasAtEvents = mProxy->Model.CurrentSelectGachaPoolType == GachaPanelViewModel::kEventPools;
    // A fusion waiting to be shown wins. Otherwise the event tab returns only if the tutorial is
    // done, event pools were selected last and some still exist; in all other cases the Gacha tab
    // opens.
    if (fusion.IsToShowFusion()) OpenTab(TabType::Fusion);
    else OpenTab(knowsSummons && wasAtEvents && HasEventPools() ? TabType::EventGacha : TabType::Gacha);
    PopTipsManager::Instance().Resume(true);
    mRedPoints.Refresh();
}

void UIPortalWindow::OnHide() {
    UINavigationWindow::OnHide();
    // The top bar is a separate window, so a lock left on here would keep blocking its back button
    // after the portal is hidden.
    StopShipLock();
}

void UIPortalWindow::ComeBack() {
    // Runs when a summon fails. The portal may be hidden at that point; if it is still visible, no
    // navigation is needed.
    if (!Visible()) UIWindowManager::Instance().NavBackToShowWindow<UIPortalWindow>();
}

void UIPortalWindow::OnClickDeviceBackButton() {
    // The checks stop at the first one that closes something, so one press closes one thing.
    // mFusionView needs no null check, since opening the Fusion tab creates it.
    const bool isClosed = (mGachaView && mGachaView->ClosePreview()) ||
                          (mEventGachaView && mEventGachaView->ClosePreview()) ||
                          (CurrentTab() == TabType::Fusion && mFusionView->CloseList());
    if (!isClosed) UINavigationWindow::OnClickDeviceBackButton();
}

LobbyCommonTopBar UIPortalWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_GACHA_TITLE", Guard(this, &UIPortalWindow::Back));
}

std::string UIPortalWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

// --- Tabs

UIPortalWindow::TabType UIPortalWindow::CurrentTab() const {
    // The enum values double as page indices of m_Tab: Gacha is 0, Fusion 1, Fragment 2 and
    // EventGacha 3. Reordering the enum requires reordering the control's pages.
    return static_cast<TabType>(mMain->m_Tab->SelectedIndex());
}

bool UIPortalWindow::HasEventPools() const {
    return std::ranges::count(mProxy->Model.GachaItemModels, GachaPanelViewModel::kEventPools,
                              &GachaItemModel::PoolType) > 0;
}

void UIPortalWindow::OnTab(int tabIndex) {
    // Accepts 0 to 3; for -1 or 4 it logs an error and keeps the current tab. The upper bound
    // holds only while EventGacha is the last value.
    if (tabIndex < 0 || tabIndex > static_cast<int>(TabType::EventGacha)) return LogError("Unknown tab type");
    OpenTab(static_cast<TabType>(tabIndex));
}

void UIPortalWindow::OpenTab(TabType tab) {
    // Both gacha pages are told to hide, whichever tab was open, and a lock left by the Fragment
    // tab is released. The index must be set before UpdateScene, which reads it back through
    // CurrentTab.
    if (mGachaView) mGachaView->OnHideInWindow();
    if (mEventGachaView) mEventGachaView->OnHideInWindow();
    StopShipLock();
    mMain->m_Tab->SetSelectedIndex(static_cast<int>(tab));
    UpdateScene();
    switch (tab) {
        case TabType::Gacha: return OpenGachaTab();
        case TabType::Fusion: return OpenFusionTab();
        case TabType::Fragment: return OpenFragmentTab();
        case TabType::EventGacha: return OpenEventGachaTab();
    }
}

void UIPortalWindow::OpenGachaTab() {
    mProxy->SetGachaTabType(GachaPanelViewModel::kOrdinaryPools);
    if (!mGachaView) {
        mGachaView = MakePortalPage<UIGachaPanelView>(*this, *mMain->m_GachaLoader);
        mGachaView->SetProxy(mProxy);
        mGachaView->onShowColorful = Guard(this, &UIPortalWindow::OnShowColorful);
        mGachaView->OnChangeBackGroundImg = Guard(this, &UIPortalWindow::ChangeBackGroundImg);
    }
    // Repeated at every opening, unlike the setup above, because the event page works through the
    // same proxy.
    mGachaView->SetProxyCallback();
    mGachaView->TabSelect();
}

void UIPortalWindow::OpenEventGachaTab() {
    mProxy->SetGachaTabType(GachaPanelViewModel::kEventPools);
    if (!mEventGachaView) {
        mEventGachaView = MakePortalPage<UIEventGachaPanelView>(*this, *mMain->m_EventGachaLoader);
        mEventGachaView->SetProxy(mProxy);
        mEventGachaView->onShowColorful = Guard(this, &UIPortalWindow::OnShowColorful);
        mEventGachaView->OnChangeBackGroundImg = Guard(this, &UIPortalWindow::EventChangeBackGroundImg);
        // When the event page runs out of pools, its button disappears and the player is moved to
        // the Gacha tab, so the window never rests on a tab without content.
        mEventGachaView->onNoPoolLeft = Guard(this, [this] {
            mMain->m_Button_Event->SetVisible(false);
            OpenTab(TabType::Gacha);
        });
    }
    mEventGachaView->SetProxyCallback();
    mEventGachaView->TabSelect();
}

void UIPortalWindow::OpenFusionTab() {
    // Removes what a gacha page may have left behind: the front and title images, and the extra
    // resource in the top bar. The Fragment tab does the same.
    ChangeBackGroundImg("");
    OnShowColorful(false);
    if (!mFusionView) mFusionView = MakePortalPage<UIFusionPanelView>(*this, *mMain->m_FusionLoader);
    mFusionView->TabSelect(Service<ShipFusionService>().GetToShowFusionInfoRaw());
}

void UIPortalWindow::OpenFragmentTab() {
    ChangeBackGroundImg("");
    OnShowColorful(false);
    StartShipLock();
    if (!mFragmentView) mFragmentView = MakePortalPage<UIFragmentPanelView>(*this, *mMain->m_FragmentLoader);
    mFragmentView->TabSelected();
}

// Blocks both ways back, the device button and the top bar. The first check comes after 600 and
// later ones every 10, so a ship that finishes loading at 615 is noticed at 620.
void UIPortalWindow::StartShipLock() {
    DeviceBackButtonEnabled = false;
    if (UILobbyTopBarWindow* bar = PortalTopBar()) bar->LockBackButton();
    After(600, &UIPortalWindow::CheckShipLock);
}

void UIPortalWindow::CheckShipLock() {
    // Polls for as long as the ship is loading; changing the tab or hiding the window ends it
    // through StopShipLock.
    if (mFragmentView && !mFragmentView->IsShipLoaded()) After(10, &UIPortalWindow::CheckShipLock);
    else StopShipLock();
}

// Also called when no lock is held. Stopping the timer matters, because a pending check would
// otherwise go on rescheduling itself after the tab is left.
void UIPortalWindow::StopShipLock() {
    DeviceBackButtonEnabled = true;
    if (UILobbyTopBarWindow* bar = PortalTopBar()) bar->UnlockBackButton();
    StopTimer(&UIPortalWindow::CheckShipLock);
}

// --- The scene, and the windows above it

std::string UIPortalWindow::GetLoadSceneName() const { return GachaSceneManager::GachaSceneName; }

void UIPortalWindow::OnSceneLoaded(AdditiveSceneLoadTask*) {
    // A tab can be opened before the scene exists, and UpdateScene then returns early. So the
    // pages already created are notified here and the scene is brought in line with the current
    // tab.
    if (mGachaView) mGachaView->OnGachaSceneLoaded();
    if (mEventGachaView) mEventGachaView->OnGachaSceneLoaded();
    if (mFusionView && CurrentTab() == TabType::Fusion) mFusionView->ResetSceneCamera();
    UpdateScene();
}

void UIPortalWindow::UpdateScene() {
    auto* scene = GachaSceneManager::Instance();
    if (!scene) return;
    const TabType tab = CurrentTab();
    const bool hasBag = tab == TabType::Gacha || tab == TabType::EventGacha;
    // Each switch is set on every call, on or off, so nothing from the previous tab stays active.
    // Both gacha tabs share the bag and its background.
    scene->PlayAnim(hasBag ? GachaSummonAnimType::BagIdle : GachaSummonAnimType::None);
    scene->ToggleFusionBackground(tab == TabType::Fusion);
    scene->ToggleGachaBackground(hasBag);
    scene->SetFragmentActive(tab == TabType::Fragment);
}

void UIPortalWindow::ChangeBackGroundImg(const std::string& bgUrl) {
    // Hidden before the URL is set, since a load that starts with the new URL shows it again
    // through onLoadStart.
    mMain->m_Loading->SetVisible(false);
    mMain->m_Background->SetUrl(bgUrl);
    mMain->m_Front->SetVisible(false);
    mMain->m_Title->SetVisible(false);
}

void UIPortalWindow::EventChangeBackGroundImg(std::string bgUrl, const std::string& lang) {
    static const std::string kSuffix = "_v1_png";
    const bool isRemote = bgUrl.starts_with("http");
    // The suffix has to follow the layer letter, so it is cut out here and added back below. With
    // lang "en", a remote X_v1_png gives X_a_v1_png, X_b_v1_png?img_lang=en and
    // X_c_v1_png?img_lang=en; a local X gives X_a, X_b_en and X_c_en.
    for (size_t at; isRemote && (at = bgUrl.find(kSuffix)) != bgUrl.npos;) bgUrl.erase(at, kSuffix.size());
    const std::string ofLanguage = (isRemote ? kSuffix + "?img_lang=" : "_") + lang;
    mMain->m_Background->SetUrl(bgUrl + "_a" + (isRemote ? kSuffix : ""));
    mMain->m_Front->SetUrl(bgUrl + "_b" + ofLanguage);
    mMain->m_Title->SetUrl(bgUrl + "_c" + ofLanguage);
    mMain->m_Front->SetVisible(true);
    mMain->m_Title->SetVisible(true);
}

void UIPortalWindow::OnShowColorful(bool isColorful) {
    UILobbyTopBarWindow* bar = PortalTopBar();
    if (!bar) return;
    // The added item is not removed by itself; the bar's whole resource list is refreshed instead.
    if (!isColorful) return bar->RefreshResourceItemList();
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    bar->AddResourceItem(kColorfulItem, bag.GetItemAmount(kColorfulItem), -1, false, false);
}

// Links refer to this window by the key "portal", so renaming it would break them.
GATHERED(JumpLinks& links) { links.windows["portal"] = UIPortalWindow::Layout::kUrl; }

WINDOW(UIPortalWindow)
