/*
 * Runs the page of one tournament: its phase and countdown, the group's ranking, and the rewards
 * for points and rank. SetData stores the tour in mTourInfo, and ShowTournament redraws the page
 * from it. A repeating timer calls ShowPhase and, when the phase changes, redraws the page and
 * reloads the tour. Claims go to the server and, after a good answer, show the items and redraw.
 * RefreshRankList waits for the names, so the list can be filled later than the rest of the page.
 */
#include "ui/tournaments/tournament_info_window.h"

#include <algorithm>

#include "config/loc.h"
#include "config/localized_units.h"
#include "config/special_action_info_raw.h"
#include "engine/ui/loader.h"
#include "engine/ui/scroll_pane.h"
#include "items/activity_goods.h"
#include "items/common_item_data.h"
#include "protocol/task/task_updates.pb.h"
#include "rules/tournament_groups.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/portal_window.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/lobby/UI_Tournament_GroupReward.h"
#include "ui/lobby/UI_Tournament_PointsReward.h"
#include "ui/lobby/UI_Tournaments_Info_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/modes/battle_mode_window.h"
#include "ui/profile/change_name_window.h"
#include "ui/raid/raid_window.h"
#include "ui/special_action/level_select_window.h"
#include "ui/tournaments/global_rank_window.h"
#include "ui/tournaments/introduction_window.h"
#include "ui/tournaments/tournament_list_window.h"

namespace {

constexpr uint32_t kRenameTask = 1;  // id of the achievement for choosing a name
// Used for the Spider type, whose destination ignores the config's special_action_id.
constexpr int kActionOfHunt = 20;

UILobbyTopBarWindow* SharedTopBar() { return UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>(); }

void Append(CommonItemList& items, const CommonItemList& more) { items.insert(items.end(), more.begin(), more.end()); }

// In the new players' tournament, the last reward is earned by choosing a name.
bool IsForName(const TourInfo& tour, int index) {
    // With 5 rewards this is index 4. Group() must not be null for a rookie tour.
    return tour.IsRookie() && index == tour.Group()->points_rewards_size() - 1;
}

}  // namespace

std::string UITournamentInfoMainWindow::BackPageUrl() const {
    const auto& windows = UIWindowManager::Instance();
    // The list is worth returning to only if it offers a choice; with one tournament or none, the
    // way back is the lobby.
    return Service<ActivityService>().GetTournamentsActivityInfos().size() > 1
               ? windows.GetUrl<UITournamentListWindow>()
               : windows.GetUrl<UILobbyWindow>();
}

void UITournamentInfoMainWindow::Init() {
    UINavigationWindow::Init();
    mTopBar.SetLocId(Guard(this, &UITournamentInfoMainWindow::Back));
    mMain->m_Background->Load();
    mMain->m_Button_Info->onClick.Add(this, &UITournamentInfoMainWindow::OnButtonInfoClick);
    mMain->m_Button_Go->onClick.Add(this, &UITournamentInfoMainWindow::OnButtonGoClick);
    mMain->m_Button_ClaimAll->onClick.Add(this, [this] { OnButtonClaimAllClick(); });
    // The button for the global ranking sits on the shared bar, not on this page, so
    // ShowTournament and OnHide switch it on and off.
    if (auto* bar = SharedTopBar())
        bar->AddGlobalRankClickEvent(Guard(this, &UITournamentInfoMainWindow::OnGlobalLeaderBoardClick));
}

void UITournamentInfoMainWindow::OnShow() {
    UINavigationWindow::OnShow();
    Listen(Service<TaskService>().OnUpdateAchievementTasksNtfMsgRsp,
           &UITournamentInfoMainWindow::OnUpdateAchievementTasksNtfMsgRsp);
    Listen(Service<UserService>().OnChangeNameRsp, &UITournamentInfoMainWindow::OnChangeNameRsp);
    mMain->m_RankList->GetScrollPane()->SetShareY(0);
    Every(1000, &UITournamentInfoMainWindow::OnTimerUpdate);
    // Redraws a page that is shown again with the tour it already holds; if there is none yet,
    // SetData does the drawing.
    if (mTourInfo) ShowTournament();
}

void UITournamentInfoMainWindow::OnHide() {
    UINavigationWindow::OnHide();
    if (auto* bar = SharedTopBar()) bar->SetGlobalRankActive(false);
}

void UITournamentInfoMainWindow::SetData(std::any tour) {
    const auto* received = std::any_cast<TournamentService::Tour>(&tour);
    // ShowTournament and the button handlers dereference the config, so incomplete data is dropped
    // and the earlier tour kept.
    if (!received || !*received || !(*received)->ActivityInfo || !(*received)->ActivityInfoConfig) return;
    mTourInfo = *received;
    ShowTournament();
}

void UITournamentInfoMainWindow::ShowTournament() {
    // ActivityInfo is null when the tournament is over.
    if (!mTourInfo->ActivityInfo) return;
    const auto& config = *mTourInfo->ActivityInfoConfig;
    Service<ActivityService>().ReadActivityEventRedDotSerialization(config.activity_id());
    if (auto* bar = SharedTopBar()) bar->SetGlobalRankActive(!mTourInfo->IsRookie());
    mTopBar.SetTitle(FindPublishedText(config.name()));
    mMain->m_Picture->SetUrl(config.bg());
    mMain->m_TournametsDesc->SetText(FindPublishedText(config.desc()));
    mMain->m_LimitDesc->SetText(config.limit_desc().empty() ? "" : FindPublishedText(config.limit_desc()));
    mMain->m_c2->SetSelectedIndex(!config.limit_desc().empty());
    ShowPhase();
    // Must run before RefreshPointsRewardList, which enables the button to claim everything from
    // these entries. RefreshRankList builds them again once the names are there.
    MakeGroupRanks();
    RefreshRankList();
    RefreshPointsRewardList();
}

// --- Time

void UITournamentInfoMainWindow::ShowPhase() {
    using Phase = Layout::Page_c1;
    const ActivityInfo& activity = *mTourInfo->ActivityInfo;
    const bool canClaim =
        activity.IsCloseNotEnd() && Service<TournamentService>().IsTourInfoHasGroupRewardClaim(*mTourInfo);
    // The first match wins. After closing, a player with a group reward to claim sees the claim
    // page even while the global ranking still runs. Without one, a global time left of 1 selects
    // the global page and 0 selects over. A rookie tour stays on the claim page.
    mMain->m_c1->SetSelectedPage(activity.IsActive()                     ? Phase::open
                                 : canClaim || mTourInfo->IsRookie()     ? Phase::claim
                                 : mTourInfo->GlobalCloseLeftTime() >= 1 ? Phase::global
                                                                         : Phase::over);
    mMain->m_CountDown->SetText(
        HotfixUtils::TimeToLocString(activity.IsActive() ? activity.CloseLeftTime() : activity.EndLeftTime()));
    mMain->m_GlobalTips->SetText(HotfixUtils::TimeToLocString(
        mMain->m_c1->SelectedPage() == Phase::global ? mTourInfo->GlobalCloseLeftTime() : activity.EndLeftTime()));
}

// When a ranking has closed, loads the final ranks from the server.
void UITournamentInfoMainWindow::OnTimerUpdate() {
    if (!mTourInfo) return;
    // ActivityInfo can become null while the page is open, so this check comes before ShowPhase,
    // which dereferences it.
    if (!mTourInfo->ActivityInfo || mTourInfo->ActivityInfo->EndLeftTime() < 1) return GoToLobby();
    const auto before = mMain->m_c1->SelectedPage();
    ShowPhase();
    // A tick that stays in the same phase ends here, so the server is asked when the phase changes
    // and not on every tick.
    if (mMain->m_c1->SelectedPage() == before) return;
    ShowTournament();
    const auto show = [this](const TournamentService::Tour& tour) {
        if (tour && tour == mTourInfo && VisibleInHierarchy()) ShowTournament();
    };
    Service<TournamentService>().SendLoadTourInfoReqMsg(mTourInfo->TourId, Guard(this, show));
}

void UITournamentInfoMainWindow::GoToLobby() { UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>(); }

// --- The group's ranking

void UITournamentInfoMainWindow::MakeGroupRanks() {
    const auto* group = mTourInfo->Group();
    mGroupRankListItemInfos = MakeRankList(mTourInfo->GroupRank);
    for (RankListItemInfo& place : mGroupRankListItemInfos) {
        SetReward(place, group ? GetRankRewardRaw(*group, place.Rank) : nullptr);
        place.IsClaimed = place.IsPlayer && mTourInfo->ClaimedGroupRankReward;
        // Needs all of these: the player's own row, a reward not yet claimed, an activity that is
        // no longer active, and items for that rank.
        place.IsAvaClaim = place.IsPlayer && !mTourInfo->ClaimedGroupRankReward && mTourInfo->ActivityInfo &&
                           !mTourInfo->ActivityInfo->IsActive() && !place.Rewards.empty();
        if (place.IsPlayer) mMain->m_RankItemMy->SetItem(place, true);
    }
    // A player who is not in the ranking has no row of their own to show.
    mMain->m_RankItemMy->SetVisible(std::ranges::any_of(mGroupRankListItemInfos, &RankListItemInfo::IsPlayer));
}

Task<> UITournamentInfoMainWindow::RefreshRankList() {
    // Remembers which tour the wait began with. If SetData replaces it meanwhile, this result is
    // dropped and the new tour's refresh fills the list.
    const TournamentService::Tour tour = mTourInfo;
    {
        const BusyIndicator busy;
        co_await tour->RefreshNames();
    }
    if (tour != mTourInfo) co_return;
    MakeGroupRanks();
    mMain->m_Nobody->SetVisible(mGroupRankListItemInfos.empty());
    ShowRanks(*mMain->m_RankList, mGroupRankListItemInfos,
              Guard(this, [this](int reward) { GroupRewardListClickCallback(reward); }));
}

Task<> UITournamentInfoMainWindow::GroupRewardListClickCallback(int rewardId) {
    if (!co_await AskServer(Service<TournamentService>().SendTakenGroupRankAwardReqMsg(mTourInfo->TourId, rewardId)))
        co_return;
    ShowClaimedRewards({}, 0, rewardId);
    ShowTournament();
}

void UITournamentInfoMainWindow::OnChangeNameRsp(protocol::RetCode retCode) {
    if (retCode != protocol::RcOk || !mTourInfo) return;
    // Puts the new name in the player's own row at once; the list follows after the names are
    // refreshed.
    MakeGroupRanks();
    RefreshRankList();
}

// --- Rewards for points

UITournamentInfoMainWindow::PointsState UITournamentInfoMainWindow::StateOf(int index) const {
    const auto& row = mTourInfo->Group()->points_rewards(index);
    // Checked first, since a claimed reward can still meet the conditions below.
    if (std::ranges::count(mTourInfo->TourPointRewardInfo.taken_point_reward_cfg_id(),
                           static_cast<int>(row.points_reward_item_id())) > 0)
        return PointsState::Claimed;
    // This reward ignores the score and depends on the rename alone.
    if (IsForName(*mTourInfo, index))
        return Service<TournamentService>().IsRookieRenameFinished() ? PointsState::Due : PointsState::Rename;
    // For a reward at 500 points, a score of 499 is Short and 500 is Due.
    return mTourInfo->Score >= int64_t{row.need_points()} ? PointsState::Due : PointsState::Short;
}

// The rows hold indexes, not rewards, because StateOf and SetPointsReward need the position to
// tell the reward for the name from the others. A tour without a group gives an empty list.
void UITournamentInfoMainWindow::RefreshPointsRewardList() {
    const auto* group = mTourInfo->Group();
    std::vector<int> rows(group ? group->points_rewards_size() : 0);
    for (size_t i = 0; i < rows.size(); ++i) rows[i] = static_cast<int>(i);
    mMain->m_Score->SetText(Utils::ToThousand(mTourInfo->Score));
    mMain->m_PointsRewardList->Fill<lobby::UI_Tournament_PointsReward>(
        rows, Guard(this, &UITournamentInfoMainWindow::SetPointsReward));
    // A reward in the Rename state does not enable the button, as it cannot be claimed yet.
    mMain->m_Button_ClaimAll->SetEnabled(
        std::ranges::any_of(rows, [this](int index) { return StateOf(index) == PointsState::Due; }) ||
        std::ranges::any_of(mGroupRankListItemInfos, &RankListItemInfo::IsAvaClaim));
}

void UITournamentInfoMainWindow::SetPointsReward(lobby::UI_Tournament_PointsReward& entry, int index) {
    const auto& row = mTourInfo->Group()->points_rewards(index);
    const PointsState state = StateOf(index);
    entry.SetText(IsForName(*mTourInfo, index) ? Loc("LOC_TOURNAMENT_RENAME") : Utils::ToThousand(row.need_points()));
    // The number of the state picks the page, so the order of PointsState must match the pages of
    // m_c1.
    entry.m_c1->SetSelectedIndex(static_cast<int>(state));
    entry.onClick.Add(this, [this, index] { OnPointListItemClick(index); });
    const CommonItemList rewards = GoodsRewards(row.rewards(), row.rewards_in_temp_bag());
    entry.m_Reward->SetUrl(rewards.empty() ? "" : rewards.front()->CommonItemViewUrl());
    auto* view = dynamic_cast<ICommonItemView*>(entry.m_Reward->Content());
    if (!view) return;
    // Item tips are off where a tap already claims the reward or opens the name dialog; Short and
    // Claimed entries keep them.
    const bool tapIsForEntry = state == PointsState::Due || state == PointsState::Rename;
    view->SetCommonItemData(rewards.front());
    view->SetStyleType(ItemStyleType::Tournament);
    view->SetCommonItemTipsType(tapIsForEntry ? CommonItemTipsType::None : CommonItemTipsType::Default);
}

Task<> UITournamentInfoMainWindow::OnPointListItemClick(int index) {
    const PointsState state = StateOf(index);
    // Opening the dialog ends the tap, because Rename also fails the next check. Claiming takes
    // another tap after the rename.
    if (state == PointsState::Rename) UIWindowManager::Instance().ShowWindow<UIChangeNameWindow>();
    if (state != PointsState::Due) co_return;
    const int id = static_cast<int>(mTourInfo->Group()->points_rewards(index).points_reward_item_id());
    const bool isForName = IsForName(*mTourInfo, index);
    // The reward for the name travels in its own argument: id 7 is sent as an empty list and 7 if
    // it is for the name, otherwise as a list with 7 and then 0.
    const auto answer = co_await AskServer(Service<TournamentService>().SendTakePointAwardReqMsg(
        mTourInfo->TourId, isForName ? TournamentService::Ids() : TournamentService::Ids{id}, isForName ? id : 0));
    // The page may hold another tour by now, and the claimed ids would then be looked up in the
    // wrong group.
    if (!answer || answer->tour_id() != mTourInfo->TourId) co_return;
    ShowClaimedRewards({answer->point_award_cfg_id().begin(), answer->point_award_cfg_id().end()},
                       answer->rookie_rename_award_cfg_id(), 0);
    ShowTournament();
}

Task<> UITournamentInfoMainWindow::OnButtonClaimAllClick() {
    const auto* group = mTourInfo->Group();
    TournamentService::Ids points;
    int rename = 0, groupRank = 0;
    // Gathers what is due into one request: if rewards 3 and 4 are due for points and 9 for the
    // name, points holds 3 and 4 and rename is 9.
    for (int index = 0; group && index < group->points_rewards_size(); ++index) {
        if (StateOf(index) != PointsState::Due) continue;
        const int id = static_cast<int>(group->points_rewards(index).points_reward_item_id());
        if (IsForName(*mTourInfo, index)) rename = id;
        else points.push_back(id);
    }
    for (const RankListItemInfo& place : mGroupRankListItemInfos)
        if (place.IsAvaClaim) groupRank = place.RewardId;
    if (points.empty() && rename == 0 && groupRank == 0) co_return;
    const auto answer = co_await AskServer(
        Service<TournamentService>().SendTourTakenGroupAwardReqMsg(mTourInfo->TourId, points, rename, groupRank));
    if (!answer || answer->tour_id() != mTourInfo->TourId) co_return;
    // The items shown follow the ids in the answer, not those in the request.
    ShowClaimedRewards({answer->point_award_cfg_id().begin(), answer->point_award_cfg_id().end()},
                       answer->rookie_rename_award_cfg_id(), answer->group_rank_reward_cfg_id());
    ShowTournament();
}

// Finds the items for the ids in the tour's group and opens one window for all of them. Ids that
// match no row add nothing.
void UITournamentInfoMainWindow::ShowClaimedRewards(const TournamentService::Ids& points, int rename,
                                                    int groupRank) const {
    const auto* group = mTourInfo->Group();
    if (!group) return;
    CommonItemList items;
    // The test for a positive id comes before the cast to unsigned, so 0, which stands for no
    // reward, and negative ids match nothing.
    const auto appendPoints = [&](int id) {
        for (const auto& row : group->points_rewards())
            if (id > 0 && row.points_reward_item_id() == static_cast<uint32_t>(id))
                Append(items, GoodsRewards(row.rewards(), row.rewards_in_temp_bag()));
    };
    std::ranges::for_each(points, appendPoints);
    appendPoints(rename);
    for (const auto& row : group->group_rank_rewards())
        if (groupRank > 0 && row.rank_reward_item_id() == static_cast<uint32_t>(groupRank))
            Append(items, GoodsRewards(row.rewards()));
    UIClaimItemsWindow::Show(items);
}

void UITournamentInfoMainWindow::OnUpdateAchievementTasksNtfMsgRsp(
    const protocol::UpdateAchievementTasksNtfMsg& notice) {
    const auto isRename = [](const auto& task) { return task.task_base().task_id() == kRenameTask; };
    // A finished rename can turn the last reward from Rename to Due, which StateOf picks up when
    // the page is redrawn.
    if (mTourInfo && std::ranges::any_of(notice.tasks(), isRename)) ShowTournament();
}

// --- Other pages

void UITournamentInfoMainWindow::OnGlobalLeaderBoardClick() {
    if (mTourInfo) UIWindowManager::Instance().NavToShowWindow<UITournamentGlobalRankMainWindow>(mTourInfo);
}

void UITournamentInfoMainWindow::OnButtonInfoClick() {
    // Passes on the config pointer itself, because the introduction window casts to that type.
    if (mTourInfo)
        UIWindowManager::Instance().ShowWindow<UITournamentIntroductionMainWindow>(mTourInfo->ActivityInfoConfig);
}

void UITournamentInfoMainWindow::OnButtonGoClick() {
    if (!mTourInfo) return;
    const auto showAction = [](int id) {
        if (const auto* action = special_action_info_raw::GetData(id))
            UISpecialActionLevelSelectWindow::ShowOrOffer(*action);
    };
    const auto& config = *mTourInfo->ActivityInfoConfig;
    switch (config.sub_type()) {
        case protocol::TourType_Ymir:
        case protocol::TourType_LightningYmir: return showAction(static_cast<int>(config.special_action_id()));
        case protocol::TourType_Spider: return showAction(kActionOfHunt);
        case protocol::TourType_Raid: return UIPvpWindow::Open(UIPvpWindow::PageTableType::Battle);
        case protocol::TourType_ShipTrainning: return UIShipDevelopMainWindow::Open(nullptr);
        case protocol::TourType_Ships: return UIPortalWindow::Show(protocol::ItemSubMysteryShard);
        case protocol::TourType_Rookie: return UIWindowManager::Instance().NavToShowWindow<UIBattleModeWindow>();
        // Other types have no destination, so the button does nothing for them.
        default: break;
    }
}

WINDOW(UITournamentInfoMainWindow, .fullScreen = true)
