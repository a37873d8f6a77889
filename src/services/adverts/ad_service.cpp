/*
 * Keeps one entry for each row of the advert table and overwrites its counters with those the
 * server sends at login, in answers and in notices. The message handlers change the entry before
 * they raise their event, so listeners already read the new values. The getters first drop
 * counters whose period has elapsed, so a new period takes effect without a message.
 */
#include "services/adverts/ad_service.h"

#include <algorithm>

#include "config/ads_info_raw.h"
#include "framework/time_manager.h"
#include "protocol/player/login.pb.h"
#include "services/service_manager.h"

// --- One advert

void AdRuntimeInfo::UpdateAdInfo(const protocol::AdInfos::AdInfo& info) { mInfo = info; }

// Leaves last_reset_time unchanged, because only the server sets it.
void AdRuntimeInfo::TryReset() {
    // With an ads_reset_time of 3600, counters survive until 3599 seconds after the period began
    // and are cleared from 3600 on, again at each call until UpdateAdInfo brings a newer time.
    const int64_t periodBegan = mInfo.last_reset_time();
    if (periodBegan == 0) return;
    if (ServerNow() - periodBegan < mAdsInfoRaw->ads_reset_time) return;
    mInfo.clear_looked_ad_times();
    mInfo.clear_used_times();
    mInfo.clear_last_looked_ad_time();
}

int64_t AdRuntimeInfo::GetLeftCDTime() {
    TryReset();
    // A view at 1000 with a cooldown of 60 leaves 15 seconds at 1045 and 0 from 1060 on.
    const int64_t end = int64_t{mInfo.last_looked_ad_time()} + mAdsInfoRaw->ads_use_cd;
    return std::max<int64_t>(0, end - ServerNow());
}

int AdRuntimeInfo::GetLeftTimes() {
    TryReset();
    // The cast keeps the subtraction signed: 6 views against a limit of 5 give -1, which becomes
    // 0.
    return std::max(0, mAdsInfoRaw->ads_max_use - static_cast<int>(mInfo.looked_ad_times()));
}

bool AdRuntimeInfo::HasUnusedView() {
    TryReset();
    return mInfo.used_times() < mInfo.looked_ad_times();
}

// --- All of them

void AdService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // The rows must be in place before the counters, because Update ignores ids that the
    // dictionary lacks. Entries point to their rows, so the table must outlive them.
    mAdRuntimeInfoDict.clear();
    for (const ads_info_raw* row : ads_info_raw::GetDataList()) mAdRuntimeInfoDict.emplace(row->id, *row);
    for (const auto& info : answer.player_assets().ads_infos().ads()) Update(info);
}

void AdService::ClearOnLogout() { mAdRuntimeInfoDict.clear(); }

void AdService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&AdService::OnAdLookFinishAckMsg);
    RegisterOnMessageReceived(&AdService::OnUpdateAdInfoNtfMsg);
    RegisterOnMessageReceived(&AdService::OnTakeAdsBuildingRewardAckMsg);
}

AdRuntimeInfo* AdService::GetAdRuntimeInfo(EAdType type) {
    const auto found = mAdRuntimeInfoDict.find(static_cast<int>(type));
    return found == mAdRuntimeInfoDict.end() ? nullptr : &found->second;
}

bool AdService::IsShowGachaAdHint(EAdType type) {
    AdRuntimeInfo* info = GetAdRuntimeInfo(type);
    return info && info->IsShowHint();
}

void AdService::Update(const protocol::AdInfos::AdInfo& info) {
    if (AdRuntimeInfo* own = GetAdRuntimeInfo(static_cast<EAdType>(info.ad_id()))) own->UpdateAdInfo(info);
}

Reply<protocol::AdLookFinishAckMsg> AdService::SendAdLookFinishReqMsg(EAdType type) {
    protocol::AdLookFinishReqMsg request;
    request.set_ad_id(static_cast<uint32_t>(type));
    return Send<protocol::AdLookFinishAckMsg>(request);
}

void AdService::OnAdLookFinishAckMsg(const protocol::AdLookFinishAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) Update(answer.ad_info());
    OnLookAdFinished.Raise(answer);
}

void AdService::OnUpdateAdInfoNtfMsg(const protocol::UpdateAdInfoNtfMsg& notice) {
    Update(notice.ad_info());
    OnUpdateAdInfo.Raise(notice);
}

void AdService::OnTakeAdsBuildingRewardAckMsg(const protocol::TakeAdsBuildingRewardAckMsg& answer) {
    // Counts the use locally, so that HasUnusedView reacts at once. The next AdInfo from the
    // server replaces this count.
    if (answer.ret() == protocol::RcOk) NoteUse(EAdType::AdBuilding);
    OnTakeAdsBuildingRewardAckMsgRsp.Raise(answer);
}

void AdService::NoteUse(EAdType type) {
    if (AdRuntimeInfo* advert = GetAdRuntimeInfo(type)) advert->NoteUse();
}

SERVICE(AdService, 50)
