/*
 * Runs the main window of the fleet's boss: the list of difficulties, the damage ranking of the
 * selected one, the way to an attack and the claiming of boxes. Opening it queries the boss, fills
 * the list and starts a timer that updates the countdown and reloads the list when a new boss is
 * due. The selected list item is the state that the other parts share: the ranking, the price of
 * an attack and the claim button all follow it. The methods that wait for the server check or
 * rebuild that state afterwards, because it can change in the meantime.
 */
#include "ui/fleet_boss/fleet_boss_window.h"

#include "config/fleet_boss_reward_raw.h"
#include "config/localized_units.h"
#include "protocol/fleet/fleet_boss.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/bag/open_box_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/loading/loading_tips_component.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_window.h"
#include "ui/fleet_boss/fleet_boss_hp_item.h"
#include "ui/fleet_boss/fleet_boss_scene_window.h"
#include "ui/fleet_boss/formation_window.h"
#include "ui/fleet_boss/team_item.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_FleetBoss_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/modes/back_to_page.h"

namespace {

// The ranking is filled up with empty rows to at least this many.
constexpr int kLeastRanks = 5;

FleetBossDataManager& Bosses() { return Service<FleetService>().FleetBossDataManager(); }

}  // namespace

void UIFleetBossWindow::BackShow() { BackToPage<UIFleetBossWindow>(); }

LobbyCommonTopBar UIFleetBossWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_MODE_FLEET_BOSS", Guard(this, &UIFleetBossWindow::Back));
}

std::string UIFleetBossWindow::BackPageUrl() const {
    return UIWindowManager::Instance().GetUrl<UIFleetBossSceneWindow>();
}

void UIFleetBossWindow::Init() {
    UINavigationWindow::Init();
    // The event carries the clicked row as a ui::Object*, and the any_cast must name exactly that
    // type.
    mMain->m_BossList->onItemClick.Add(this, [this](ui::EventContext& context) {
        SelectBoss(dynamic_cast<lobby::UI_FleetBoss_HP_Item&>(*std::any_cast<ui::Object*>(context.data)));
    });
    mMain->m_Button_Fleet->onClick.Add(this, [] { UIFleetWindow::Show(); });
    mMain->m_Button_Attack->AddClickListener(Guard(this, [this](ui::EventContext&) { OnAttackClick(); }));
    mMain->m_Button_Attack->AddItemSupplementListener(Guard(this, &UIFleetBossWindow::OnAttackClick));
    // The selection is read at the click and not when the handler is added, because ShowBosses
    // replaces it.
    mMain->m_Button_Claim->onClick.Add(this, [this] {
        if (mCurrentSelectedBossItem) ClaimRewards(mCurrentSelectedBossItem->Difficulty());
    });
    UILobbyTopBarWindow::RegisterShowInfo(Url(),
                                          [] { UIWindowManager::Instance().ShowWindow<UIHelpFleetBossWindow>(); });
}

void UIFleetBossWindow::OnShow() {
    UINavigationWindow::OnShow();
    // LoadNewBosses holds this flag until its end, so it is cleared here to let a newly shown
    // window refresh.
    mIsLoading = false;
    LoadBossInfo();
}

void UIFleetBossWindow::OnHide() {
    UINavigationWindow::OnHide();
    // The window can hide while LoadBossInfo still waits, before that method has taken the tips
    // away itself.
    UILoadingTipsComponent::Instance().HideLoadingTips();
}

// --- The bosses

Task<> UIFleetBossWindow::LoadBossInfo() {
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::loading);
    UILoadingTipsComponent::Instance().ShowLoadingTips(*mMain->m_LoadingTisp);
    co_await Service<FleetService>().SendQueryFleetBossInfo(false);
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::ready);
    UILoadingTipsComponent::Instance().HideLoadingTips();
    ShowBosses();
    Every(1000, &UIFleetBossWindow::OnTimerUpdate);
}

void UIFleetBossWindow::OnTimerUpdate() {
    // Without an available boss there is nothing to count down to, reload or claim.
    if (!Service<FleetService>().IsBossAvailable()) return;
    UpdateCountDown();
    // This can be true on many ticks in a row. LoadNewBosses drops the calls that come while one
    // is running.
    if (Bosses().NeedCheckNextRefresh()) LoadNewBosses();
    UpdateCurrentClaimState();
}

void UIFleetBossWindow::UpdateCountDown() {
    mMain->m_CountDown->SetText(HotfixUtils::TimeToLocString(Bosses().NextRefreshLeftTimeSec()));
}

Task<> UIFleetBossWindow::LoadNewBosses() {
    // Sets the flag and tests its old value in one step, so a second call ends here.
    if (std::exchange(mIsLoading, true)) co_return;
    // Marked before the query, since marking afterwards would flag the data that has just arrived.
    for (FleetBossDifficultyData& boss : Bosses().FleetBossDifficultyDataList()) boss.SetDirty();
    co_await Service<FleetService>().SendQueryFleetBossInfo(false);
    ShowBosses();
    // If a refresh is still due after the answer, the flag stays set for the wait, and the timer
    // cannot send a query on each tick.
    if (Bosses().NeedCheckNextRefresh()) co_await RealSeconds(30);  // ask the server again in 30 seconds
    mIsLoading = false;
}

void UIFleetBossWindow::ShowBosses() {
    const bool isMember = Service<FleetService>().IsBossAvailable();
    mMain->m_c2->SetSelectedPage(isMember ? Layout::Page_c2::member : Layout::Page_c2::alone);
    mMain->m_Button_Attack->SetEnabled(isMember);
    if (!isMember) mMain->m_Button_Attack->SetAmountText("");
    UpdateCountDown();

    // Cleared before the rows go back to the pool. Otherwise SelectBoss would treat a reused row
    // as the old selection and unselect it.
    mCurrentSelectedBossItem = nullptr;
    mMain->m_BossList->RemoveChildrenToPool();
    const int lastFought = static_cast<int>(Bosses().LocalSaveHighestDifficulty());
    lobby::UI_FleetBoss_HP_Item* selected = nullptr;
    for (const FleetBossDifficultyData& boss : Bosses().FleetBossDifficultyDataList()) {
        auto& item = dynamic_cast<lobby::UI_FleetBoss_HP_Item&>(*mMain->m_BossList->AddItemFromPool());
        item.InitBossInfo(boss, isMember);
        // A later match replaces an earlier one, so with rising difficulties the highest fitting
        // one is selected. With 1 to 3 unlocked, a saved difficulty of 2 selects 2, and a saved 0
        // sets no limit and selects 3.
        if (!boss.IsLocked && (lastFought == 0 || boss.Difficulty() <= lastFought)) selected = &item;
    }
    if (selected) SelectBoss(*selected);
    // SelectBoss does this too, but it is not called when no row fits, and it returns early when
    // no boss is available.
    UpdateCurrentClaimState();
}

void UIFleetBossWindow::SelectBoss(lobby::UI_FleetBoss_HP_Item& item) {
    if (!Service<FleetService>().IsBossAvailable()) return;
    const FleetBossDifficultyData& boss = *Bosses().GetFleetBossDifficultyData(item.Difficulty());
    // A click on a locked boss only shows a message; the earlier selection stays.
    if (boss.IsLocked) return Toast::ShowLocId("LOC_FLEET_BOSS_CLICK_LOCKED_BOSS");
    // The old row is unselected before the new one is selected, so choosing the same row again
    // leaves it selected.
    if (mCurrentSelectedBossItem) mCurrentSelectedBossItem->SetIsSelected(false);
    item.SetIsSelected(true);
    mCurrentSelectedBossItem = &item;
    // The formation window takes its boss from the data manager and not from this window, so the
    // manager must be told of the choice.
    Bosses().OnSelectBossDifficulty(boss);
    ShowRank(boss.Difficulty());
    UpdateCurrentClaimState();
}

Task<> UIFleetBossWindow::ShowRank(int difficulty) {
    // Call twice: if the ranks of another difficulty are being requested, the first call only waits for them.
    for (int i = 0; i < 2; ++i) co_await Service<FleetService>().SendQueryFleetBossRankInfo(difficulty, false);
    // The player may have chosen another boss during the waits. The ranking is then dropped, so it
    // cannot replace that of the newer choice.
    if (!mCurrentSelectedBossItem || mCurrentSelectedBossItem->Difficulty() != difficulty) co_return;
    const auto& ranks = Bosses().GetFleetBossDifficultyData(difficulty)->DamageRank;
    const int count = static_cast<int>(ranks.size());
    mMain->m_TeamList->m_list->RemoveChildrenToPool();
    // With three ranked members the last two rows get null and are shown empty; with eight there
    // are eight rows. Ranks start at 1, the index at 0.
    for (int i = 0; i < std::max(count, kLeastRanks); ++i)
        dynamic_cast<lobby::UI_TeamItem&>(*mMain->m_TeamList->m_list->AddItemFromPool())
            .InitPlayerTeam(i + 1, difficulty, i < count ? &ranks[i] : nullptr);
}

// --- Attacking

void UIFleetBossWindow::OnAttackClick() { UIFleetBossFormationWindow::Show(); }

// Shows the price of an attack, or the boxes that the player must claim first.
void UIFleetBossWindow::UpdateCurrentClaimState() {
    const FleetBossDifficultyData* boss =
        mCurrentSelectedBossItem ? Bosses().GetFleetBossDifficultyData(mCurrentSelectedBossItem->Difficulty())
                                 : nullptr;
    const bool canClaim = boss && boss->CanClaimReward();
    mMain->m_c3->SetSelectedPage(canClaim ? Layout::Page_c3::claim : Layout::Page_c3::attack);
    // The price is left alone when no boss is selected, or when the claim page takes the place of
    // the attack.
    if (!boss || canClaim) return;
    mMain->m_Button_Attack->SetUniversalItem(AttackPriceData(*boss));
    mMain->m_Button_Attack->CheckUniversalItemEnough();
}

// --- Boxes

void UIFleetBossWindow::UpdateClaimStates() {
    // Updates the existing rows instead of calling ShowBosses, which would rebuild them and choose
    // the selection anew.
    for (int i = 0; i < mMain->m_BossList->ChildCount(); ++i)
        dynamic_cast<lobby::UI_FleetBoss_HP_Item&>(*mMain->m_BossList->GetChildAt(i)).UpdateRewardsClaimState();
    UpdateCurrentClaimState();
}

// Claims the boxes of a difficulty one after another until the service has no further claim to
// give. Each round sends one request, shows the box and waits until the player closes it, so two
// boxes are never open together.
Task<> UIFleetBossWindow::ClaimRewards(int difficulty) {
    while (const auto claim = Service<FleetService>().TryClaimFleetBossReward(difficulty)) {
        UpdateClaimStates();
        auto answer = co_await AskServer(*claim);
        // A failed request ends the loop but still reaches the query below, which fetches the
        // state again.
        if (!answer) break;
        // Filled in here from the argument, before the answer is copied for the box window.
        answer->set_boss_difficulty(difficulty);
        co_await WaitFor([&](auto onClose) {
            UIWindowManager::Instance().ShowWindow<UIOpenBoxWindow>(
                Unguarded([box = *answer, onClose](UIOpenBoxWindow* window) {
                    window->SetBoxData(box);
                    window->OnCloseListener = onClose;
                }));
        });
        // An award that the configuration does not know ends the whole method, without the query
        // and the update below.
        if (!fleet_boss_reward_raw::GetData(answer->boss_reward_cfg_id())) co_return;
    }
    co_await Service<FleetService>().SendQueryFleetBossInfo(true);
    UpdateClaimStates();
}

WINDOW(UIFleetBossWindow, .fullScreen = true)
