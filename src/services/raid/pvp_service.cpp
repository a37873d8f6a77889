#include "services/raid/pvp_service.h"

#include "services/service_manager.h"
#include "ui/common/ask_server.h"

void PvpService::RegisterResponseMessages() { RegisterOnMessageReceived(&PvpService::OnLoadPvpInfoAckMsg); }

void PvpService::ClearOnLogout() {
    mPlayerSaveDataInfo.reset();
    mOnLoaded.clear();
    mIsWaitingPvpInfo = false;
}

Task<> PvpService::SendLoadPvpInfoReqMsg(uint64_t playerId) {
    if (std::exchange(mIsWaitingPvpInfo, true)) co_return;
    protocol::LoadPvpInfoReqMsg request;
    request.set_player_id(playerId);
    if (!co_await AskServer(Send<protocol::LoadPvpInfoAckMsg>(request), OnRefusal::PassOn)) EndWaiting();
}

// Also without an answer: the port waits for it.
void PvpService::EndWaiting() {
    mIsWaitingPvpInfo = false;
    for (const auto& callback : std::exchange(mOnLoaded, {})) callback();
}

void PvpService::SendLoadPvpInfoReqMsgWithCallback(uint64_t playerId, Callback<void()> callback) {
    mOnLoaded.push_back(std::move(callback));
    SendLoadPvpInfoReqMsg(playerId);
}

void PvpService::OnLoadPvpInfoAckMsg(const protocol::LoadPvpInfoAckMsg& answer) {
    mSeason = answer.season();
    if (answer.ret() == protocol::RcOk) mPlayerSaveDataInfo = answer.pvp_info();
    EndWaiting();
    OnLoadPvpInfoAckMsgRsp.Raise(answer);
}

SERVICE(PvpService, 50)
