// The end of a battle: its report, the result window, and the screens that follow.
#include "protocol/battle/campaign_battle.pb.h"
#include "scenes/lobby_scene_view.h"
#include "services/audio/audio_manager.h"
#include "services/battle/battle_info_manager.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "services/siege/fleet_siege_service.h"
#include "services/tasks/client_tasks.h"
#include "ui/bag/temp_bag_warning.h"
#include "ui/battle/UI_Battle_Cutscene_UI.h"
#include "ui/battle/battle_ways.h"
#include "ui/battle/battle_window.h"
#include "ui/battle/result/pve_battle_result_window.h"
#include "ui/battle/result/raid_result_window.h"
#include "ui/common/common_message_box.h"
#include "ui/common/player_agrees.h"
#include "ui/common/toast.h"
#include "ui/common/ui_loading.h"
#include "ui/fleet_boss/fleet_boss_result_window.h"
#include "ui/fleet_boss/fleet_boss_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ships_main_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/raid/raid_window.h"
#include "ui/siege/battle_result_window.h"
#include "ui/siege/fleet_siege_window.h"

namespace {

// The battle is looked up at each call and not stored, so the static ways out work without a
// battle window.
BattleInfoBase& LatestBattle() { return Need(BattleInfoManager::Instance().LatestBattleInfo.get(), "battle"); }

// Closes the battle's windows, returns to the port, and calls `then`.
void LeaveBattle(bool backToLobbyWindow, Callback<void()> then) {
    SceneViewManager::Instance().GetSceneView<LobbySceneView>()->ExitBattle(true, backToLobbyWindow, std::move(then));
}

// `back` is a plain function pointer, so only static methods and lambdas without captures fit, and
// the buttons hold no reference to the battle window. Callers add retry, team and next level where
// the result offers them.
void BindWaysOut(UIBattleResultWindow& result, void (*back)()) {
    result.OnClickBack = back;
    result.OnClickBackToMap = UIBattleWindow::BackToMap;
    result.OnClickBackToLobby = UIBattleWindow::BackToLobby;
    result.OnClickBackToShips = UIBattleWindow::BackToShipsView;
}

// Hides the result window only when no error has been shown for the server's answer, so after a
// refusal the player still has its buttons.
void StartReplay() {
    const auto onAnswer = [](protocol::RetCode code) {
        // A message box that is already open counts as the player having been told, so a second
        // one is not put over it.
        const bool isTold = code != protocol::RcOk && UICommonMessageBox::IsOpen();
        if (!isTold && !CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::ChallengeCampaignStartAckMsg>(
                           code, "LOC_ERROR")) {
            auto* result = UIWindowManager::Instance().GetWindow<UIPveBattleResultWindow>();
            if (result) result->SetVisible(false);
        }
    };
    BattleInfoManager::Instance().ReplayPveBattleLevel(onAnswer, nullptr, false);
}

// The table is filled by RunGathered on the first call and kept after that. A mode without an
// entry gets an empty WaysFromBattle, so callers test each pointer before using it.
WaysFromBattle WaysOfMode() {
    static const BattleWays kWays = [] {
        BattleWays ways;
        RunGathered(ways);
        return ways;
    }();
    const auto found = kWays.find(LatestBattle().ModeType);
    return found == kWays.end() ? WaysFromBattle() : found->second;
}

// `way` is a pointer to a member, so one function serves several destinations. The entry is read
// before leaving, while the latest battle still gives the mode. If it is null, the battle is left
// without opening a page.
void LeaveByWay(void (*WaysFromBattle::*way)()) {
    void (*const open)() = WaysOfMode().*way;
    if (open) LeaveBattle(false, Unguarded([open] { open(); }));
    else LeaveBattle(false, nullptr);
}

}  // namespace

// Hides this window first, then picks the result by mode. Siege and raid results open at once,
// while a PvE result waits for the report's callback and opens in OnPveBattleReported. A PvE
// tutorial opens no result here.
void UIBattleWindow::OnBattleEnd() {
    mTotalDamage->Hide();
    Hide();
    const BattleInfoBase& info = LatestBattle();
    // A defeat triggers the shop's check in any mode, a victory only in the campaign.
    if (!info.BattleResult->IsPlayerVictory)
        Service<RechargeService>().CheckRechargeBundleShopActivityTrigger(protocol::PctBattleFailed);
    else if (info.ModeType == protocol::BattleModeCampaign)
        Service<RechargeService>().CheckRechargeBundleShopActivityTrigger(protocol::PctFinishCampiagn);
    if (info.ModeType == protocol::BattleModeFleetBattle) {
        // The result window opens without waiting for this request; BackToFleetSiegeWindow does
        // the waiting.
        Service<FleetSiegeService>().RequestFinishBattle(info.BattleResult->IsPlayerVictory);
        // BackToFleetSiegeWindow returns a Task, which does not fit the type of `back`, so a
        // lambda without captures wraps it.
        UIWindowManager::Instance().ShowWindow<UIFleetSiegeBattleResultWindow>(
            [](UIFleetSiegeBattleResultWindow* result) { BindWaysOut(*result, [] { BackToFleetSiegeWindow(); }); });
        AudioManager::Instance().OnBattleEnd();
    } else if (info.ModeType == protocol::BattleModePvpRaid) {
        UIWindowManager::Instance().ShowWindow<UIRaidBattleResultWindow>(
            [](UIRaidBattleResultWindow* result) { BindWaysOut(*result, BackToPvpRaidWindow); });
        AudioManager::Instance().OnBattleEnd();
    } else if (info.IsPveMode() && !info.IsTutorialMode()) {
        BattleInfoManager::Instance().FinishLatestPveBattleLevel(Unguarded([self = Ref<UIBattleWindow>(this)] {
            if (self && self->mHud) self->OnPveBattleReported();  // after a logout, the battle's UI no longer exists
        }));
    }
}

void UIBattleWindow::OnPveBattleReported() {
    ClientTasks::Instance().TaskEventListener().OnBattleEnd();
    if (LatestBattle().ModeType == protocol::BattleModeFleetBoss) {
        UIWindowManager::Instance().ShowWindow<UIFleetBossBattleResultWindow>(
            [](UIFleetBossBattleResultWindow* result) {
                // The same buttons as in the other branch, except that there is no next level.
                BindWaysOut(*result, BackToFleetBoss);
                result->OnClickEditTeam = QuiteToEditTeam;
                result->OnClickRetry = Replay;
            });
        // This window is shown again by a replay, so the old total must not stay in its text.
        mHud->m_FleetBoss_TotalDamage->m_RoundNum->SetText("0");
    } else {
        UIWindowManager::Instance().ShowWindow<UIPveBattleResultWindow>([](UIPveBattleResultWindow* result) {
            BindWaysOut(*result, BackToSelectLevel);
            result->OnClickEditTeam = QuiteToEditTeam;
            result->OnClickRetry = Replay;
            result->OnClickNextLevel = QuiteToNextLevel;
        });
    }
    AudioManager::Instance().OnBattleEnd();
}

const char* UIBattleWindow::TextOfEnd() {
    // A mode that sets no textOfEnd function counts as open.
    const auto textOfEnd = WaysOfMode().textOfEnd;
    return textOfEnd ? textOfEnd() : nullptr;
}

// Shows the toast as well as answering, so call it once for each click.
bool UIBattleWindow::TellIfModeHasEnded() {
    const char* text = TextOfEnd();
    if (text) Toast::ShowLocId(text);
    return text;
}

// Three gates in order: the mode must be open, the player must accept the mode's warning if it has
// one, and the temporary bag must not be full. Refusing the warning ends the task with the result
// window untouched.
Task<> UIBattleWindow::Replay() {
    if (TellIfModeHasEnded()) co_return;
    const auto question = WaysOfMode().replayWarning;
    // There is no question if the mode has no replayWarning function, or if that function returns
    // null.
    if (const char* textId = question ? question() : nullptr; textId && !co_await PlayerAgrees(textId)) co_return;
    // StartReplay is handed to the message box when one is shown, and called directly otherwise,
    // so it must not also be called after a true result.
    if (!TryShowTempBagFullMessageBox(LatestBattle().ModeType, StartReplay)) StartReplay();
}

void UIBattleWindow::QuiteToNextLevel() {
    if (!TellIfModeHasEnded()) LeaveByWay(&WaysFromBattle::nextLevel);
}

void UIBattleWindow::QuiteToEditTeam() {
    if (!TellIfModeHasEnded()) LeaveByWay(&WaysFromBattle::team);
}

// Unlike the next level and the team, this button still leaves the battle when the mode has
// closed: it goes to the map instead of the levels.
void UIBattleWindow::BackToSelectLevel() {
    LeaveByWay(TellIfModeHasEnded() ? &WaysFromBattle::map : &WaysFromBattle::levels);
}

void UIBattleWindow::BackToMap() {
    if (LatestBattle().IsPveMode()) LeaveByWay(&WaysFromBattle::map);
    else BackToPvpRaidWindow();
}

void UIBattleWindow::BackToPvpRaidWindow() {
    LeaveBattle(false, [] {
        // The page can be chosen only once the window has been reached, hence the callback, which
        // also accepts null.
        UIWindowManager::Instance().NavBackToShowWindow<UIPvpWindow>([](UIPvpWindow* reached) {
            if (reached) reached->SetPageTable(UIPvpWindow::PageTableType::Battle);
        });
    });
}

void UIBattleWindow::BackToFleetBoss() { LeaveBattle(false, UIFleetBossWindow::BackShow); }

// Waits until the server has answered the battle's report, so that the map shows the new owner of the attacked place.
Task<> UIBattleWindow::BackToFleetSiegeWindow() {
    {
        // The inner block ends the busy indicator's life before the battle is left.
        const BusyIndicator busy;
        while (Service<FleetSiegeService>().IsReportingBattle()) co_await NextFrame();
    }
    LeaveBattle(false, [] {
        // Read only after the battle has been left. If there is no siege battle to return to, no
        // page is opened.
        const auto* last = BattleInfoManager::Instance().LastFleetSiegeBattleInfo();
        if (!last) return;
        UIFleetSiegeWindow::Show(
            UIFleetSiegeWindowParam{.isOpponent = true, .towerCid = last->towerCid, .slot = last->slot});
    });
}

// The only exit here that passes true, since it opens no page of its own.
void UIBattleWindow::BackToLobby() { LeaveBattle(true, nullptr); }

void UIBattleWindow::BackToShipsView() {
    LeaveBattle(false, [] {
        // Remove the pages above the lobby before opening the hangar, which would otherwise be removed too.
        UIWindowManager::Instance().RemoveNavViewTo<UILobbyWindow>();
        UIWindowManager::Instance().NavToShowWindow<UIShipsMainWindow>();
    });
}
