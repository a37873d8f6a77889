// Asks the forge for crews. They reach the bag by the crews' own notices.
#pragma once

#include <vector>

#include "services/lobby_session_service.h"

namespace protocol {
class CrewForgeAckMsg;
}

class ForgeService : public LobbySessionService {
public:
    Reply<protocol::CrewForgeAckMsg> SendCrewForgeReqMsg(const std::vector<uint32_t>& charmIds, int forgeId,
                                                         int craftTimes);
    Event<const protocol::CrewForgeAckMsg&> OnCrewForgeAckMsgRsp;  // refusals too

private:
    void RegisterResponseMessages() override;
};
