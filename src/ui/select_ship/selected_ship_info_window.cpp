/*
 * Shows the offered ships one at a time and sends the player's choice to the server. SetShipInfo
 * must come after OnShow, which resets the index. The select button only moves the tutorial on;
 * SendSelection, given to the tutorial in OnShow, starts the request. That request is repeated
 * until it succeeds, and then the lobby is loaded.
 */
#include "ui/select_ship/selected_ship_info_window.h"

#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "config/system_config.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship_levels.pb.h"
#include "scenes/player_select_ship_config.h"
#include "scenes/scene_load_manager.h"
#include "scenes/scene_view_define.h"
#include "services/hangar/ship_bag_service.h"
#include "services/nation_war/nation_war_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_SelectShip_ShipInfo.h"
#include "ui/tutorial/guide_finger.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

// Retries until the server accepts, because a new player needs a ship.
Task<> ChooseFirstShip(int configId) {
    using Answer = protocol::SelectRookieShipAckMsg;
    while (true) {
        const auto answer =
            co_await AskServer(Service<ShipBagService>().SendSelectRookieShipReqMsg(configId), OnRefusal::PassOn);
        // A missing answer is treated as an error, so it leads to the retry box as well.
        const protocol::RetCode code = answer ? answer->ret() : protocol::RcErr;
        // RcAlready also ends the loop. An earlier attempt may have been accepted without its
        // answer arriving, and further requests could then never return RcOk.
        if (code == protocol::RcOk || code == protocol::RcAlready) break;
        // The loop is suspended until the box calls retry, so each new request waits for the
        // player.
        co_await WaitFor([code](auto retry) {
            CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(
                code, "LOC_ERROR", "", CommonMessageBoxType::Confirm, retry, {}, "LOC_RETRY");
        });
    }
    SceneLoadManager::Instance().LoadScene(SceneViewDefine::Lobby);
}

}  // namespace

UISelectedShipInfoWindow::UISelectedShipInfoWindow() = default;

void UISelectedShipInfoWindow::Init() {
    UINavigationWindow::Init();
    lobby::UI_ShipInfoBase& panel = *mMain->m_ShipInfo;
    panel.BelongTo(*this);
    panel.m_Button_Left->onClick.Add(this, &UISelectedShipInfoWindow::OnLeftButtonClick);
    panel.m_Button_Right->onClick.Add(this, &UISelectedShipInfoWindow::OnRightButtonClick);
    mMain->m_Button_Select->onClick.Add(this, &UISelectedShipInfoWindow::OnSelectRookieShip);
    mMain->m_Guide_Finger->Target = mMain->m_Button_Select;
    mMain->m_TopBar->m_c5->SetSelectedPage(common::UI_Component_ResTitle::Page_c5::title);
    mMain->m_TopBar->m_ShipSlot->SetVisible(false);
    mMain->m_TopBar->m_Button_ResTitle_Back->onClick.Add(this, &UISelectedShipInfoWindow::OnClickBack);
}

void UISelectedShipInfoWindow::OnShow() {
    UINavigationWindow::OnShow();
    // No valid index equals -1, so the next SetCurrentShipIndex fills the window even for the ship
    // that was shown last time.
    mCurrentShipIndex = -1;
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::looking);
    mMain->m_Guide_Finger->m_MG->Play(ui::Transition::kForever, 0);
    TutorialManager::Instance().TryStartTutorial(protocol::TutorialPlayerSelectShipInfo,
                                                 Guard(this, &UISelectedShipInfoWindow::SendSelection));
}

void UISelectedShipInfoWindow::OnHide() {
    UINavigationWindow::OnHide();
    mShipInfoList.clear();
}

// --- The ship

void UISelectedShipInfoWindow::SetShipInfo(int index, const UIPlayerSelectShipWindow::ShipInfoList& ships) {
    mShipInfoList = ships;
    SetCurrentShipIndex(index);
}

void UISelectedShipInfoWindow::SetCurrentShipIndex(int index) {
    const int count = static_cast<int>(std::ssize(mShipInfoList));
    // With an empty list the count is 0, so every index is rejected.
    if (index == mCurrentShipIndex || index < 0 || index >= count) return;
    mCurrentShipIndex = index;
    const auto ship = std::make_shared<ShipItemData>(mShipInfoList[index]->ShipInfo, false);
    mMain->m_ShipInfo->SetShip(ship, false, false);
    mMain->m_ShipInfo->m_Lv->SetText(Loc("LOC_LV_WITH_NUM", ship->LevelRankAttribute().Level()));
    mMain->m_ShipInfo->ShowArrows(index, count);
    mMain->m_TopBar->m_title->SetText(Loc("LOC_SELECT_SHIP_TITLE"));
    mMain->m_ShipInformation->SetShipInfo(ship->ShipInfoRaw(), ship->LevelRankAttribute().Level(),
                                          ship->ShipInfoRaw()->rarity, 0, 0);
    // The key ends in the ship's place in the list, so index 1 shows LOC_SELECT_SHIP_DESC_1. If
    // InitShipSystemConfigIds is reordered, these texts must move with it.
    mMain->m_Desc->SetText(Loc(fmt::format("LOC_SELECT_SHIP_DESC_{}", index)));
}

// Stops at both ends instead of wrapping around: with three ships, a step of 1 from index 2 gives
// 3 and is ignored.
void UISelectedShipInfoWindow::ShowNeighbour(int step) {
    const int index = mCurrentShipIndex + step;
    if (index < 0 || index >= std::ssize(mShipInfoList)) return;
    SetCurrentShipIndex(index);
    // SetCurrentShipIndex changes only this window, so the scene has to be told separately.
    if (auto* scene = PlayerSelectShipConfig::Instance()) scene->OnSelectShip(index);
}

void UISelectedShipInfoWindow::OnClickBack() {
    auto* scene = PlayerSelectShipConfig::Instance();
    if (scene) scene->OnUnselectShip();
    Hide();
    // Going back waits for the camera's blend, or uses a delay of 0 if the scene's config is gone.
    Clock::Instance().game.After(scene ? scene->CameraBlendTime() : 0, Guard(this, &UINavigationWindow::Back));
}

// --- The choice. The request is only sent after the tutorial's last dialog.

void UISelectedShipInfoWindow::OnSelectRookieShip() {
    TutorialManager::Instance().TryContinuePlayStep();
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::chosen);
}

void UISelectedShipInfoWindow::SendSelection() {
    // The same index fits both lists, because the first window built its ships from these ids in
    // order. The task isn't awaited, so the next line doesn't wait for the server's answer.
    ChooseFirstShip(SystemConfig::InitShipSystemConfigIds.at(mCurrentShipIndex));
    OnSelectedCurrentShip(*mShipInfoList.at(mCurrentShipIndex)->ShipInfo);
}

void UISelectedShipInfoWindow::OnSelectedCurrentShip(const ship_info_raw& ship) {
    Service<NationWarService>().NationWarServiceData().OnSelectBeginnerShip(ship.nation);
}

WINDOW(UISelectedShipInfoWindow)
