// Asks the forge for crews. They reach the bag by the crews' own notices.
#pragma once

#include <vector>

#include "protocol/crew/crew.pb.h"
#include "services/lobby_session_service.h"

class ForgeService : public LobbySessionService {
public:
    Reply<protocol::CrewForgeAckMsg> SendCrewForgeReqMsg(const std::vector<uint32_t>& charmIds, int forgeId,
                                                         int craftTimes);
    Event<const protocol::CrewForgeAckMsg&> OnCrewForgeAckMsgRsp;  // refusals too

private:
    void RegisterResponseMessages() override { RegisterOnMessageReceived(&ForgeService::OnCrewForgeAckMsg); }
    void OnCrewForgeAckMsg(const protocol::CrewForgeAckMsg& answer) { OnCrewForgeAckMsgRsp.Raise(answer); }
};
