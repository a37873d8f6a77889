/*
 * Lets the player pick a team for one expedition level and starts the battle. SetData turns the
 * level's row into the terms of the shared formation window: battle mode, key of the saved team,
 * energy cost and admitted ships. The start button runs StartBattle, which may ask for consent and
 * then sends the request. The listeners set up in OnShow act on the server's answer.
 */
#include "ui/expedition/expedition_formation_window.h"

#include "config/l_levels_raw.h"
#include "config/novice_expedition_raw.h"
#include "framework/storage/storage_keys.h"
#include "items/item_kinds.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "services/expedition/expedition_service.h"
#include "services/service_manager.h"
#include "ui/common/player_agrees.h"
#include "ui/expedition/expedition_window.h"
#include "ui/expedition/latest_level.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Formation_Main.h"
#include "ui/lobby/UI_NewerExpedition_Formation_Main.h"

std::string KeyOfExpeditionTeam(const novice_expedition_raw& level) {
    // The level's id is part of the key's input along with formation_num, unlike in the tower,
    // where floors can share a team.
    return Format(GlobalDefine::NOVICE_EXPEDITION_FORMATION_KEY_FORMAT, level.id, level.formation_num);
}

void UIExpeditionFormaitonWindow::Show(const novice_expedition_raw& level) {
    // The window keeps this pointer in mExpeditionRaw, so the row must outlive it; pass the
    // config's own row, not a local copy.
    UIWindowManager::Instance().NavToShowWindow<UIExpeditionFormaitonWindow>(&level);
}

std::string UIExpeditionFormaitonWindow::BackPageUrl() const {
    return UIWindowManager::Instance().GetUrl<UIExpeditionWindow>();
}

void UIExpeditionFormaitonWindow::Init() {
    UIFormationWindow::Init();
    EmbedFormationView(mMain->m_Formation);
}

void UIExpeditionFormaitonWindow::OnShow() {
    UIFormationWindow::OnShow();
    auto& started = Service<ExpeditionService>().OnExpeditionBattleStartRsp;
    BeginBattlesOf(started, &BattleInfoManager::StartExpeditionBattle);
    Listen(started, [](const protocol::ChallengeRookieCampaignStartAckMsg& answer, const novice_expedition_raw* level) {
        // The level is remembered only once the server has accepted the start, so a refused
        // attempt doesn't replace the one remembered before.
        if (answer.ret() == protocol::RcOk) RememberExpeditionLevel(level->id);
    });
}

void UIExpeditionFormaitonWindow::SetData(std::any data) {
    mExpeditionRaw = std::any_cast<const novice_expedition_raw*>(data);
    const novice_expedition_raw& level = *mExpeditionRaw;
    Service<ExpeditionService>().ExpeditionData().CurrentExpeditionLevel = &level;
    mBattleFormationView->SetExpeditionItem(level);
    SetTerms(protocol::BattleModeRookieCampaign, level, KeyOfExpeditionTeam(level));
    BattleFormationViewModel& model = Model();
    model.NeedRes = std::make_shared<UniversalItemData>(level.energy_type, level.energy_cost);
    // The captured reference leads to the config row itself and not to a local variable, so the
    // check remains valid after SetData returns.
    model.IsShipAdmitted = [&level](const ShipItemData& ship) {
        return ExpeditionService::IsEffectiveShip(ship, level);
    };
    model.OnStartBattleClick = Guard(this, [this](const BattleFormationViewModel&) { StartBattle(); });
    ShowLevel(Loc<l_levels_raw>(level.name));
}

// Sends the request to start the battle. The listener in OnShow handles the answer.
Task<> UIExpeditionFormaitonWindow::StartBattle() {
    auto& expedition = Service<ExpeditionService>();
    // A level not yet won starts without a question. For a won one the coroutine waits for the
    // player, and a refusal ends it before anything is sent.
    if (expedition.ExpeditionData().IsWon(*mExpeditionRaw) && !co_await PlayerAgrees(kVoyageBringsNothing)) co_return;
    AskServer(expedition.SendExpeditionBattleStartReq(*mExpeditionRaw, Model().GetTeamInfo()), OnRefusal::Ignore);
}

WINDOW(UIExpeditionFormaitonWindow, .fullScreen = true, .needsPreload = true)
