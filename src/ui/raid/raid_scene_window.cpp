/*
 * Puts the raid entry over the harbour scene and keeps its cups, season mark and countdown
 * current. The values come from PvpService: they are drawn at once from what is already there, and
 * again when an answer or a change of cups arrives. The markers follow points of the loaded scene,
 * which is unloaded when the window hides.
 */
#include "ui/raid/raid_scene_window.h"

#include "config/loc.h"
#include "engine/ui/stage.h"
#include "framework/assets/asset_paths.h"
#include "framework/text/number_text.h"
#include "protocol/raid/raid.pb.h"
#include "scenes/additive_scene_manager.h"
#include "scenes/pvp_scene_controller.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Raid_Scene_Main.h"
#include "ui/lobby/lobby_window.h"
#include "ui/raid/raid_window.h"

LobbyCommonTopBar UIRaidSceneWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_MODE_RAID", Guard(this, &UIRaidSceneWindow::Back));
}

std::string UIRaidSceneWindow::GetLoadSceneName() const { return GlobalDefine::PVP_SCENE_NAME; }

void UIRaidSceneWindow::Init() {
    UIMapWindow::Init();
    mMain->m_Btn_Base->onClick.Add(this, [] { UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>(); });
    mMain->m_RainEnter->onClick.Add(this, [] { UIPvpWindow::Open(UIPvpWindow::PageTableType::Battle); });
}

void UIRaidSceneWindow::OnShow() {
    UIMapWindow::OnShow();
    // Subscribed before the load below, so that its answer finds the listener. The entry is
    // redrawn even after a refused answer, and only then is the retry offered.
    Listen(Service<PvpService>().OnLoadPvpInfoAckMsgRsp, [this](const protocol::LoadPvpInfoAckMsg& answer) {
        SetRaidInfo();
        OfferToLoadRaidInfoAgain(answer);
    });
    Listen(Service<PvpService>().OnPvpCupChgNtfMsgRsp, &UIRaidSceneWindow::SetRaidInfo);
    LoadRaidInfoOfEachSeason(*this);
    SetRaidInfo();
    Every(1000, [this] { mMain->m_RainEnter->m_title->SetText(SeasonLeftText()); });
}

void UIRaidSceneWindow::OnHide() {
    UIMapWindow::OnHide();
    AdditiveSceneManager::Instance().UnloadCurrentScene(true, true);
}

void UIRaidSceneWindow::SetRaidInfo() {
    lobby::UI_Raid_Scene_Item& entry = *mMain->m_RainEnter;
    entry.m_RankCup->SetText(Utils::ToThousand(OwnCups()));
    entry.m_AcitonName->SetText(Loc("LOC_MODE_RAID"));
    entry.m_c3->SetSelectedIndex(Service<PvpService>().SeasonEndScore > 0);
}

void UIRaidSceneWindow::PlaceMarkers() {
    const PvpSceneController* scene = PvpSceneController::Instance();
    // Without a scene controller there are no points to follow, so the markers keep their
    // positions.
    if (!scene) return;
    // Converts in two steps, from screen pixels to stage coordinates and from there to those of
    // the marker's parent, because a position is relative to the parent. Hidden markers are
    // skipped.
    const auto place = [](ui::Object& marker, const Vector2& pixel) {
        if (marker.Visible())
            marker.SetPosition(marker.Parent()->StageToLocal(ui::Stage::Instance().FromPixels(pixel)));
    };
    place(*mMain->m_RainEnter, scene->GetRaidPointScreenPos());
    place(*mMain->m_TagTeamEnter, scene->GetTagTeamPointScreenPos());
}

WINDOW(UIRaidSceneWindow)
