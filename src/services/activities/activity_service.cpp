#include "services/activities/activity_service.h"

#include "protocol/player/login.pb.h"
#include "protocol/player/player_assets.pb.h"
#include "services/operator_data/activity_backstage_data.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/service_manager.h"
#include "ui/common/common_message_box.h"

namespace {

ActivityBackstageData& Published() { return BackstageDataManager::Instance().GetData<ActivityBackstageData>(); }

}  // namespace

void ActivityService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&ActivityService::OnUpdateActivityVerNtfMsg);
    RegisterOnMessageReceived(&ActivityService::OnReloadActivityDataAckMsg);
}

void ActivityService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    TakeActivities(answer.player_assets().activity_infos());
    mActivityVer = Published().Version();
    std::vector<uint32_t> ids;
    for (const ActivityInfo& activity : mActivityInfos) ids.push_back(activity.record.activity_head().activity_id());
    BackstageDataManager::Instance().TryLoadNoMatchActivityData(std::move(ids));
}

void ActivityService::ClearOnLogout() {
    mActivityInfos.clear();
    mReloadActivityDataCallback.clear();
}

ActivityInfo* ActivityService::GetActivityInfo(int activityId) {
    for (ActivityInfo& activity : mActivityInfos)
        if (static_cast<int>(activity.record.activity_head().activity_id()) == activityId) return &activity;
    return nullptr;
}

void ActivityService::TakeActivities(const protocol::ActivityInfos& infos) {
    mActivityInfos.clear();
    for (const auto& record : infos.activity_infos()) {
        ActivityInfo& activity = mActivityInfos.emplace_back();
        activity.record = record;
        activity.CheckExpired();
    }
}

void ActivityService::OnUpdateActivityVerNtfMsg(const protocol::UpdateActivityVerNtfMsg& notice) {
    if (std::to_string(notice.ver()) != Published().Version()) SendReloadActivityDataReqMsg();
}

void ActivityService::SendReloadActivityDataReqMsg(Callback<void()> callback) {
    if (mActivityVer == Published().Version()) return callback();
    mReloadActivityDataCallback.push_back(std::move(callback));
    protocol::ReloadActivityDataReqMsg request;
    request.set_ver(std::atoi(mActivityVer.c_str()));
    Send(request);
}

void ActivityService::OnReloadActivityDataAckMsg(const protocol::ReloadActivityDataAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return CallWaiting();
    mActivityVer = std::to_string(answer.ver());
    TakeActivities(answer.activity_assets());
    LoadConfiguration(mActivityVer);
}

Task<> ActivityService::LoadConfiguration(std::string version) {
    const std::string error = co_await Published().LoadData(version);
    if (error.empty()) OnReloadActivityDataAckMsgRsp.Raise();
    else
        CommonMessageBoxData::ShowErrorMessageBox("BackendLoadData", 0, "LOC_BACKSTAGE_DATA_LOAD_ERROR", error,
                                                  "LOC_ERROR", CommonMessageBoxType::ConfirmOkAndClose);
    CallWaiting();  // also after an error: what waits must not wait for ever
}

void ActivityService::CallWaiting() {
    for (const auto& callback : std::exchange(mReloadActivityDataCallback, {})) callback();
}

SERVICE(ActivityService, 50)
