/*
 * Lets the player look at scenes for their ships and use or buy one. The proxy supplies the
 * entries and carries out use and purchase, and its two events bring back either the full list or
 * one changed entry. A tap on the list loads that scene as a preview and makes it mCurrentScene,
 * which the buttons then act on. mLastSelectedIndex follows the highlighted row, so that a tap
 * during loading can be undone.
 */
#include "ui/hangar/looks/ship_scene_window.h"

#include "config/l_items_raw.h"
#include "config/scene_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "scenes/additive_scene_manager.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "services/hangar/ship_scene_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ship_full_screen.h"
#include "ui/hangar/ship_on_stage.h"
#include "ui/lobby/UI_SceneItem.h"
#include "ui/lobby/UI_ShipScene_Main.h"

std::string UIShipSceneMainWindow::GetLoadSceneName() const {
    // Follows the preview while a scene is selected. OnHide clears the selection, so the next
    // visit starts with the scene that the service reports.
    return mCurrentScene ? mCurrentScene->SceneInfoRaw->scene_name
                         : Service<ShipSceneService>().GetCurrentShipSceneName();
}

LobbyCommonTopBar UIShipSceneMainWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_SHIP_SCENE", Guard(this, &UIShipSceneMainWindow::Back));
}

void UIShipSceneMainWindow::Back() {
    if (mIsFullScreen) PlayFullScreen(false);
    else UINavigationWindow::Back();
}

void UIShipSceneMainWindow::Init() {
    UINavigationWindow::Init();
    mProxy = CreateProxy<ShipSceneMainWindowProxy>();
    mMain->m_list->onItemClick.Add(this, &UIShipSceneMainWindow::OnListItemClick);
    mMain->m_BtnFullScreen->onClick.Add(this, [this] { PlayFullScreen(!mIsFullScreen); });
    // The handlers read mCurrentScene at the time of the click, so they need not be added again
    // when the selection changes.
    mMain->m_Tips->m_Button_Use->onClick.Add(this, [this] { mProxy->UseScene(mCurrentScene); });
    mMain->m_Tips->m_Button_Buy->AddClickListener(
        Guard(this, [this](ui::EventContext&) { mProxy->BuyScene(mCurrentScene); }));
}

void UIShipSceneMainWindow::OnShow() {
    UINavigationWindow::OnShow();
    // Listening starts before the proxy is shown, so that updates it raises while starting reach
    // the window.
    Listen(mProxy->OnUpdateSceneItemMode, &UIShipSceneMainWindow::OnUpdateSceneItemMode);
    Listen(mProxy->OnUpdateSceneItemModeList, &UIShipSceneMainWindow::OnUpdateSceneItemModeList);
    mProxy->Show();
    if (auto* camera = LobbyShipCameraController::Instance()) camera->ResetCamera(0.5f);
    ShipOnStage::LetPlayerTurnHer(true);
}

void UIShipSceneMainWindow::OnHide() {
    UINavigationWindow::OnHide();
    mProxy->Hide();
    mCurrentScene = nullptr;
    ShipOnStage::LetPlayerTurnHer(false);
}

void UIShipSceneMainWindow::PlayFullScreen(bool fullScreen) {
    mIsFullScreen = fullScreen;
    PlayShipFullScreen(*mMain->m_FullScreen, fullScreen);
}

void UIShipSceneMainWindow::OnUpdateSceneItemModeList(const std::vector<Entry>& entries) {
    // Selects the scene in use, or the first one if none is. For Locked, Using, Locked the index
    // is 1.
    mLastSelectedIndex = 0;
    for (int i = 0; i < std::ssize(entries); ++i)
        if (entries[i]->ItemType == ShipSceneWindowModel::SceneItemType::Using) mLastSelectedIndex = i;
    // An empty list has no entry at index 0, so selecting is skipped and the panel keeps what it
    // showed.
    if (!entries.empty()) SetSelectedScene(entries[mLastSelectedIndex]);
    mMain->m_list->Fill<lobby::UI_SceneItem>(entries, Guard(this, &UIShipSceneMainWindow::SetSceneItem));
    if (!entries.empty()) mMain->m_list->SetSelectedIndex(mLastSelectedIndex);
}

void UIShipSceneMainWindow::OnUpdateSceneItemMode(int index, const Entry& entry) {
    // The panel with the buttons describes the selected scene, so it is redrawn just when that
    // entry changed, for example from locked to usable after a purchase.
    if (entry == mCurrentScene) SetSelectedScene(entry);
    // The index must be that of the entry's row. The cast to a reference throws if the child there
    // is of another type.
    SetSceneItem(dynamic_cast<lobby::UI_SceneItem&>(*mMain->m_list->GetChildAt(index)), entry);
}

void UIShipSceneMainWindow::SetSceneItem(lobby::UI_SceneItem& item, const Entry& entry) {
    // OnListItemClick reads the entry back from here with any_cast, which needs exactly the type
    // Entry.
    item.data = entry;
    item.m_icon->SetUrl(GlobalDefine::UI_SCENE_ICON_PATH + entry->SceneInfoRaw->icon);
    item.m_SceneName->SetText(Loc<l_items_raw>(entry->SceneInfoRaw->name));
    // The value of ItemType is used as a page number, so the enum and the pages of the control
    // must keep the same order.
    item.m_c1->SetSelectedIndex(static_cast<int>(entry->ItemType));
}

void UIShipSceneMainWindow::SetSelectedScene(const Entry& entry) {
    using Type = ShipSceneWindowModel::SceneItemType;
    using Page = lobby::UI_GetInfoItem::Page_c1;
    lobby::UI_GetInfoItem& tips = *mMain->m_Tips;
    mCurrentScene = entry;
    // The proxy is told about each selection, whether it comes from a tap or from an update.
    mProxy->SetCurrentItemMode(entry);
    tips.m_Get_Tips->SetText(Loc<l_items_raw>(entry->SceneInfoRaw->get_tips));
    if (entry->ItemType != Type::Locked)
        return tips.m_c1->SetSelectedPage(entry->ItemType == Type::Using ? Page::inUse : Page::use);
    // For a locked scene get_type is itself the page number and decides how the panel says the
    // scene can be obtained.
    tips.m_c1->SetSelectedIndex(entry->SceneInfoRaw->get_type);
    // A scene without a price has nothing to put on the buy button.
    if (!entry->ConsumeItem) return;
    tips.m_Button_Buy->SetUniversalItem(entry->ConsumeItem);
    tips.m_Button_Buy->CheckUniversalItemEnough();
}

void UIShipSceneMainWindow::OnListItemClick(ui::EventContext& context) {
    // The list has already moved its highlight by now, so it is put back on the previous row. No
    // second load starts while one is running.
    if (AdditiveSceneManager::Instance().IsLoadingScene()) return mMain->m_list->SetSelectedIndex(mLastSelectedIndex);
    auto& item = dynamic_cast<lobby::UI_SceneItem&>(*std::any_cast<ui::Object*>(context.data));
    const auto entry = std::any_cast<Entry>(item.data);
    mLastSelectedIndex = mMain->m_list->SelectedIndex();
    // There is no check for ownership, so a locked scene can be previewed as well. Using it
    // remains a separate step with the button.
    AdditiveSceneManager::Instance().LoadScene(entry->SceneInfoRaw->scene_name, true);
    SetSelectedScene(entry);
    SetSceneItem(item, entry);
}

WINDOW(UIShipSceneMainWindow)
