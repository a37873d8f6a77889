/*
 * Tracks the last claimed position in the check-in calendar and works out from it which reward is
 * due. InitOnLogin stores the player's record, an accepted claim replaces it, and the queries
 * compare that record with the config table.
 */
#include "services/check_in/check_in_service.h"

#include <algorithm>

#include "config/checkin_reward_raw.h"
#include "framework/time_manager.h"
#include "protocol/player/login.pb.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"

namespace {

// Expects ids that follow one another without gaps. Past the last id it returns to the first loop
// row: with ids 1 to 14 and the loop starting at 8, row 14 leads to row 8.
const checkin_reward_raw* RowAfter(const checkin_reward_raw& last) {
    if (const auto* next = checkin_reward_raw::GetData(last.id + 1)) return next;
    const auto* loop = checkin_reward_raw::GetFirstDataIf([](const auto& row) { return row.is_loop; });
    return loop && last.id >= loop->id ? loop : nullptr;
}

}  // namespace

void CheckInService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&CheckInService::OnTakeCheckinAwardAckMsg);
}

void CheckInService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mData = {answer.player_assets().checkin_info()};
    if (IsHasAvaReceiveReward().isHasAvaReceiveReward) OnRewardDue.Raise();
}

bool CheckInService::CheckPopUnlock() {
    return Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysCheckinReward);
}

CheckInService::Today CheckInService::IsHasAvaReceiveReward() const {
    if (!mData.CheckInInfo) return {false, nullptr};
    const protocol::CheckinInfo& info = *mData.CheckInInfo;
    const auto* last = checkin_reward_raw::GetFirstDataIf([&](const auto& row) {
        return std::cmp_equal(row.tab, info.last_taked_tab()) && std::cmp_equal(row.order, info.last_taked_order());
    });
    const auto& calendar = checkin_reward_raw::GetDataList();
    const auto* next = last ? RowAfter(*last) : calendar.empty() ? nullptr : calendar.front();
    // Widened before multiplying, so that a 32-bit time in seconds cannot overflow.
    const int days = TimeManager::Instance().ElapsedDays(int64_t{info.last_taked_award_time()} * 1000, 0);
    // After a claim on the same day, this still returns the row just claimed.
    return {days > 0, days < 1 ? last : next};
}

bool CheckInService::IsTabRewardAllReceived(int tab) const {
    int lastOrder = 0;
    for (const auto* row : checkin_reward_raw::GetDataList())
        if (row->tab == tab) lastOrder = std::max(lastOrder, row->order);
    // A tab without rows counts as fully received.
    if (lastOrder == 0) return true;
    const auto info = mData.CheckInInfo.value_or(protocol::CheckinInfo());
    // Pairs compare the tab first: after claiming order 3 of tab 2, tab 1 is complete whatever its
    // length.
    return std::pair(static_cast<int>(info.last_taked_tab()), static_cast<int>(info.last_taked_order())) >=
           std::pair(tab, lastOrder);
}

Reply<protocol::TakeCheckinAwardAckMsg> CheckInService::SendTakeCheckInAwardReqMsg() {
    return Send<protocol::TakeCheckinAwardAckMsg>(protocol::TakeCheckinAwardReqMsg());
}

void CheckInService::OnTakeCheckinAwardAckMsg(const protocol::TakeCheckinAwardAckMsg& answer) {
    // Stored before the event, so listeners already see the new state; a refusal leaves the record
    // unchanged.
    if (answer.ret() == protocol::RcOk) mData.CheckInInfo = answer.checkin_info();
    OnTakeCheckinAwardAckMsgRsp.Raise(answer);
}

SERVICE(CheckInService, 50)
