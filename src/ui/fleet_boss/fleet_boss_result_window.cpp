/*
 * Shows the outcome of a battle against the fleet boss and offers to repeat it. OnShow fills the
 * window from the latest battle and the current boss, then listens for the start of a new battle
 * and for changes in the bag. The two paid buttons and the counter show the price of an attack.
 * Retrying goes through the base class, and the server's answer arrives in OnBattleStartReplayRsp,
 * which closes this window and starts the battle.
 */
#include "ui/fleet_boss/fleet_boss_result_window.h"

#include "battle/battle.h"
#include "config/fleet_boss_difficulty_data.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/battle/battle_info_manager.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/battle/UI_BattleResult_Shipcard_withData.h"
#include "ui/battle/UI_Battle_Result_FleetBoss.h"
#include "ui/battle/result/cost_counter.h"
#include "ui/battle/result/result_ship_cards.h"
#include "ui/common/common_message_box.h"
#include "ui/framework/ui_window_manager.h"

void UIFleetBossBattleResultWindow::Init() {
    UIBattleResultWindow::Init();
    // Sets up a button that shows a price. The same action runs on a click and from the button's
    // item supplement listener.
    const auto onPaid = [this](common::UI_Button_BattleWithValue& button, const char* caption,
                               void (UIBattleResultWindow::*way)()) {
        const Callback<void()> press = Guard(this, [this, way] { (this->*way)(); });
        button.m_Caption->SetText(Loc(caption));
        // Unguarded is enough here, because press already carries the guard for this window.
        button.AddClickListener(Unguarded([press](ui::EventContext&) { press(); }));
        button.AddItemSupplementListener(press);
    };
    onPaid(*mMain->m_BtnReFight, "LOC_FLEET_BOSS_ATTACK_AGAIN", &UIBattleResultWindow::OnRetryBtnClick);
    onPaid(*mMain->m_BtnEditFormation, "LOC_BATTLE_RESULT_EDIT_TEAM", &UIBattleResultWindow::OnEditTeamBtnClick);
    mMain->m_Back->onClick.Add(this, [this] { Back(); });
    mMain->m_Button_Base->onClick.Add(this, [this] { OnBackToLobbyClick(); });
    mMain->m_Button_Ship->onClick.Add(this, [this] { OnBackToShipsClick(); });
    mMain->m_EnergyRes->ShowLimit = true;
    // A battle costs bait, which the player cannot buy.
    mMain->m_EnergyRes->m_Buy->SetSelectedPage(common::UI_Component_Res::Page_Buy::no);
    mMain->m_EnergyRes->m_Tips->Play();
    mMain->m_EnergyRes->m_Tips->Stop();
    mMain->m_EnergyRes->m_Button_ResBuy->onClick.Add(this, &UIFleetBossBattleResultWindow::ShowSupplyWindow);
    mMain->m_EnergyRes->onClick.Add(this, &UIFleetBossBattleResultWindow::OnItemClick);
}

void UIFleetBossBattleResultWindow::OnShow() {
    UIBattleResultWindow::OnShow();
    // Sets mCostRes, so it comes before the bag listener and the timer that use it.
    InitializeBattleResult();
    Listen(Service<FleetService>().OnFleetBossBattleStartRspListener,
           &UIFleetBossBattleResultWindow::OnBattleStartReplayRsp);
    Listen(Service<UniversalBagService>().onChangedItemRsp, [this] { UpdateCostRes(); });
    // Once a second, for the refill countdown and for the moment when the mode closes.
    Every(1000, &UIFleetBossBattleResultWindow::OnTimerUpdate);
}

void UIFleetBossBattleResultWindow::OnDestroy() {
    UIBattleResultWindow::OnDestroy();
    // Drops the callbacks, and with them whatever they captured, so that they do not outlast the
    // window.
    OnClickEditTeam = OnClickRetry = nullptr;
}

// --- The outcome

void UIFleetBossBattleResultWindow::InitializeBattleResult() {
    // Both the battle and the boss are required, as nearly everything below is read from them.
    const FleetBossBattleInfo& battle = Need(BattleInfoManager::Instance().LatestFleetBossBattleInfo(), "boss battle");
    const FleetBossDifficultyData& boss =
        Need(Service<FleetService>().FleetBossDataManager().GetCurrentBossDifficultyData(), "fleet boss");
    mMain->m_TotalDamage->SetText(Loc("LOC_FLEET_BOSS_DMG_DEALT", ShortAmount(battle.TotalDamageInBattle)));
    // Fractions of a second are cut off: 125.8 becomes 125, which is shown as 02:05.
    const int seconds = static_cast<int>(battle.BattleResult->BattleTime);
    mMain->m_LevelTimeText->SetText(fmt::format("{:02}:{:02}", seconds / 60, seconds % 60));
    const ship_info_raw* ship = boss.CurrentShipRaw();
    // Without a ship in the table the name stays blank.
    mMain->m_BossName->SetText(ship ? ship->LocalizationName() : "");
    mMain->m_BossDifficulty->SetText(boss.DifficultyLocName());
    // A box needs at least 1 damage and a report that was not lost. The note about it also
    // requires that the player is still in a fleet.
    const bool earnsBox = battle.TotalDamageInBattle >= 1 && !battle.BattleResult->IsReportLost;
    mMain->m_BoxesLater->SetVisible(earnsBox && Service<FleetService>().IsPlayerJoinFleet());
    InitShipCard(battle);

    // Both buttons lead to another attack on the same boss, so they share one price.
    const auto price = AttackPriceData(boss);
    for (auto* button : {mMain->m_BtnReFight, mMain->m_BtnEditFormation}) {
        button->SetUniversalItem(price);
        button->CheckUniversalItemEnough();
    }
    // The counter keeps the price, since UpdateCostRes, OnTimerUpdate and ShowSupplyWindow need it
    // later.
    mCostRes = AttackPriceData(boss);
    UpdateCostRes();
}

void UIFleetBossBattleResultWindow::InitShipCard(const FleetBossBattleInfo& battle) {
    using Look = battle::UI_BattleResult_Shipcard_withData::Page_c2;
    // Fills a card for each ship of the player's group from the battle's records, then gives it
    // the look for boss battles and its name.
    for (const ResultShipCard& entry : FillShipCards(*mMain->m_shiplist, *Battle().PlayerShipGroup(),
                                                     battle.Statistics->BattleStatisticsInfoInfo().PlayerTeamRecords)) {
        entry.card->m_c2->SetSelectedPage(Look::boss_or_raid);
        entry.card->m_ShipName->SetText(entry.ship->LocalizationName());
    }
}

// --- Repeating the battle

void UIFleetBossBattleResultWindow::OnBattleStartReplayRsp(const protocol::ChallengeFleetBossStartAckMsg& answer,
                                                           const FleetBossDifficultyData* boss) {
    // After a refusal, confirming the message leaves this screen, as no battle will start.
    const auto leave = Guard(this, [this] { Back(); });
    if (CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::ChallengeFleetBossStartAckMsg>(
            answer.ret(), "", "", CommonMessageBoxType::Confirm, leave))
        return;
    // The result window is closed before the next battle starts.
    Hide();
    BattleInfoManager::Instance().StartReplayFleetBossBattle(answer, Need(boss, "fleet boss"));
}

// --- The counter

void UIFleetBossBattleResultWindow::UpdateCostRes() { ShowAmountInBag(*mMain->m_EnergyRes, mCostRes); }

// Besides the countdown, this greys out both paid buttons when the mode closes while the window is
// open.
void UIFleetBossBattleResultWindow::OnTimerUpdate() {
    ShowTimeToRefill(*mMain->m_EnergyRes, mCostRes);
    GreyOnceModeHasClosed({mMain->m_BtnReFight, mMain->m_BtnEditFormation});
}

void UIFleetBossBattleResultWindow::ShowSupplyWindow() { OfferSupplyOf(mCostRes.get()); }

void UIFleetBossBattleResultWindow::OnItemClick(ui::EventContext& context) {
    // The supply button lies inside the counter and has its own handler, so clicks on it must not
    // play the tips as well.
    if (!mMain->m_EnergyRes->m_Button_ResBuy->Contains(context.position)) mMain->m_EnergyRes->m_Tips->Play();
}

WINDOW(UIFleetBossBattleResultWindow)
