/*
 * Keeps a summary of ratings for each ship type and sends the player's own ratings.
 * SendShipRateInfoReqMsg uses a summary that is recent enough or requests a new one, and in both
 * cases listeners get it through OnShipRateInfoAck. The answer to SendRateShipReqMsg changes only
 * the player's ratings and the times in a kept summary, so the averages stay as they are until the
 * next full answer.
 */
#include "services/hangar/ship_rate_service.h"

#include <algorithm>

#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/review_stagelist_raw.h"
#include "config/system_config_raw.h"
#include "framework/assets/asset_paths.h"
#include "framework/time_manager.h"
#include "protocol/ship/ship_rating.pb.h"
#include "services/player_waits.h"
#include "services/service_manager.h"

namespace {

constexpr int kRowOfRatingDay = 80000;

// Returns a copy, since an index without an entry yields a default rating with zero points and
// zero times.
template <class Rates>
auto RateFor(const Rates& rates, int sysIndex) {
    using Rate = typename Rates::value_type;
    const auto found = std::ranges::find(rates, sysIndex, &Rate::sys);
    return found == rates.end() ? Rate() : *found;
}

}  // namespace

std::string RateInfo::AverageRateStr() const {
    std::string text = Format("{0:N1}", AverageRate);
    // Shows whole averages without a decimal: 4.0 becomes 4, while 4.5 stays.
    if (text.ends_with(".0")) text.resize(text.size() - 2);
    return text;
}

// Replaces the whole summary. The rows of the stage list decide which entries exist, so stages
// that nobody has rated appear with zeros.
void ShipRateInfo::SetData(const protocol::ShipRateInfoAckMsg& answer) {
    ShipCfgId = answer.rate_db_info().ship_cfg_id();
    TotalRateNum = 0;
    LastRateTime = answer.my_rate_info().last_reated_time();
    LastRefreshTime = ServerNow();
    RateInfos.clear();
    for (const review_stagelist_raw* row : review_stagelist_raw::GetDataList()) {
        const auto all = RateFor(answer.rate_db_info().rates(), row->id);
        // The average is the sum of the ratings divided by their number: 18 points from 4 ratings
        // give 4.5. Without ratings it is 0, which avoids a division by zero.
        RateInfos.push_back({
            .SysIndex = row->id,
            .StageId = row->stage_id,
            .AllRate = all.rate(),
            .RateTimes = all.times(),
            .AverageRate = all.times() < 1 ? 0 : static_cast<float>(all.rate()) / static_cast<float>(all.times()),
            .SelfRate = RateFor(answer.my_rate_info().rates(), row->id).rate(),
            .SysIcon = GlobalDefine::UI_SHIP_REVIEW_ICON + std::to_string(row->stage_id),
            .SysName = Loc<l_levels_raw>(row->stage),
        });
        // This is the highest number of ratings for one entry, not their sum: 10, 7 and 12 give
        // 12.
        TotalRateNum = std::max(TotalRateNum, all.times());
    }
    std::ranges::stable_sort(RateInfos, SortRate);
}

// Entries with more ratings come first, and equal ones go by the lower stage id.
bool ShipRateInfo::SortRate(const RateInfo& rate1, const RateInfo& rate2) {
    return rate1.RateTimes != rate2.RateTimes ? rate1.RateTimes > rate2.RateTimes : rate1.StageId < rate2.StageId;
}

void ShipRateInfo::SetSelfSysRate(int sysIndex, int rate) {
    const auto found = std::ranges::find(RateInfos, sysIndex, &RateInfo::SysIndex);
    if (found != RateInfos.end()) found->SelfRate = rate;
}

bool ShipRateInfo::IsAlreadyRateToday() const {
    // A time below 1 means that the player has not rated this type.
    if (LastRateTime < 1) return false;
    const auto dayBegins = Need(system_config_raw::GetData(kRowOfRatingDay), "when a day of ratings begins").value;
    return TimeManager::Instance().ElapsedDaysBySec(LastRateTime, dayBegins) < 1;
}

void ShipRateService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&ShipRateService::OnGetRateShipAckMsg);
    RegisterOnMessageReceived(&ShipRateService::OnGetShipRateInfoAckMsg);
}

const ShipRateInfo* ShipRateService::GetShipRateInfo(int shipCfgId) const {
    const auto found = mShipRateInfoList.find(shipCfgId);
    return found == mShipRateInfoList.end() ? nullptr : &found->second;
}

// This does more than check: if the kept summary is recent enough, it is raised to the listeners
// at once, and false tells the caller to send nothing. At an age of exactly RateInfoRefreshTime, a
// new request is due.
bool ShipRateService::IsAvailableReq(int shipCfgId) {
    const ShipRateInfo* kept = GetShipRateInfo(shipCfgId);
    if (!kept || ServerNow() - kept->LastRefreshTime >= RateInfoRefreshTime) return true;
    OnShipRateInfoAck.Raise(kept);
    return false;
}

void ShipRateService::SendShipRateInfoReqMsg(int shipCfgId, bool forceUpdate) {
    // A forced update skips the check, so listeners hear nothing until the server answers.
    if (!forceUpdate && !IsAvailableReq(shipCfgId)) return;
    protocol::ShipRateInfoReqMsg request;
    request.set_ship_cfg_id(shipCfgId);
    SendUntilAnswered<protocol::ShipRateInfoAckMsg>(request).WithoutWaiting();
}

void ShipRateService::OnGetShipRateInfoAckMsg(const protocol::ShipRateInfoAckMsg& answer) {
    // Listeners get null for a failed request, and a summary kept from before is left unchanged.
    if (answer.ret() != protocol::RcOk) return OnShipRateInfoAck.Raise(nullptr);
    ShipRateInfo& summary = mShipRateInfoList[answer.rate_db_info().ship_cfg_id()];
    summary.SetData(answer);
    OnShipRateInfoAck.Raise(&summary);
}

// Sends an entry for each element given, including those whose SelfRate is 0.
Reply<protocol::RateShipAckMsg> ShipRateService::SendRateShipReqMsg(int shipCfgId,
                                                                    const std::vector<RateInfo>& rateInfos) {
    protocol::RateShipReqMsg request;
    request.set_ship_cfg_id(shipCfgId);
    for (const RateInfo& info : rateInfos) {
        auto& rate = *request.add_rates();
        rate.set_sys(info.SysIndex);
        rate.set_rate(info.SelfRate);
    }
    return Send<protocol::RateShipAckMsg>(request);
}

void ShipRateService::OnGetRateShipAckMsg(const protocol::RateShipAckMsg& answer) {
    const bool isRefused = TellRefusal(answer);
    // Only a kept summary is updated. None is created, because this answer lacks the ratings of
    // other players.
    if (const auto kept = mShipRateInfoList.find(answer.ship_cfg_id()); !isRefused && kept != mShipRateInfoList.end()) {
        ShipRateInfo& summary = kept->second;
        summary.SetRateTime(answer.last_reated_time());
        // Makes the summary count as recent again, which puts off the next request that isn't
        // forced.
        summary.SetRefreshTime(ServerNow());
        for (const auto& rate : answer.rates()) summary.SetSelfSysRate(rate.sys(), rate.rate());
    }
    // Raised after a refusal too, so listeners must check the result themselves.
    OnRateShipAckMsg.Raise(answer);
}

SERVICE(ShipRateService, 50)
