#include "services/raid/pvp_service.h"

#include "protocol/battle/battle_settings.pb.h"
#include "services/account/custom_data_service.h"
#include "services/profile/local_cache_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"

void PvpService::RegisterResponseMessages() { RegisterOnMessageReceived(&PvpService::OnLoadPvpInfoAckMsg); }

void PvpService::ClearOnLogout() {
    Tasks::Instance().StopAllOf(*this);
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

std::vector<protocol::BattleTeamInfo> PvpService::GetPvpFormation() const {
    auto& records = *ServiceManager::Instance().GetService<CustomDataService>();
    const auto saved = records.Get<protocol::FormationSerialization>("pvp_formation_config");
    if (!saved) return {};
    return {saved->ships().begin(), saved->ships().end()};
}

Task<LocalCacheService::Card> PvpService::LoadOpponentCard(uint64_t playerId) {
    if (playerId == 0) co_return nullptr;
    const BusyIndicator busy;
    co_return co_await WaitFor<LocalCacheService::Card>([&](auto done) {
        Clock::Instance().real.After(60, Unguarded([done] { done(nullptr); }));
        ServiceManager::Instance().GetService<LocalCacheService>()->SendLoadPlayerCardReqMsg(playerId, done);
    });
}

SERVICE(PvpService, 50)
