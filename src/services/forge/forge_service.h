// Requests crews from the forge.
#pragma once

#include <vector>

#include "services/lobby_session_service.h"

namespace protocol {
class CrewForgeAckMsg;
}

class ForgeService : public LobbySessionService {
public:
    // The ids are copied into the request during the call, so the vector need not outlive it.
    // Neither the ids nor craftTimes are checked here.
    Reply<protocol::CrewForgeAckMsg> SendCrewForgeReqMsg(const std::vector<uint32_t>& charmIds, int forgeId,
                                                         int craftTimes);
    Event<const protocol::CrewForgeAckMsg&> OnCrewForgeAckMsgRsp;  // also raised for refusals

private:
    void RegisterResponseMessages() override;
};
