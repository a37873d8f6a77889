/*
 * Presents the outcome of a battle against the computer, with the costs of another one, the boosts
 * and the tutorial. Init ties the view to its window, the latest battle and the services, and must
 * precede OnShow, which connects the listeners and fills the window. The filling has a fixed
 * order: ship cards before experience, and collected loot before its display and the update of a
 * series. Some steps are coroutines or tweens that go on after their caller returns, so OnHide
 * kills the tweens and ends a series whose countdown still runs.
 */
#include "ui/battle/result/pve_result_view.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "protocol/crew/crew.pb.h"
#include "services/bag/temp_bag_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/battle/battle_info_manager.h"
#include "services/battle/multi_battle_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/bag/boost_windows.h"
#include "ui/battle/UI_Campaign_Result.h"
#include "ui/battle/result/cost_counter.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/level_up_windows.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/shop/raid_card_bonus_panel.h"
#include "ui/tutorial/tutorial_config.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

// The check works on the item that the button holds, so the price must be set first.
void ShowCost(common::UI_Button_BattleWithValue& button, int itemId, int64_t amount) {
    button.SetUniversalItem(std::make_shared<UniversalItemData>(itemId, amount));
    button.CheckUniversalItemEnough();
}

// The cast cuts off fractions: 83.9 seconds are shown as 83.
std::string TimeLine(const std::string& key, float seconds) {
    return Loc(key) + " " + HotfixUtils::TimeToLocString(static_cast<int>(seconds), TimeToStringType::HHMMSS_NO_UNIT);
}

// Returns a hint about what the team lacked.
std::string AdviceAfterDefeat(const BattleInfoBase& battle) {
    // The first hint that applies wins, so a timeout hides every other reason.
    if (battle.BattleResult->IsTimeout) return Loc("LOC_BATTLE_RESULT_DEFEAT_TIMEOUT");
    if (!BattleModeTypeExtension::IsCampaignOrSpecialAction(battle.ModeType))
        return Loc("LOC_BATTLE_RESULT_DEFEAT_HINT");
    // With 5 places in the formation and 3 ships in battle, 2 places were free. Owning more than 3
    // ships selects the hint about ships that stayed behind, otherwise the one about slots.
    const int sailed = battle.InBattlePlayerShipCount(), freeSlots = battle.Level->formation_num - sailed;
    const bool hasOthers = Service<ShipBagService>().GetShipNum() > sailed;
    if (freeSlots > 0)
        return Loc(hasOthers ? "LOC_BATTLE_RESULT_DEFEAT_STAYED" : "LOC_BATTLE_RESULT_DEFEAT_SLOTS", freeSlots);
    // A single ship with a crew is enough to rule out the hint about crews. That hint also needs
    // crews in the bag and the crew system unlocked, so that the player can act on it.
    const bool hasCrews = std::ranges::any_of(battle.PlayerTeam, [](const protocol::BattleTeamInfo& place) {
        const CrewList* crews = Service<CrewService>().GetShipCrews(place.ship_id());
        return crews && !crews->empty();
    });
    if (!hasCrews && Service<CrewService>().CountInBag(false) > 0 &&
        Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysCrew))
        return Loc("LOC_BATTLE_RESULT_DEFEAT_CREWS");
    return Loc("LOC_BATTLE_RESULT_DEFEAT_HINT");
}

template <class Window>
void OpenTipBelow(ui::Object& button, float placeOnButton) {
    // The tip can only be placed once the window exists, hence the callback. It holds the button
    // by reference, so Guard ties it to that button.
    UIWindowManager::Instance().ShowWindow<Window>(Guard(&button, [&button, placeOnButton](Window* tip) {
        tip->SetPosition(button, {placeOnButton, 0.5f}, {1, 0});
    }));
}

}  // namespace

void PveResultView::Init(UIPveBattleResultWindow& window) {
    // A repeated call changes nothing: a view stays with its first window and battle.
    if (mWindow) return;
    mWindow = &window;
    // The cast gives null if the latest battle is of another kind, so Need checks the pointer
    // before anything reads it.
    mInfo = std::dynamic_pointer_cast<PveBattleLevelInfo>(BattleInfoManager::Instance().LatestBattleInfo);
    Need(mInfo.get(), "battle against the computer");
    mMain = window.GetComponent<Layout>();
    mMain->m_BtnNextLevel->m_Caption->SetText(Loc("LOC_BATTLE_RESULT_NEXT_LEVEL"));
    mMain->m_BtnReFight->m_Caption->SetText(Loc("LOC_BATTLE_RESULT_RETRY"));
    mMain->m_BtnEditFormation->m_Caption->SetText(Loc("LOC_BATTLE_RESULT_EDIT_TEAM"));
    mMain->m_EnergyRes->ShowLimit = true;
    mMain->m_EnergyRes->m_Tips->Play();
    mMain->m_EnergyRes->m_Tips->Stop();
    InitServices();
}

void PveResultView::InitServices() {
    mBagService = ServiceManager::Instance().GetService<UniversalBagService>();
    mShipBagService = ServiceManager::Instance().GetService<ShipBagService>();
    mMultiBattleService = ServiceManager::Instance().GetService<MultiBattleService>();
}

void PveResultView::OnShow() {
    const auto& services = ServiceManager::Instance();
    // Must exist before InitializeBattleResult, which clears it and then adds the rewards to it.
    mReward02TransitionController.emplace(*mMain->m_RewardsList02);
    InitButtonListeners();
    mBagService->onChangedItemRsp.Add(this, [this] { OnResChanged(); });
    services.GetService<CrewService>()->OnCrewSellAckMsgRsp.Add(
        this, [this](const protocol::CrewSellAckMsg& answer, bool) { OnCrewSellAckMsgRsp(answer); });
    services.GetService<TempBagService>()->OnTempBagSellItemAckMsgRsp.Add(this, &ViewImpl::OnTempBagSellItemAckMsgRsp);
    InitializeLevelTitle();
    InitializeBattleResult();
    TutorialManager& tutorials = TutorialManager::Instance();
    if (const auto* step = tutorials.CurrentStepConfig(); step && step->StepType == EStepType::PveBattle)
        tutorials.TryContinuePlayStep();
    CheckShowLevelUpOnBattle2Tutorial();
    // The direct calls show the present state, and the listeners below follow later changes.
    UpdateDoubleXp();
    UpdateExpGold();
    mShipBagService->OnDoubleXPChanged.Add(this, &ViewImpl::UpdateDoubleXp);
    mShipBagService->OnExpGoldChanged.Add(this, &ViewImpl::UpdateExpGold);
    services.GetService<RechargeService>()->OnUpdateRiadCardTime.Add(this, [this] { UpdateRaidCard(); });
    UpdateRaidCard();
}

void PveResultView::OnHide() {
    RemoveButtonListeners();
    Tweens::Instance().KillAllOf(this);
    // Clearing the flag makes CountDownToNextBattle return at its next check, so a hidden window
    // starts no battle. The service is told only if a countdown was running, because the flag is
    // already false when the window hides for the next battle.
    if (std::exchange(mIsCountingDown, false)) mMultiBattleService->OnMultiBattleEnd();
}

// The window calls this when it hides, or on its own destruction if it still has a view then.
void PveResultView::OnDestroy() {
    mReward02TransitionController.reset();
    mRewardItems.clear();
    mFirstWinItems.clear();
}

void PveResultView::InitButtonListeners() {
    using Window = UIPveBattleResultWindow;
    // The paid buttons go through the window's methods, which check the energy before they run a
    // callback. Calling through a pointer to a virtual method still reaches the override. The
    // exits further down cost nothing and skip that check.
    const auto onPaid = [this](common::UI_Button_BattleWithValue& button, void (Window::*way)()) {
        button.AddClickListener(Guard(this, [this, way](ui::EventContext&) { (mWindow->*way)(); }));
    };
    onPaid(*mMain->m_BtnNextLevel, &Window::OnNextLevelBtnClick);
    onPaid(*mMain->m_BtnReFight, &Window::OnRetryBtnClick);
    onPaid(*mMain->m_BtnEditFormation, &Window::OnEditTeamBtnClick);
    mMain->m_SelectLevel->onClick.Add(this, [this] { mWindow->Back(); });
    mMain->m_SelectLayer->onClick.Add(this, [this] { mWindow->Back(); });
    mMain->m_Button_BackToMap->onClick.Add(this, [this] { mWindow->OnBackToMapClick(); });
    mMain->m_Button_Base->onClick.Add(this, [this] { mWindow->OnBackToLobbyClick(); });
    mMain->m_Button_Ship->onClick.Add(this, [this] { mWindow->OnBackToShipsClick(); });
    mMain->m_EnergyRes->m_Button_ResBuy->onClick.Add(this, &ViewImpl::ShowSupplyWindow);
    mMain->m_EnergyRes->onClick.Add(this, &ViewImpl::OnItemClick);
    mMain->m_Button_DoubleExp->onClick.Add(this, &ViewImpl::OnButtonDoubleExpClick);
    mMain->m_Button_ExpGold->onClick.Add(this, &ViewImpl::OnButtonExpGoldClick);
    mMain->m_Button_RaidCardBonus->onClick.Add(this, &ViewImpl::OnButtonRaidCardBonusClick);
}

void PveResultView::RemoveButtonListeners() {
    // These three were connected through AddClickListener, not through onClick.Add with this view
    // as the first argument, so they are disconnected one by one.
    for (auto* button : {mMain->m_BtnNextLevel, mMain->m_BtnReFight, mMain->m_BtnEditFormation})
        button->RemoveClickListener();
}

// --- The outcome

void PveResultView::InitializeLevelTitle() { mMain->m_LevelName->SetText(""); }
void PveResultView::SetModeController() { mMain->m_c2->SetSelectedPage(Layout::Page_c2::campaign); }

void PveResultView::InitializeBattleResult() {
    // If the report was lost, the window offers no stars, experience or next level, whatever the
    // outcome. Loot and the series are still handled.
    const bool isVictory = mInfo->BattleResult->IsPlayerVictory, isCounted = !mInfo->BattleResult->IsReportLost;
    mRewardItems.clear();
    // Hides the cards while they are filled; ShowShipCardList then fades them in.
    mMain->m_shiplist->SetAlpha(0);
    mReward02TransitionController->RemoveChildrenToPool();
    if (auto* topBar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>(); topBar && topBar->IsLoaded())
        topBar->SetResourceItemList(mWindow->Url() + (isVictory ? "_Victory" : "_Defeat"));
    UpdateButtonsState();
    ShowPvePassTime(isVictory, *mInfo);
    InitShipCard();
    ShowShipCardList();
    LogInfo("currentExpGoldBuffPercentage{}", mShipBagService->GetCurrentExpGoldBuff());

    // Starts without stars, because ShowCampaignStar adds them one at a time.
    mMain->m_Stars->m_c1->SetSelectedIndex(0);
    const bool hasStars = mInfo->PveBattleResult().StarCount > 0;
    mMain->m_Stars->SetVisible(isCounted && hasStars);
    mMain->m_c1->SetSelectedPage(isVictory ? Layout::Page_c1::victory : Layout::Page_c1::defeat);
    if (isVictory) ShowCampaignStar(mInfo->PveBattleResult().StarCount);
    else mMain->m_Advice->SetText(AdviceAfterDefeat(*mInfo));
    const protocol::BattleModeType mode = mInfo->ModeType;
    // After a victory, every mode but the test and the tower gives experience. After a defeat,
    // only campaigns and special actions do.
    const bool canTeach = isVictory ? mode != protocol::BattleModePveTest && mode != protocol::BattleModeDoomTower
                                    : BattleModeTypeExtension::IsCampaignOrSpecialAction(mode);
    const bool teaches = canTeach && isCounted;
    const int experience = teaches ? ExperienceOfEachShip(isVictory) : 0;
    // Scrolls appear only when the experience animation has finished, and only after a victory.
    // The call is made even if the experience is 0, since it carries that callback.
    if (teaches) AddExpToShip(experience, isVictory ? Guard(this, &ViewImpl::ShowShipScrollDrop) : Callback<void()>());

    // The loot must be collected before the next call, which decides at once whether there are
    // rewards to show.
    CollectDroppedItems(isVictory);
    ShowRewardItems(isVictory);
    mMain->m_BtnNextLevel->SetVisible(isCounted && mInfo->IsCanPlayNextLevel());
    mMain->m_BtnEditFormation->SetVisible(true);
    SetModeController();
    // Comes last because it needs the collected loot and may open the summary of the series over
    // the finished window.
    UpdateMultiBattleResult();
}

void PveResultView::ShowPvePassTime(bool isWin, const PveBattleLevelInfo& info) {
    const float time = info.BattleResult->BattleTime, best = info.GetBestTimeSec();
    // A victory in 80 seconds against a best of 95 shows 80 as the best. With no best time yet,
    // the victory's own time is shown. A defeat leaves the best at 95, however short the battle
    // was.
    const float shown = !isWin ? best : best > 0 ? std::min(time, best) : time;  // only victories set a best time
    mMain->m_LevelTimeIcon->SetVisible(true);
    mMain->m_LevelTimeText->SetVisible(true);
    mMain->m_LevelTimeText->SetText(TimeLine("LOC_PASS_TIME", time));
    // A best time of up to 0.1 is replaced in the text by the time of this battle. At 0, the text
    // and its icon are hidden anyway.
    mMain->m_BestLevelTimeText->SetText(TimeLine("LOC_BEST_PASS_TIME", shown <= 0.1f ? time : shown));
    mMain->m_BestLevelTimeIcon->SetVisible(shown > 0);
    mMain->m_BestLevelTimeText->SetVisible(shown > 0);
}

// --- Costs

void PveResultView::UpdateButtonsState() {
    const UniversalItemData need = mInfo->BattleNeedRes();
    // The rates multiply the prices: at a rate of 2, a battle that needs 6 costs 12 to retry. The
    // next level has its own rate and its own base cost.
    const Rates rates = CheckSuperRaidRate();
    // This item is separate from the prices on the buttons, because ShowAmountInBag overwrites its
    // amount with the stock in the bag.
    mCostRes = CommonItemData::CreateCommonItemData(need.CfgId(), static_cast<int>(need.Amount));
    // Widening the rate first makes the multiplication run in 64 bits.
    if (mInfo->HasNextLevel())
        ShowCost(*mMain->m_BtnNextLevel, need.CfgId(), int64_t{rates.ofNextLevel} * mInfo->GetNextLevelEnergyCost());
    ShowCost(*mMain->m_BtnReFight, need.CfgId(), rates.ofThisLevel * need.Amount);
    ShowCost(*mMain->m_BtnEditFormation, need.CfgId(), rates.ofThisLevel * need.Amount);
    UpdateCostRes();
}

void PveResultView::UpdateCostRes() { ShowAmountInBag(*mMain->m_EnergyRes, mCostRes); }
// The window calls this every second, which keeps the time to the next refill running.
void PveResultView::OnTimerUpdate() { ShowTimeToRefill(*mMain->m_EnergyRes, mCostRes); }
void PveResultView::ShowSupplyWindow() { OfferSupplyOf(mCostRes.get()); }

// The buy button has its own listener, which offers supplies. A tap within it therefore plays no
// tip here.
void PveResultView::OnItemClick(ui::EventContext& context) {
    if (!mMain->m_EnergyRes->m_Button_ResBuy->Contains(context.position)) mMain->m_EnergyRes->m_Tips->Play();
}

// --- Boosts

bool PveResultView::OffersBoosts() const { return mInfo->LevelData().ship_exp > 0; }

void PveResultView::UpdateDoubleXp() {
    mMain->m_Button_DoubleExp->SetVisible(OffersBoosts());
    mMain->m_Button_DoubleExp->m_c1->SetSelectedIndex(mShipBagService->IsExistXpBoostsBuff());
}

void PveResultView::UpdateExpGold() {
    // Unlike the other two buttons, this one also disappears when its boost is not active.
    mMain->m_Button_ExpGold->SetVisible(OffersBoosts() && mShipBagService->IsExistExpGoldBuff());
    mMain->m_Button_ExpGold->m_c1->SetSelectedIndex(mShipBagService->IsExistExpGoldBuff());
}

void PveResultView::UpdateRaidCard() {
    mMain->m_Button_RaidCardBonus->SetVisible(OffersBoosts());
    mMain->m_Button_RaidCardBonus->m_isActive->SetSelectedIndex(Service<RechargeService>().IsRaidCardActive());
}

void PveResultView::OnButtonDoubleExpClick() { OpenTipBelow<UIDoubleExpWindow>(*mMain->m_Button_DoubleExp, -4); }
void PveResultView::OnButtonExpGoldClick() { OpenTipBelow<UIExpGoldWindow>(*mMain->m_Button_ExpGold, -5); }

void PveResultView::OnButtonRaidCardBonusClick() {
    OpenTipBelow<UIRaidCardBonusPanelMainWindow>(*mMain->m_Button_RaidCardBonus, -3);
}

// --- The tutorial of the second battle continues after the level-up window.

Task<> PveResultView::CheckShowLevelUpOnBattle2Tutorial() {
    // OnShow does not wait for this coroutine, so the rest of the window is set up while it looks
    // for the level-up window.
    if (!TutorialManager::Instance().IsPlayingTutorial(protocol::TutorialBattle2)) co_return;
    // Looks the window up afresh on each call, since it may open only after this one.
    const auto levelUp = [] { return UIWindowManager::Instance().GetWindow<UIUserLvUpWindow>(); };
    if (!levelUp()) {
        // The indicator lives only in this block, so it goes away as soon as the window is found.
        // The search repeats after every 30 frames.
        const BusyIndicator busy;
        while (!levelUp()) co_await WaitOn(Clock::Instance().frames, 30);
    }
    levelUp()->OnTransitionHide.Add(this, &ViewImpl::TriggerBattleResultTutorial);
}

void PveResultView::TriggerBattleResultTutorial() {
    // The player may have left the result by the time the level-up window closes, and then the
    // tutorial must not go on from here.
    if (!mWindow->IsLoaded() || !mWindow->Visible()) return;
    // Removes its own listener, so that a later level-up does not advance the tutorial again.
    if (auto* levelUp = UIWindowManager::Instance().GetWindow<UIUserLvUpWindow>())
        levelUp->OnTransitionHide.Remove(this);
    TutorialManager::Instance().TryContinuePlayStep();
}
