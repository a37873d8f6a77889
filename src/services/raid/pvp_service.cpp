#include "services/raid/pvp_service.h"

#include "services/service_manager.h"
#include "ui/common/ui_loading.h"

void PvpService::RegisterResponseMessages() { RegisterOnMessageReceived(&PvpService::OnLoadPvpInfoAckMsg); }

void PvpService::ClearOnLogout() {
    mPlayerSaveDataInfo.reset();
    mOnLoaded.clear();
    if (std::exchange(mIsWaitingPvpInfo, false)) UILoading::Hide();
}

void PvpService::SendLoadPvpInfoReqMsg(uint64_t playerId) {
    if (std::exchange(mIsWaitingPvpInfo, true)) return;
    UILoading::Show();
    protocol::LoadPvpInfoReqMsg request;
    request.set_player_id(playerId);
    Send(request);
}

void PvpService::SendLoadPvpInfoReqMsgWithCallback(uint64_t playerId, Callback<void()> callback) {
    mOnLoaded.push_back(std::move(callback));
    SendLoadPvpInfoReqMsg(playerId);
}

void PvpService::OnLoadPvpInfoAckMsg(const protocol::LoadPvpInfoAckMsg& answer) {
    UILoading::Hide();
    mIsWaitingPvpInfo = false;
    mSeason = answer.season();
    if (answer.ret() == protocol::RcOk) mPlayerSaveDataInfo = answer.pvp_info();
    for (const auto& callback : std::exchange(mOnLoaded, {})) callback();
    OnLoadPvpInfoAckMsgRsp.Raise(answer);
}

SERVICE(PvpService, 50)
