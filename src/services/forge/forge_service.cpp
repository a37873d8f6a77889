/*
 * Sends forge requests to the server and passes each answer on through an event, so a caller can
 * use the returned reply while others listen.
 */
#include "services/forge/forge_service.h"

#include "protocol/crew/crew.pb.h"
#include "services/service_manager.h"

void ForgeService::RegisterResponseMessages() { PassOn(OnCrewForgeAckMsgRsp); }

Reply<protocol::CrewForgeAckMsg> ForgeService::SendCrewForgeReqMsg(const std::vector<uint32_t>& charmIds, int forgeId,
                                                                   int craftTimes) {
    protocol::CrewForgeReqMsg request;
    request.set_forge_cfg_id(forgeId);
    request.set_forge_times(craftTimes);
    // Appends the ids in order and keeps duplicates.
    request.mutable_charm_cfg_id()->Add(charmIds.begin(), charmIds.end());
    return Send<protocol::CrewForgeAckMsg>(request);
}

SERVICE(ForgeService, 50)
