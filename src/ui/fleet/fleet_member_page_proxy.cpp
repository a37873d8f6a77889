/*
 * Loads a fleet's members and prepares the texts and page numbers that their rows show. SetFleet
 * and Reload lead to RefreshMembers, which sends a request only if mNeedReSendMemberReq is set,
 * joins the members with their player cards and raises OnUpdateMemberList. Changes to the player's
 * own row, such as a check-in or a new position, are made in the model and redrawn without a
 * request. While the page is shown, successful fleet actions trigger a full reload.
 */
#include "ui/fleet/fleet_member_page_proxy.h"

#include <algorithm>

#include "config/fleet_activity_task_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/task_target_raw.h"
#include "config/task_types.h"
#include "framework/time_manager.h"
#include "protocol/fleet/fleet_activity.pb.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "protocol/player/player_card.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/local_cache_service.h"
#include "services/profile/own_player.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"

namespace {

// Finds the check-in task through two config tables: the task id leads to its row, and the row's
// target to the type. Tasks without a config row are skipped, and without a check-in task the
// result is false.
bool HasCheckedIn(const protocol::FleetMemberActivity& activity) {
    for (const auto& task : activity.tasks()) {
        const auto* row = fleet_activity_task_raw::GetData(static_cast<int>(task.task_base().task_id()));
        const auto* target = row ? task_target_raw::GetData(row->target) : nullptr;
        if (target && target->type == static_cast<int>(TaskType::FleetCheckin)) return task.is_finished();
    }
    return false;
}

}  // namespace

void FleetMemberPageProxy::RegisterMessageOnShow() {
    // Reload the list if the page was hidden while it was loading.
    if (std::exchange(mIsLoading, false)) mNeedReSendMemberReq = true;
    auto& fleets = Service<FleetService>();
    // These actions change members, positions or activity, so the whole list is loaded again. A
    // refused action changes nothing and needs no request.
    const auto reloadAfterSuccess = [this](const auto& answer) {
        if (answer.ret() == protocol::RcOk) Reload();
    };
    Listen(fleets.OnKickFleetMemberAckMsgRsp, reloadAfterSuccess);
    Listen(fleets.OnHandleFleetPosAckMsgRsp, reloadAfterSuccess);
    Listen(fleets.OnFleetChangeLeaderAckMsgRsp, reloadAfterSuccess);
    Listen(fleets.OnFleetMemberCheckinAckMsgRsp, reloadAfterSuccess);
    // Only the player's own position has changed, so the row is updated in place. There may be no
    // such row, for instance before the members are loaded.
    Listen(fleets.OnPlayerFleetPosChgNtfMsgRsp, [this](const protocol::PlayerFleetPosChgNtfMsg& notice) {
        if (!CurrentPlayerMember()) return;
        CurrentPlayerMember()->MemberInfo.set_pos(notice.pos());
        RedrawPlayer();
    });
    // Only an accepted application adds a member, so a refusal does not reload the list.
    Listen(fleets.OnHandleFleetApplyInfoRsp, [this](const protocol::HandleFleetApplyInfoAckMsg& answer) {
        if (answer.ret() == protocol::RcOk && answer.vote()) Reload();
    });
}

void FleetMemberPageProxy::SetFleet(const protocol::FleetInfo& fleet) {
    if (mModel.FleetInfo && mModel.FleetInfo->id() != fleet.id()) {
        // Drops the old fleet's members at once, so they are not shown under the new fleet while
        // it loads. During this Raise the model has no FleetInfo, so listeners must not call
        // FleetInfo().
        mModel = {};
        mNeedReSendMemberReq = true;
        OnUpdateMemberList.Raise();
    }
    mModel.FleetInfo = fleet;
    // Must be set before RefreshMembers, because SetItemModel chooses the row's page by it.
    mIsInFleet = Service<UserService>().Data().FleetId() == fleet.id();
    RefreshMembers();
}

void FleetMemberPageProxy::Reload() {
    mNeedReSendMemberReq = true;
    RefreshMembers();
}

Task<> FleetMemberPageProxy::RefreshMembers() {
    // The flag is cleared before the request, so a second call during loading does nothing unless
    // something has asked for a reload again. With no fleet yet, the exchange is not reached and
    // the flag stays set for the first SetFleet.
    if (!mModel.FleetInfo || !std::exchange(mNeedReSendMemberReq, false)) co_return;
    mIsLoading = true;
    const BusyIndicator busy;
    const int fleetId = mModel.FleetInfo->id();
    const auto answer = co_await AskServer(Service<FleetService>().SendLoadFleetMemberReqMsg(fleetId));
    if (answer) {
        std::vector<uint64_t> ids;
        for (const protocol::FleetMemberInfo& member : answer->members().member()) ids.push_back(member.player_id());
        const LocalCacheService::Cards cards = co_await Service<LocalCacheService>().LoadNewestCards(ids);
        // SetFleet may have run during either wait. The answer is then for the wrong fleet and is
        // dropped. mIsLoading is left alone, because it now belongs to the new fleet's request.
        if (fleetId != mModel.FleetInfo->id()) co_return;  // the player has changed fleets
        // Done only after the cards have arrived. From here to the Raise nothing waits, so the
        // page keeps the old list until the new one is complete.
        TakeMembers(*answer);
        for (const Row& row : mModel.MemberList)
            for (const LocalCacheService::Card& card : cards)
                if (card->CardInfo.brief().id() == row->MemberInfo.player_id()) row->PlayerCardInfo = card;
        if (cards.empty()) Toast::ShowLocId("LOC_NETWORK_UNSTABLE");
        // With 30 members and 28 cards, the page shows 28 rows and the flag is set again.
        mNeedReSendMemberReq = cards.size() < ids.size();  // if members are missing, load them on the next visit
        // Must come before SetItemModel, which reads the card without checking it.
        std::erase_if(mModel.MemberList, [](const Row& row) { return !row->PlayerCardInfo; });
        for (const Row& row : mModel.MemberList) SetItemModel(*row);
        OnUpdateMemberList.Raise();
    } else {
        // Nothing is replaced after a failed request; the next SetFleet or Reload sends it again.
        mNeedReSendMemberReq = true;
    }
    mIsLoading = false;
}

void FleetMemberPageProxy::TakeMembers(const protocol::LoadFleetMemberAckMsg& answer) {
    mModel.MemberList.clear();
    for (const protocol::FleetMemberInfo& member : answer.members().member()) {
        const Row& row = mModel.MemberList.emplace_back(std::make_shared<FleetMemberPageModel::FleetMemberItemModel>());
        row->MemberInfo = member;
        const auto& activities = answer.members_activity().member_activity();
        const auto own = std::ranges::find(activities, member.player_id(), &protocol::FleetMemberActivity::player_id);
        // A member without an activity entry keeps an empty one and so counts as not checked in.
        if (own != activities.end()) row->MemberActivityInfo = *own;
        row->IsPlayer = member.player_id() == OwnPlayerId();
        // Worked out for the player alone; for other members it stays false.
        row->IsPlayerChecked = row->IsPlayer && HasCheckedIn(row->MemberActivityInfo);
        if (row->IsPlayer) mModel.CurrentPlayerMember = row;
    }
    // Sorts in descending order, and true is greater than false, so the player comes first
    // whatever the time. If the player left at 100 and others at 200 and 300, the order is player,
    // 300, 200. Members with equal times keep the order of the answer.
    std::ranges::stable_sort(mModel.MemberList, std::greater(),
                             [](const Row& row) { return std::pair(row->IsPlayer, row->MemberInfo.leave_time()); });
}

void FleetMemberPageProxy::SetItemModel(FleetMemberPageModel::FleetMemberItemModel& row) const {
    enum { kOwnFleet, kOtherFleet, kMayCheckIn = 4 };
    // The check-in page needs a cooldown below 0; at exactly 0 the player still has to wait.
    const bool mayCheckIn =
        mIsInFleet && row.IsPlayer && !row.IsPlayerChecked && Service<FleetService>().GetCheckInCoolDownLeftTime() < 0;
    row.C1Index = mayCheckIn ? kMayCheckIn : mIsInFleet ? kOwnFleet : kOtherFleet;
    row.PowerText = Loc("LOC_POWER") + " " + Utils::ToThousand(row.PlayerCardInfo->PlayerPower());

    // For a leave time of 0 this difference is meaningless, as it is the whole server time. That
    // is why isJustGone is tested first below.
    const int64_t away = ServerNow() - row.MemberInfo.leave_time();
    const bool isJustGone = row.MemberInfo.leave_time() == 0;
    if (row.MemberInfo.online()) {
        row.OnlineC1Index = 0;
        row.OnlineText = Loc("LOC_ONLINE");
    } else {
        // The limits are inclusive: exactly one day away gives page 1, exactly three days page 2,
        // and four days page 3.
        row.OnlineC1Index = isJustGone || away <= kSecondsOfDay ? 1 : away <= 3 * kSecondsOfDay ? 2 : 3;
        row.OnlineText = isJustGone ? Loc("LOC_JUST_MOMENT_AGO")
                                    : HotfixUtils::TimeToStringWithPostfix(away, Loc("LOC_AGO"),
                                                                           TimeToStringType::ApproximatelyTime);
    }
}

// Checks in for today. The list is reloaded later, when the server has updated the fleet's stars.
Task<> FleetMemberPageProxy::PlayerCheck() {
    if (!CurrentPlayerMember() || CurrentPlayerMember()->IsPlayerChecked) co_return;
    // The refusal is passed on so that the cooldown code can show its own toast; other errors get
    // the message box.
    const auto answer = co_await AskServer(Service<FleetService>().SendFleetMemberCheckinReqMsg(), OnRefusal::PassOn);
    if (!answer) co_return;
    if (answer->ret() == protocol::RcFleetCheckinCd) co_return Toast::ShowLocId("LOC_ALLIANCE_CHECKIN_TIP");
    using Answer = protocol::FleetMemberCheckinAckMsg;
    if (CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(answer->ret(), "LOC_ERROR")) co_return;
    // Checked again because SetFleet may have emptied the model for another fleet during the
    // request.
    if (!CurrentPlayerMember()) co_return;
    // Marks the check-in locally, so the row leaves the check-in page without waiting for a
    // reload.
    CurrentPlayerMember()->IsPlayerChecked = true;
    RedrawPlayer();
}

void FleetMemberPageProxy::RedrawPlayer() {
    // A running load will redraw the list itself. The card can be missing because RefreshMembers
    // removes a row without a card from the list, while CurrentPlayerMember still points to it.
    if (mIsLoading || !CurrentPlayerMember()->PlayerCardInfo) return;
    SetItemModel(*CurrentPlayerMember());
    OnUpdateMemberList.Raise();
}
