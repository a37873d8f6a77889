/*
 * Shows both fleets' points and rewards, the tasks of each side and the treasure box, and lets the
 * player claim what is due. OnShow draws everything from the data of FleetSiegeResult. A click on
 * a reward passes through IsDue and HasPermission before Claim sends the request, and afterwards
 * the affected part is drawn again from fresh data. IsDue thus decides both what is highlighted
 * and what can be claimed.
 */
#include "ui/siege/result_window.h"

#include "config/loc.h"
#include "services/profile/own_player.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_helper.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/common/common_message_box.h"
#include "ui/common/items/item_in_loader.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/toast.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/UI_Component_FleetSiege_BattleResult.h"
#include "ui/siege/UI_Component_FleetSiege_BattleReward.h"
#include "ui/siege/UI_Component_FleetSiege_BattleReward_Progress.h"
#include "ui/siege/UI_Component_FleetSiege_Task.h"
#include "ui/siege/fleet_rank_window.h"
#include "ui/siege/siege_team.h"
#include "ui/siege/siege_texts.h"
#include "ui/siege/treasure_box_window.h"

using namespace FleetSiegeResult;

namespace {

constexpr int kPointsBeyondRewards = 1000;  // length of the bar after the last reward, in points

bool IsOver() { return StageOfSiege() == protocol::FbstFinish; }

// Reaching the goal is not enough: rewards can be claimed only in the final stage, and once.
bool IsDue(const auto& info) { return IsOver() && info.isFinish && !info.isAward; }

ItemStateType StateOf(const auto& info) {
    // Tested first, because a claimed reward usually still counts as finished.
    if (info.isAward) return ItemStateType::Received;
    return IsDue(info) ? ItemStateType::Hint : ItemStateType::Normal;
}

// Tells the player why a claim is impossible, so callers only need to stop on false. Call it after
// IsDue; otherwise the message would also appear for rewards that can't be claimed yet.
bool HasPermission() {
    if (FleetSiegeHelper::CanTakeReward()) return true;
    CommonMessageBoxData()
        .SetLocId("LOC_SIEGE_MATCH_TIP", "LOC_SIEGE_REWARD_PREMISE", CommonMessageBoxType::ConfirmOkAndClose)
        .Show();
    return false;
}

// The rewards shown are those the caller passes in, not an answer from the server, and they appear
// only if the request succeeds.
Task<> Claim(Task<protocol::RetCode> request, CommonItemList rewards) {
    const BusyIndicator busy;
    if (co_await request == protocol::RcOk) UIClaimItemsWindow::Show(std::move(rewards));
}

void ShowFlag(siege::UI_Component_FleetSiege_FleetFlag& flag, const FleetInfo& fleet, bool isOpponent) {
    using Side = siege::UI_Component_FleetSiege_FleetFlag::Page_c_side;
    // GetFleetInfo leaves the name empty when there is no matched opponent. The player's own side
    // is never shown as missing.
    const bool isMissing = isOpponent && fleet.fleetName.empty();
    flag.m_c_side->SetSelectedPage(isMissing ? Side::nobody : isOpponent ? Side::opponent : Side::ally);
    flag.m_fleetName->SetText(isMissing ? Loc("LOC_SIEGE_NO_OPPONENT") : fleet.fleetName);
    flag.m_fleetNameShort->SetText(fleet.fleetNameShort);
}

// Draws one bar for each stretch between two rewards, plus one beyond the last. Costs of 100, 300
// and 600 give 0-100, 100-300, 300-600 and 600-1600. With 250 points, the second bar gets 150 of
// 200 and the last two get 0. The costs must ascend, or a bar's length would be negative.
void ShowStretches(ui::List& list, const FleetInfo& fleet, bool isOpponent) {
    using Bar = siege::UI_Component_FleetSiege_BattleReward_Progress;
    std::vector<std::pair<int, int>> stretches;
    int reached = 0;
    // The exchange yields the previous cost as the start of the stretch and stores this cost as
    // the start of the next.
    for (const RewardInfo& reward : fleet.rewardList)
        stretches.emplace_back(std::exchange(reached, reward.costPoint), reward.costPoint);
    stretches.emplace_back(reached, reached + kPointsBeyondRewards);
    list.Fill<Bar>(stretches,
                   Unguarded([isOpponent, point = fleet.point](Bar& bar, const std::pair<int, int>& stretch) {
                       bar.m_c_opponent->SetSelectedIndex(isOpponent);
                       bar.SetMax(static_cast<float>(stretch.second - stretch.first));
                       // Only the lower end is limited here: a stretch that has been passed gets a
                       // value above its maximum, such as 250 of 100.
                       bar.SetValue(static_cast<float>(std::max(0, point - stretch.first)));
                   }));
    if (!isOpponent) list.SetScale(-1, 1);  // the bars of the player's fleet grow to the left
}

}  // namespace

void UIFleetSiegeResultWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_backButton});
    // The casts give both elements the same type, which the braced list needs.
    for (ui::Object* way :
         {static_cast<ui::Object*>(mMain->m_up->m_rankIcon), static_cast<ui::Object*>(mMain->m_up->m_infoButton)})
        way->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIFleetSiegeFleetRankWindow>(); });
    mMain->m_down->m_btn_box->onClick.Add(this, [this] { OnClickBoxFunc(); });
}

void UIFleetSiegeResultWindow::OnShow() {
    UIWindow::OnShow();
    // Replaces the bar of an earlier show, so that it picks up the current stage.
    mResBar.emplace(*mMain->m_resBarList);
    for (const bool isOpponent : {false, true}) RefreshFleet(isOpponent);
    for (const bool isAttack : {false, true}) RefreshTaskList(isAttack);
    RefreshTreasueBox();
    // The result is used as a page index, so the order of the pages must match its values.
    mMain->m_up->m_c_witch_win->SetSelectedIndex(static_cast<int>(FleetSiegeHelper::WitchSideWins()));
    ShowSiegeRank(GetFleetInfo(false).rank, *mMain->m_up->m_rankIcon, *mMain->m_up->m_rank);
    CountDown(*mMain->m_up->m_countDown, {.until = EndOfStage()});
}

// --- Display

void UIFleetSiegeResultWindow::RefreshFleet(bool isOpponent) {
    using Row = siege::UI_Component_FleetSiege_BattleReward;
    const FleetInfo fleet = GetFleetInfo(isOpponent);
    auto& up = *mMain->m_up;
    auto& rewards = isOpponent ? *up.m_oppRewards : *up.m_allyRewards;
    ShowFlag(isOpponent ? *up.m_opponent : *up.m_ally, fleet, isOpponent);
    ShowStretches(*rewards.m_progress, fleet, isOpponent);
    rewards.m_point->SetText(ShortNumber(fleet.point));

    std::vector<RewardInfo> list = fleet.rewardList;
    // Matches the bars mirrored in ShowStretches: costs of 100, 300 and 600 are listed as 600,
    // 300, 100. It works on a copy, as the stretches need the ascending order.
    if (!isOpponent) std::ranges::reverse(list);
    rewards.m_list->Fill<Row>(list, Guard(this, [this, isOpponent](Row& row, const RewardInfo& info) {
                                  // The opponent's rewards are for display only. Their isAward
                                  // comes from the player's own result, so StateOf must not be
                                  // used for them.
                                  const ItemStateType state = isOpponent ? ItemStateType::Normal : StateOf(info);
                                  ShowRewardIn(*row.m_item, info.reward.empty() ? nullptr : info.reward.front(), state);
                                  row.m_point->SetText(ShortNumber(info.costPoint));
                                  row.m_c_opponent->SetSelectedIndex(isOpponent);
                                  row.m_c_take->SetSelectedIndex(info.isFinish);
                                  row.m_redPoint->SetVisible(state == ItemStateType::Hint);
                                  // The handler keeps its own copy of the reward, since the list
                                  // is local to this method. Filling the rows again after a claim
                                  // supplies the new state.
                                  if (!isOpponent) row.onClick.Add(this, [this, info] { OnClickPointFunc(info); });
                              }));
}

void UIFleetSiegeResultWindow::RefreshTaskList(bool isAttack) {
    using Row = siege::UI_Component_FleetSiege_Task;
    ui::List& list = isAttack ? *mMain->m_down->m_task_opponent : *mMain->m_down->m_task_ally;
    list.Fill<Row>(isAttack ? GetAttackTaskInfo() : GetDefenceTaskInfo(),
                   Guard(this, [this, isAttack](Row& row, const TaskInfo& info) {
                       const ItemStateType state = StateOf(info);
                       ShowRewardIn(*row.m_item, info.rewardList.empty() ? nullptr : info.rewardList.front(), state);
                       row.m_title->SetText(info.title);
                       row.m_desc->SetText(info.description);
                       // Progress beyond the goal is cut off, so 7 of 5 reads 5/5.
                       row.m_progress->SetText(fmt::format("{}/{}", std::min(info.progress, info.total), info.total));
                       row.m_c_finish->SetSelectedIndex(info.isFinish);
                       row.m_c_opponent->SetSelectedIndex(isAttack);
                       row.m_c_player->SetSelectedIndex(info.isPlayer);
                       row.m_player->SetData(*FindMemberOfSiege(OwnPlayerId()));
                       row.m_redPoint->SetVisible(state == ItemStateType::Hint);
                       row.onClick.Add(this, [this, info] { OnClickTaskFunc(info); });
                   }));
}

void UIFleetSiegeResultWindow::RefreshTreasueBox() {
    using Box = siege::UI_Button_FleetSiege_TreasureBox;
    const TaskInfo box = GetTreasureBoxInfo();
    // A claimed box may also be finished, so isAward is tested first. The ready page doesn't
    // depend on the stage: before the siege is over, a click on such a box only opens its window.
    mMain->m_down->m_btn_box->m_c_state->SetSelectedPage(box.isAward    ? Box::Page_c_state::taken
                                                         : box.isFinish ? Box::Page_c_state::ready
                                                                        : Box::Page_c_state::closed);
}

// --- Claiming

Task<> UIFleetSiegeResultWindow::OnClickPointFunc(RewardInfo reward) {
    if (!IsDue(reward) || !HasPermission()) co_return;
    co_await Claim(Service<FleetSiegeService>().RequestTakePointReward(reward.cid), reward.reward);
    for (const bool isOpponent : {false, true}) RefreshFleet(isOpponent);
}

Task<> UIFleetSiegeResultWindow::OnClickTaskFunc(TaskInfo task) {
    if (!IsDue(task) || !HasPermission()) co_return;
    co_await Claim(Service<FleetSiegeService>().RequestTakeTaskReward(task.cid), task.rewardList);
    // Both lists are rebuilt, because claiming a task can hide it and reveal the next one of its
    // chain.
    for (const bool isAttack : {false, true}) RefreshTaskList(isAttack);
}

Task<> UIFleetSiegeResultWindow::OnClickBoxFunc() {
    // Read at the time of the click, so the decision doesn't depend on what was last drawn.
    const TaskInfo box = GetTreasureBoxInfo();
    if (!IsDue(box)) {
        UIWindowManager::Instance().ShowWindow<UIFleetSiegeTreasureBoxWindow>();
        // The hint is only for a box that can no longer be earned. Before the end, or once it is
        // earned, the window opens without it.
        if (IsOver() && !box.isFinish) Toast::ShowLocId("LOC_SIEGE_LOSE_TIP");
        co_return;
    }
    if (!HasPermission()) co_return;
    co_await Claim(Service<FleetSiegeService>().RequestTakeTaskReward(box.cid), box.rewardList);
    RefreshTreasueBox();
}

WINDOW(UIFleetSiegeResultWindow, .layer = UILayerOrder::POP)
