// Founding, joining and leaving a fleet, with applications and invitations.
#include <algorithm>

#include "config/system_config.h"
#include "framework/storage/storage_keys.h"
#include "framework/time_manager.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/fleet/fleet_invitations.pb.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "services/account/custom_data_service.h"
#include "services/activities/activity_service.h"
#include "services/chat/chat_manager.h"
#include "services/fleet/fleet_service.h"
#include "services/player_waits.h"
#include "services/profile/local_cache_service.h"
#include "services/profile/own_player.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

// Edits a copy and hands it back through UpdateFleetInfo. Does nothing while UserService has no
// fleet. The answer cached in mData.Fleets keeps its old count.
void SetMemberCount(int count) {
    auto fleet = Service<UserService>().Data().FleetInfo;
    if (!fleet) return;
    fleet->set_member_cnt(count);
    Service<UserService>().UpdateFleetInfo(fleet);
}

}  // namespace

// The answers to creating and joining a fleet are only passed on. The player's state changes in
// the handlers of JoinFleetNtfMsg and PlayerLeaveFleetNtfMsg instead.
void FleetService::RegisterMembershipMessages() {
    PassOn(OnCreateFleetRsp);
    PassOn(OnPlayerJoinFleetRsp);
    PassOn(OnQuickJoinFleetAckMsgRsp);
    RegisterOnMessageReceived(&FleetService::OnJoinFleetNtfMsg);
    RegisterOnMessageReceived(&FleetService::OnPlayerFleetApplyRecordNtfMsg);
    RegisterOnMessageReceived(&FleetService::OnCancelPlayerApplyInfoAckMsg);
    PassOn(OnLoadFleetApplyInfoRsp);
    RegisterOnMessageReceived(&FleetService::OnHandleFleetApplyInfoAckMsg);
    RegisterOnMessageReceived(&FleetService::OnQueryFleetApplyInfoCntAckMsg);
    RegisterOnMessageReceived(&FleetService::OnFleetApplyInfoChangeNtfMsg);
    RegisterOnMessageReceived(&FleetService::OnLoadFleetInviationsAckMsg);
    RegisterOnMessageReceived(&FleetService::OnFleetInviationsAckMsg);
    RegisterOnMessageReceived(&FleetService::OnFleetInviationsChangeNtfMsg);
    RegisterOnMessageReceived(&FleetService::OnPlayerFleetInviationsAckMsg);
    RegisterOnMessageReceived(&FleetService::OnPlayerBeInviatedNtfMsg);
    RegisterOnMessageReceived(&FleetService::OnPlayerRefuseInviationAckMsg);
    RegisterOnMessageReceived(&FleetService::OnLoadFleetMemberAckMsg);
    PassOn(OnPlayerLeaveFleetAckMsgRsp);
    RegisterOnMessageReceived(&FleetService::OnPlayerLeaveFleetNtfMsg);
    RegisterOnMessageReceived(&FleetService::OnKickFleetMemberAckMsg);
}

// --- Joining

Reply<protocol::CreateFleetAckMsg> FleetService::SendCreateFleetReqMsg(const protocol::FleetInfo& fleet) {
    protocol::CreateFleetReqMsg request;
    *request.mutable_fleet_info() = fleet;
    return Send<protocol::CreateFleetAckMsg>(request);
}

Reply<protocol::JoinFleetAckMsg> FleetService::SendJoinFleetReqMsg(int fleetId, const std::string& applyMsg) {
    protocol::JoinFleetReqMsg request;
    request.set_fleet_id(fleetId);
    request.set_apply_msg(applyMsg);
    // Without a loaded player card the power stays unset, and the request is sent all the same.
    if (const auto& card = Service<UserService>().PlayerCardInfo())
        request.set_power(static_cast<int>(card->PlayerPower()));
    return Send<protocol::JoinFleetAckMsg>(request);
}

Reply<protocol::QuickJoinFleetAckMsg> FleetService::SendQuickJoinFleetReqMsg(int lang) {
    protocol::QuickJoinFleetReqMsg request;
    request.set_lang(lang);
    return Send<protocol::QuickJoinFleetAckMsg>(request);
}

// SetOwnFleet comes first, because TellOfNewFleet asks for the fleet by OwnFleetId. Two events
// follow: OnJoinFleetNtfMsgRsp at once, when the fleet's details may still be missing, and
// OnJoinFleetRsp once they have been loaded.
void FleetService::OnJoinFleetNtfMsg(const protocol::JoinFleetNtfMsg& notice) {
    protocol::FleetPlayerInfo member;
    member.set_fleet_id(notice.fleet_id());
    member.set_pos(notice.pos());
    SetOwnFleet(member);
    // The time may belong to the previous fleet, since LeaveOwnFleet does not reset it.
    mData.DismissTimestamp = 0;
    // A provisional value until the answer to the request below replaces it.
    mData.IsCanCheckIn = true;
    SendFleetMemberCanCheckinReqMsg().WithoutWaiting();  // the player may have checked in with another fleet today
    OnJoinFleetNtfMsgRsp.Raise(notice);
    TellOfNewFleet();
}

Task<> FleetService::TellOfNewFleet() {
    const auto reply = GetFleetInfo(OwnFleetId(), true);
    // Both branches await the same query; in a battle this happens without WhilePlayerWaits.
    const auto answer = co_await (ActivityService::IsInBattle ? reply : WhilePlayerWaits(reply));
    // The player may have left or changed fleets during the wait, so the id is compared with
    // OwnFleetId as it is now. If fleet 7 answers after the player has moved to fleet 9, no event
    // is raised. The chat channel is joined whatever the answer.
    if (answer && answer->ret() == protocol::RcOk && answer->fleet_info().id() == OwnFleetId())
        OnJoinFleetRsp.Raise(answer->fleet_info());
    ChatManager::Instance().Server().JoinFleetChannel();
}

// --- The player's applications

bool FleetService::IsInAppliedRecord(int fleetId) const {
    return std::ranges::count(mData.ApplyRecords.records(), fleetId, &protocol::PlayerFleetApplyRecord::fleet_id) > 0;
}

void FleetService::OnPlayerFleetApplyRecordNtfMsg(const protocol::PlayerFleetApplyRecordNtfMsg& notice) {
    *mData.ApplyRecords.add_records() = notice.record();
    OnPlayerFleetApplyRecordRsp.Raise(notice);
}

Reply<protocol::CancelPlayerApplyInfoAckMsg> FleetService::SendCancelPlayerApplyInfoReqMsg(int fleetId) {
    protocol::CancelPlayerApplyInfoReqMsg request;
    request.set_fleet_id(fleetId);
    return Send<protocol::CancelPlayerApplyInfoAckMsg>(request);
}

void FleetService::OnCancelPlayerApplyInfoAckMsg(const protocol::CancelPlayerApplyInfoAckMsg& answer) {
    auto& records = *mData.ApplyRecords.mutable_records();
    const auto found = std::ranges::find(records, answer.fleet_id(), &protocol::PlayerFleetApplyRecord::fleet_id);
    // RcFleetApplyNotFound counts as success: the server has no such application, so a record kept
    // here would go on showing the fleet as applied for in IsInAppliedRecord.
    const bool isGone = answer.ret() == protocol::RcOk || answer.ret() == protocol::RcFleetApplyNotFound;
    if (isGone && found != records.end()) records.erase(found);
    OnCancelPlayerApplyInfoAckMsgRsp.Raise(answer);
}

// --- Applications to the player's fleet

Reply<protocol::LoadFleetApplyInfoAckMsg> FleetService::SendLoadFleetApplyInfoReqMsg(int fleetId) {
    protocol::LoadFleetApplyInfoReqMsg request;
    request.set_fleet_id(fleetId);
    return Send<protocol::LoadFleetApplyInfoAckMsg>(request);
}

Reply<protocol::HandleFleetApplyInfoAckMsg> FleetService::SendHandleFleetApplyInfoReqMsg(int fleetId, uint64_t playerId,
                                                                                         bool agree) {
    protocol::HandleFleetApplyInfoReqMsg request;
    request.set_fleet_id(fleetId);
    request.set_player_id(playerId);
    request.set_vote(agree);
    return Send<protocol::HandleFleetApplyInfoAckMsg>(request);
}

void FleetService::OnHandleFleetApplyInfoAckMsg(const protocol::HandleFleetApplyInfoAckMsg& answer) {
    // SaveReadApplyRecord may have set the count to 0 before this answer arrives; the limit keeps
    // it there instead of at -1. The event below is the one a query raises, so a display of the
    // count needs no other.
    mData.ApplyNum = std::max(mData.ApplyNum - 1, 0);
    OnQueryFleetApplyInfoCntAckMsgRsp.Raise(mData.ApplyNum);
    OnHandleFleetApplyInfoRsp.Raise(answer);
}

Reply<protocol::QueryFleetApplyInfoCntAckMsg> FleetService::SendQueryFleetApplyInfoCntReqMsg(int fleetId,
                                                                                             uint32_t since) {
    protocol::QueryFleetApplyInfoCntReqMsg request;
    request.set_fleet_id(fleetId);
    request.set_apply_start_time(static_cast<int>(since));
    return SendUntilAnswered<protocol::QueryFleetApplyInfoCntAckMsg>(request);
}

void FleetService::OnQueryFleetApplyInfoCntAckMsg(const protocol::QueryFleetApplyInfoCntAckMsg& answer) {
    // A refused query leaves the count as it was, and listeners are told the old number again.
    if (answer.ret() == protocol::RcOk) mData.ApplyNum = answer.apply_info_cnt();
    OnQueryFleetApplyInfoCntAckMsgRsp.Raise(mData.ApplyNum);
}

// Marks the applications as read, both now and for the next login: the count drops to 0, and the
// current server time is saved as the start of the next count. With nothing unread, the stored
// time stays as it is and no save is made.
void FleetService::SaveReadApplyRecord() {
    if (mData.ApplyNum <= 0) return;
    mData.ApplyNum = 0;
    OnQueryFleetApplyInfoCntAckMsgRsp.Raise(0);
    // A reference, so an object made in the next line is kept in mData.
    auto& seen = mData.ApplyStartTimeSerialization;
    if (!seen) seen = std::make_shared<protocol::FleetApplyStartTimeSerialization>();
    // The fleet id goes with the time, because LoadWhatMembersHandle uses the time only for the
    // same fleet. After reading at 5000 in fleet 12, the next login in fleet 12 counts from 5000,
    // but a login in fleet 15 counts from 0.
    seen->set_fleet_id(OwnFleetId());
    seen->set_time(static_cast<uint32_t>(ServerNow()));
    Service<CustomDataService>().Set(GlobalDefine::FLEET_APPLY_START_TIME_CONFIG, seen);
    Service<CustomDataService>().Save();
}

// --- Invitations sent by the player's fleet

bool FleetService::IsFleetInvited(uint64_t playerId) const {
    const int64_t now = ServerNow();
    return std::ranges::any_of(mData.InvitationsToOthers, [=](const protocol::FleetInviateInfo& invitation) {
        // An invitation counts up to and including its last second: sent at 1000 with an expiry of
        // 600, it still counts at 1600 but not at 1601. Widening inviate_ts first makes the sum 64
        // bits wide.
        return invitation.be_inviated_player() == playerId &&
               int64_t{invitation.inviate_ts()} + SystemConfig::FleetInviteExpireTime >= now;
    });
}

Reply<protocol::LoadFleetInviationsAckMsg> FleetService::SendLoadFleetInvitaionsReqMsg() {
    return SendUntilAnswered<protocol::LoadFleetInviationsAckMsg>(protocol::LoadFleetInviationsReqMsg());
}

void FleetService::OnLoadFleetInviationsAckMsg(const protocol::LoadFleetInviationsAckMsg& answer) {
    LogRefusal(answer);
    mData.InvitationsToOthers.assign(answer.inviations().begin(), answer.inviations().end());
    OnLoadFleetInviationsAckMsgRsp.Raise(answer);
}

Reply<protocol::FleetInviationsAckMsg> FleetService::SendFleetInvitationsReqMsg(uint64_t playerId, bool) {
    protocol::FleetInviationsReqMsg request;
    request.set_be_inviated_player(playerId);
    return Send<protocol::FleetInviationsAckMsg>(request);
}

// The answer does not say whether an invitation was added or withdrawn, so reload the list.
void FleetService::OnFleetInviationsAckMsg(const protocol::FleetInviationsAckMsg& answer) {
    LogRefusal(answer);
    if (answer.ret() == protocol::RcOk) SendLoadFleetInvitaionsReqMsg().WithoutWaiting();
    OnFleetInviationsAckMsgRsp.Raise(answer);
}

void FleetService::OnFleetInviationsChangeNtfMsg(const protocol::FleetInviationsChangeNtfMsg& notice) {
    auto& invitations = mData.InvitationsToOthers;
    const auto found =
        std::ranges::find(invitations, notice.be_inviated_id(), &protocol::FleetInviateInfo::be_inviated_player);
    // A newer time makes IsFleetInvited count the invitation for longer. A player who is not in
    // the list is ignored, and no entry is added.
    if (found != invitations.end()) found->set_inviate_ts(notice.inviate_ts());
}

// --- Invitations received by the player

void FleetService::OnPlayerBeInviatedNtfMsg(const protocol::PlayerBeInviatedNtfMsg& notice) {
    // A fleet that invites again moves to the end instead of appearing twice: if fleet 5 does so,
    // the fleets 3, 5, 8 become 3, 8, 5.
    auto& invitations = mData.InvitationsForMe;
    auto invitation = std::make_shared<protocol::FleetInviateInfo>();
    const auto old = std::ranges::find(invitations, notice.inviate_info().fleet_id(),
                                       [](const auto& one) { return one->fleet_id(); });
    if (old != invitations.end()) {
        invitation = *old;  // reuses the object, which an open window may show
        // The pointer taken above keeps the object alive while its place in the list is erased;
        // the iterator is invalid from here on.
        invitations.erase(old);
    }
    *invitation = notice.inviate_info();
    invitations.push_back(invitation);
}

Reply<protocol::PlayerFleetInviationsAckMsg> FleetService::SendPlayerFleetInviationsReqMsg(int fleetId, bool accept) {
    protocol::PlayerFleetInviationsReqMsg request;
    request.set_fleet_id(fleetId);
    request.set_op(accept ? protocol::PbiotAgree : protocol::PbiotReject);
    return Send<protocol::PlayerFleetInviationsAckMsg>(request);
}

// If the server refuses, the invitation stays open.
void FleetService::OnPlayerFleetInviationsAckMsg(const protocol::PlayerFleetInviationsAckMsg& answer) {
    LogRefusal(answer);
    // The answered invitation stays in the list, marked with the op from the answer. Since the
    // objects are shared, a holder of the same pointer sees the mark as well.
    if (answer.ret() == protocol::RcOk)
        for (const auto& invitation : mData.InvitationsForMe)
            if (invitation->fleet_id() == answer.fleet_id()) invitation->set_be_inviated_player_op_type(answer.op());
    OnPlayerFleetInviationsAckMsgRsp.Raise(answer);
}

Reply<protocol::PlayerRefuseInviationAckMsg> FleetService::SendPlayerRefuseInviationReqMsg(bool refuse) {
    protocol::PlayerRefuseInviationReqMsg request;
    request.set_refuse(refuse);
    return Send<protocol::PlayerRefuseInviationAckMsg>(request);
}

// After a success the player's card is reloaded and the event waits for it, so listeners find the
// new card in UserService. A refusal changes nothing and is raised at once.
void FleetService::OnPlayerRefuseInviationAckMsg(const protocol::PlayerRefuseInviationAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return OnPlayerRefuseInviationAckMsgRsp.Raise(answer);
    Service<LocalCacheService>().SendLoadNewestPlayerCardReqMsg(
        OwnPlayerId(), Guard(this, [this, answer](const LocalCacheService::Card& card) {
            // Without a card the old one stays, but the event is still raised, so listeners are
            // not left waiting.
            if (card) Service<UserService>().UpdatePlayerCardInfo(card);
            OnPlayerRefuseInviationAckMsgRsp.Raise(answer);
        }));
}

// --- Members

Reply<protocol::LoadFleetMemberAckMsg> FleetService::SendLoadFleetMemberReqMsg(int fleetId) {
    protocol::LoadFleetMemberReqMsg request;
    request.set_fleet_id(fleetId);
    return Send<protocol::LoadFleetMemberAckMsg>(request);
}

// Does not store members of other fleets.
void FleetService::OnLoadFleetMemberAckMsg(const protocol::LoadFleetMemberAckMsg& answer) {
    const auto& members = answer.members().member();
    // Looks for the player in the list instead of comparing fleet ids. An empty list therefore
    // does not pass for the player's own and cannot set the member count to 0.
    const bool isOwn = std::ranges::count(members, OwnPlayerId(), &protocol::FleetMemberInfo::player_id) > 0;
    if (answer.ret() == protocol::RcOk && isOwn) {
        mData.Members = answer.members();
        SetMemberCount(members.size());
    }
    OnLoadFleetMemberAckMsgRsp.Raise(answer);
}

Reply<protocol::PlayerLeaveFleetAckMsg> FleetService::SendPlayerLeaveFleetReqMsg() {
    // The answer itself clears nothing; the fleet is left when PlayerLeaveFleetNtfMsg arrives.
    return Send<protocol::PlayerLeaveFleetAckMsg>(protocol::PlayerLeaveFleetReqMsg());
}

void FleetService::OnPlayerLeaveFleetNtfMsg(const protocol::PlayerLeaveFleetNtfMsg& notice) {
    LeaveOwnFleet();
    mData.IsCanCheckIn = false;
    OnPlayerLeaveFleetNtfMsgRsp.Raise(notice);
}

// Shared by leaving and dismissal. The empty member has the fleet id 0, which SetOwnFleet passes
// on to UserService and the boss data. Answers in mData.Fleets stay cached.
void FleetService::LeaveOwnFleet() {
    SetOwnFleet({});
    // The player may have the left fleet's chat open, so switch to the public one.
    ChatManager::Instance().Server().SetChannelType(protocol::ChatChannelType_Public);
    Service<UserService>().UpdateFleetInfo(std::nullopt);
}

Reply<protocol::KickFleetMemberAckMsg> FleetService::SendKickFleetMemberReqMsg(uint64_t playerId) {
    protocol::KickFleetMemberReqMsg request;
    request.set_member_id(playerId);
    return Send<protocol::KickFleetMemberAckMsg>(request);
}

// An accepted removal lowers the count at once, say from 30 to 29, without waiting for a reload. A
// count of 0 is left alone, so it cannot become -1.
void FleetService::OnKickFleetMemberAckMsg(const protocol::KickFleetMemberAckMsg& answer) {
    const auto& fleet = Service<UserService>().Data().FleetInfo;
    if (answer.ret() == protocol::RcOk && fleet && fleet->member_cnt() > 0) {
        // Makes the next query reload the fleet, because only the server knows its power without this member.
        mData.Fleets[fleet->id()].ExpireTime = 0;
        SetMemberCount(fleet->member_cnt() - 1);
    }
    OnKickFleetMemberAckMsgRsp.Raise(answer);
}
