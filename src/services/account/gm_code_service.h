/*
 * Receives GmCmdAckMsg on the lobby session with an empty handler, so the message has a receiver
 * but changes nothing here.
 */
#pragma once

#include <string>

#include "protocol/player/connection.pb.h"
#include "services/lobby_session_service.h"

class GMCodeService : public LobbySessionService {
public:
    Event<const std::string&> OnReceiveGMCode;

protected:
    void RegisterResponseMessages() override { RegisterOnMessageReceived(&GMCodeService::OnGmCmdAckMsg); }

private:
    void OnGmCmdAckMsg(const protocol::GmCmdAckMsg&) {}
};
