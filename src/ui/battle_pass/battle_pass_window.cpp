/*
 * Shows one pass as a scrollable list of levels and handles the claims and purchases made from it.
 * SetData picks the model, and RefreshView redraws texts, buttons and rows from it, going through
 * FillLevel to ShowReward, which ties a reward to OnRewardClick. A claim only sends a request; the
 * answer arrives in OnAward, which refills one row and shows the items. Purchases open pop-ups
 * whose success events lead back to RefreshView. The methods share mBattlePassModel and
 * currentLevel; RefreshView sets the latter, so it must run before a pop-up counts the levels
 * left.
 */
#include "ui/battle_pass/battle_pass_window.h"

#include <numeric>

#include "base/entries.h"
#include "engine/ui/list.h"
#include "engine/ui/progress_bar.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/touches.h"
#include "items/common_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/battle_pass/battle_pass_service.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/battle_pass/pass_compare_window.h"
#include "ui/battle_pass/pass_countdown.h"
#include "ui/battle_pass/pass_level_purchase_window.h"
#include "ui/battle_pass/pass_purchase_window.h"
#include "ui/battle_pass/pass_reward_tip_window.h"
#include "ui/battle_pass/pass_rewards.h"
#include "ui/common/items/button_crew_item_s.h"
#include "ui/common/items/button_item_s.h"
#include "ui/common/items/button_ship_s.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/show_progress.h"
#include "ui/common/toast.h"
#include "ui/common/widgets/public_ui_background.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_BattlePass_Level.h"
#include "ui/lobby/UI_BattlePass_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/tasks/task_window.h"

namespace {

using AwardType = protocol::ActivityBattlePassPointAwardType;
using Row = lobby::UI_BattlePass_Level;

// Subtracted from the current level, which counts from 1, to get a list index, which counts from
// 0. At level 10 the list scrolls to index 6, the row of level 7; up to level 4 it stays at index
// 0.
constexpr int kLevelsBeforeCurrent = 4;

const std::vector<uint32_t>& ClaimedOf(const BattlePassActivityModel& pass, AwardType type) {
    return type == protocol::AbpatPay ? pass.claimedPayRewards : pass.claimedFreeRewards;
}

// A claimed reward is recorded by the points its level needs, not by the level's number. If
// claimedFreeRewards holds 300, the free reward of the level that needs 300 points is taken.
bool IsClaimed(const BattlePassActivityModel& pass, AwardType type, uint32_t neededPoints) {
    return std::ranges::count(ClaimedOf(pass, type), neededPoints) > 0;
}

// If keepsTips is false, a tap no longer opens the item's tips.
void SetClick(ui::Component* button, bool keepsTips, Callback<void()> action) {
    // The generic lambda serves three button classes. The cast gives null for a class that doesn't
    // match, and the lambda then does nothing, so a button of some other class gets no click
    // action.
    const auto set = [&](auto* view) {
        if (!view) return;
        if (!keepsTips) view->ClearClickEvent();
        view->RegistExtraClickEvent(action);
    };
    set(dynamic_cast<common::UI_Button_Item_S*>(button));
    set(dynamic_cast<common::UI_Button_CrewItem_S*>(button));
    set(dynamic_cast<common::UI_Button_Ship_S*>(button));
}

}  // namespace

void UIBattlePassWindow::Init() {
    UINavigationWindow::Init();
    mMain->m_Bg->LoadTexture("Battlepass_BG");
    UILobbyTopBarWindow::RegisterShowInfo(
        mUrl, Unguarded([] { UIWindowManager::Instance().ShowWindow<UIHelpBattlePassWindow>(); }));
    // The panel is draggable only so that onDragStart fires. ScrollLevels cancels the drag itself
    // and hands the touch to the list.
    mMain->m_Reward_Panel->SetDraggable(true);
    mMain->m_Reward_Panel->onDragStart.Add(this, &UIBattlePassWindow::ScrollLevels);
    mMain->m_Advert->m_Get_BattlePass_Btn->onClick.Add(this, &UIBattlePassWindow::BuyPass);
    mMain->m_Advert->m_Unlock_BattlePass->onClick.Add(this, &UIBattlePassWindow::BuyPass);
    mMain->m_Advert->m_Get_Level_Btn->onClick.Add(this, &UIBattlePassWindow::BuyLevels);
    mMain->m_Reward_Panel->m_JumpBtn->onClick.Add(this, &UIBattlePassWindow::Jump);
}

LobbyCommonTopBar UIBattlePassWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_BATTLEPASS_TITLE", Guard(this, &UIBattlePassWindow::Back));
}

void UIBattlePassWindow::OnShow() {
    UINavigationWindow::OnShow();
    auto& service = Service<BattlePassService>();
    Listen(service.OnTakeActivityBattlePassPointAwardAckMsgRsp, &UIBattlePassWindow::OnAward);
    Listen(service.OnUpdateBattlePassActivityPointsNtf, &UIBattlePassWindow::RefreshView);
    // The payment may be confirmed long after the purchase window was closed.
    Listen(Service<RechargeService>().OnRechargeSuccessNtfMsgRsp, &UIBattlePassWindow::RefreshView);
    Every(1000, &UIBattlePassWindow::OnTimerUpdate);
    RefreshView();  // the player may have earned points while the window was hidden
}

void UIBattlePassWindow::OnHide() {
    UINavigationWindow::OnHide();
    // The menu subscribes to this event when it opens the window, so its rows show what was
    // claimed or bought here.
    OnRefreshMenuView.Raise();
}

// The std::any must hold exactly an int: any_cast throws std::bad_any_cast for another type, even
// for an unsigned number.
void UIBattlePassWindow::SetData(std::any activityId) {
    mBattlePassModel = Service<BattlePassService>().GetBattlePassModel(std::any_cast<int>(activityId));
    if (mBattlePassModel && mBattlePassModel->config)
        mMain->m_Advert->m_icon->SetUrl(mBattlePassModel->config->main_bg());
    RefreshView();
    // Fills in the countdown at once instead of leaving it unset until the next tick of the timer.
    OnTimerUpdate();
}

void UIBattlePassWindow::OnTimerUpdate() {
    const ActivityInfo* activity =
        mBattlePassModel ? Service<ActivityService>().GetActivityInfo(mBattlePassModel->activityId) : nullptr;
    if (!activity) return;
    ShowCountDown(*mMain->m_Reward_Panel, *activity);
    // The service may by now hold another model for the same activity id, or none. The one shown
    // here is then out of date, so the window goes back just as it does when the activity has
    // ended.
    const bool isNextSeason = Service<BattlePassService>().GetBattlePassModel(activity->Id()) != mBattlePassModel;
    if (activity->EndLeftTime() < 1 || isNextSeason) Back();
}

// --- Content

void UIBattlePassWindow::RefreshView() {
    if (!mBattlePassModel || !mBattlePassModel->config) return;
    const BattlePassActivityModel& pass = *mBattlePassModel;
    auto& advert = *mMain->m_Advert;
    advert.m_title->SetText(GetBackendLocalizedString(pass.config->name(), pass.config->activity_index()));
    advert.m_FinalReward->SetText(FindPublishedText(pass.config->final_reward_title()));
    advert.m_Unlock_BattlePass->m_c1->SetSelectedIndex(pass.hasPaid);
    // The two buy buttons are never visible together: the pass is offered until it is paid for,
    // and after that levels are offered until the player has all of them.
    advert.m_Get_BattlePass_Btn->SetVisible(!pass.hasPaid);
    advert.m_Get_Level_Btn->SetVisible(pass.hasPaid && !pass.HasAllLevels());

    const auto progress = pass.CurrentProgress();
    // Must be set before the list is filled, because FillLevel compares each row with it to mark
    // the current level.
    currentLevel = progress.level;
    auto& panel = *mMain->m_Reward_Panel;
    panel.m_CurrentLevel->SetText(std::to_string(currentLevel));
    panel.m_Points->SetText(fmt::format("{}/{}", progress.value, progress.needed));
    ShowProgress(*panel.m_ProgressBar, progress.value, progress.needed);
    panel.m_JumpBtn->SetVisible(!pass.HasAllLevels());

    // The list is filled with the indexes 0, 1, 2 and so on rather than with the levels, because
    // FillLevel needs the position to number the row: index 0 becomes level 1.
    std::vector<int> levels(pass.Levels().size());
    std::iota(levels.begin(), levels.end(), 0);
    panel.m_list->Fill<Row>(levels, Guard(this, [this](Row& row, const int& index) { FillLevel(row, index); }));
    if (!levels.empty()) panel.m_list->ScrollToItem(std::max(0, currentLevel - kLevelsBeforeCurrent), false, true);
}

// Needs a model and a valid index, which both callers check. The flags select page 0 or 1 of a
// controller; m_c2 and m_c3 are negated, so their page 1 means "not reached yet" and "pass not
// paid".
void UIBattlePassWindow::FillLevel(Row& row, int index) {
    const BattlePassActivityModel& pass = *mBattlePassModel;
    const Level& level = pass.Levels()[index];
    row.SetName(std::to_string(index + 1));
    row.m_Level->SetText(std::to_string(index + 1));
    row.m_c1->SetSelectedIndex(index + 1 == currentLevel);
    row.m_c2->SetSelectedIndex(!pass.HasReached(level));
    row.m_c3->SetSelectedIndex(!pass.hasPaid);
    row.m_c4->SetSelectedIndex(level.paid_item2_id() != 0);
    // Both paid items are shown with the same type and the same points, so they share one claim:
    // taking one marks the other as claimed too.
    ShowReward(*row.m_Free, level.free_item_id(), level.free_item_num(), level, protocol::AbpatFree);
    ShowReward(*row.m_Paid1, level.paid_item1_id(), level.paid_item1_num(), level, protocol::AbpatPay);
    if (level.paid_item2_id() != 0)
        ShowReward(*row.m_Paid2, level.paid_item2_id(), level.paid_item2_num(), level, protocol::AbpatPay);
}

void UIBattlePassWindow::ShowReward(lobby::UI_BattlePass_Reward& reward, uint32_t itemId, uint32_t count,
                                    const Level& level, AwardType type) {
    using State = lobby::UI_BattlePass_Reward::Page_c1;
    const BattlePassActivityModel& pass = *mBattlePassModel;
    const uint32_t needed = level.need_score_num();
    const bool isOpen = type == protocol::AbpatFree || pass.hasPaid;
    // The order of the tests matters, since a claimed level is also a reached one. With 350
    // points, a free reward at 300 is claimable, or claimed once it is on the list. A paid reward
    // at 300 stays on `ahead` until the pass is paid for, whatever the points.
    reward.m_c1->SetSelectedPage(isOpen && IsClaimed(pass, type, needed) ? State::claimed
                                 : isOpen && pass.HasReached(level)      ? State::claimable
                                                                         : State::ahead);
    const auto item = CommonItemData::CreateCommonItemData(static_cast<int>(itemId), static_cast<int>(count));
    reward.m_Item->SetUrl("");  // removes the previous item with its click listeners
    if (!item) return;
    reward.m_Item->SetUrl(item->CommonItemViewUrl());
    dynamic_cast<ICommonItemView&>(*reward.m_Item->Content()).SetCommonItemData(item);
    // Only a free reward that isn't a ship still opens its tips on a tap. For the others the tap
    // leads to OnRewardClick alone.
    const bool keepsTips = type == protocol::AbpatFree && item->ItemType() != protocol::ITEM_TYPE_Ship;
    // Captures the type and the points rather than the level, so that the tap looks at the state
    // of the pass at that time and not at the time the row was filled.
    SetClick(reward.m_Item->Content(), keepsTips, Guard(this, [this, type, needed] { OnRewardClick(type, needed); }));
}

// --- Claims

const UIBattlePassWindow::Level* UIBattlePassWindow::FindLevel(uint32_t neededPoints) const {
    const auto& levels = mBattlePassModel->Levels();
    return FindEntry(levels, neededPoints, &Level::need_score_num);
}

// Sorts a tap into four outcomes: a toast for a reward already claimed, a purchase pop-up for a
// paid reward without the pass, a toast for a level not reached, and otherwise a claim request.
void UIBattlePassWindow::OnRewardClick(AwardType type, uint32_t neededPoints) {
    if (!mBattlePassModel) return;
    const BattlePassActivityModel& pass = *mBattlePassModel;
    // std::cmp_greater_equal compares the true values even if one type is signed and the other is
    // not. A plain comparison could turn a negative number into a huge unsigned one.
    const bool isReached = std::cmp_greater_equal(pass.points, neededPoints);
    if (IsClaimed(pass, type, neededPoints)) return Toast::ShowLocId("LOC_BATTLEPASS_REWARD_HAS_CLAIMED");
    if (type == protocol::AbpatPay && !pass.hasPaid) {
        const auto buy = Guard(this, &UIBattlePassWindow::BuyPass);
        // The compare window has a button that claims the free reward, so it is used only if that
        // reward can be claimed now. With 350 points and the level at 300 unclaimed, it opens; if
        // the free reward is already taken, or the player has 200 points, the tip window opens
        // instead.
        if (isReached && !IsClaimed(pass, protocol::AbpatFree, neededPoints)) {
            UIWindowManager::Instance().ShowWindow<UIBattlePassCompareWindow>(
                Guard(this, [this, neededPoints, buy](UIBattlePassCompareWindow* window) {
                    // Has to come before SetRewards, which sums the paid rewards up to the points
                    // stored here.
                    window->SetFreeRewardInfo(mBattlePassModel->activityId, neededPoints);
                    window->SetRewards(*mBattlePassModel, neededPoints);
                    window->OnClickPurchaseBattlePassBtn = buy;
                }));
        } else {
            UIWindowManager::Instance().ShowWindow<UIBattlePassRewardTipWindow>(
                Guard(this, [this, neededPoints, buy](UIBattlePassRewardTipWindow* window) {
                    window->SetRewards(*mBattlePassModel, neededPoints);
                    window->OnClickPurchaseBtn = buy;
                }));
        }
        return;
    }
    if (!isReached) return Toast::ShowLocId("LOC_BATTLEPASS_LEVEL_NOT_ENOUGH");
    // Nothing is marked as claimed here. The row changes only when the service reports the award
    // and OnAward runs.
    Service<BattlePassService>().SendTakeActivityBattlePassPointAwardReqMsg(pass.activityId, type,
                                                                            static_cast<int>(neededPoints));
}

// Runs for awards requested by this window and by the compare window, as both go through the same
// service. Points that match no level of this pass, and other award types, are ignored.
void UIBattlePassWindow::OnAward(AwardType type, int neededPoints) {
    const Level* level = mBattlePassModel ? FindLevel(static_cast<uint32_t>(neededPoints)) : nullptr;
    if (!level || (type != protocol::AbpatFree && type != protocol::AbpatPay)) return;
    RewardSums reward;
    if (type == protocol::AbpatFree) AddFreeReward(reward, *level);
    else AddPaidReward(reward, *level);
    // Refills just the row of this level. RefreshView would also scroll the list back to the
    // current level and lose the player's place. Comparing addresses works because FindLevel
    // returns a pointer into the same Levels().
    for (int i = 0; i < mBattlePassModel->Levels().size(); ++i)
        if (auto* row = dynamic_cast<Row*>(mMain->m_Reward_Panel->m_list->ItemAt(i));
            row && &mBattlePassModel->Levels()[i] == level)
            FillLevel(*row, i);
    UIClaimItemsWindow::Show(ItemsOf(reward));
}

// --- Purchases

void UIBattlePassWindow::BuyPass() {
    // Also stops a late tap from a pop-up that was opened before the pass was paid for.
    if (!mBattlePassModel || mBattlePassModel->hasPaid) return;
    UIWindowManager::Instance().ShowWindow<UIBattlePassPurchaseWindow>(
        Guard(this, [this](UIBattlePassPurchaseWindow* window) {
            const BattlePassActivityModel& pass = *mBattlePassModel;
            const int levels = pass.Levels().size();
            // `rewards` covers all levels of the pass and `owned` those up to the current one.
            // With 50 levels and the player at level 12, the counts are 50 and 12, and SetActivity
            // below gets the 38 that are left.
            const RewardSums rewards = PaidRewards(pass, levels), owned = PaidRewards(pass, currentLevel);
            const ActivityInfo* activity = Service<ActivityService>().GetActivityInfo(pass.activityId);
            const bool isClosed = activity && activity->IsCloseNotEnd();  // players can no longer earn levels
            window->OnPurchaseBattlePassSuccess.Add(this, &UIBattlePassWindow::RefreshView);
            window->OnAdvancedBattlePassPurchased.Add(this, [this] { OnRefreshMenuView.Raise(); });
            window->SetActivity(pass.activityId, levels - currentLevel);
            window->SetAdvanceRewards(ExtraRewards(pass), rewards, owned);
            // Once play is closed, the normal offer lists only the rewards of levels already
            // reached, while the advanced offer above still gets the full sums.
            window->SetNormalRewards(isClosed ? owned : rewards, owned);
        }));
}

void UIBattlePassWindow::BuyLevels() {
    if (!mBattlePassModel || !mBattlePassModel->hasPaid || mBattlePassModel->HasAllLevels()) return;
    UIWindowManager::Instance().ShowWindow<UIBattlePassBuyLevelWindow>(
        Guard(this, [this](UIBattlePassBuyLevelWindow* window) {
            const BattlePassActivityModel& pass = *mBattlePassModel;
            const int left = pass.Levels().size() - currentLevel;
            window->OnPurchaseLevelSuccess.Add(this, [this] {
                // Updates currentLevel and the rows of this window first; the event then lets the
                // menu redraw its own row.
                RefreshView();
                OnRefreshMenuView.Raise();
            });
            window->SetActivity(pass.activityId, left);
            // The three offers start from the same current level and differ in the number of
            // levels. At level 12 of 50 they ask for 1, 10 and 38.
            window->SetOneLevelRewards(AllRewards(pass, currentLevel, 1));
            window->SetTenLevelRewards(AllRewards(pass, currentLevel, 10));
            window->SetAllLevelRewards(AllRewards(pass, currentLevel, left));
        }));
}

void UIBattlePassWindow::Jump() {
    UITaskWindow::Open(protocol::TaskDwtDaily);
    Hide();
}

// Also lets the player scroll the levels by a swipe that begins on the names of the two rows.
void UIBattlePassWindow::ScrollLevels(ui::EventContext& context) const {
    // Stops the panel itself from moving with the finger. The touch then goes to the list's scroll
    // pane, if the pane accepts it.
    context.PreventDefault();
    ui::ScrollPane* levels = mMain->m_Reward_Panel->m_list->GetScrollPane();
    if (levels->Takes(context)) ui::Touches::Instance().GiveTo(levels, context.touchId);
}

WINDOW(UIBattlePassWindow, .fullScreen = true)
