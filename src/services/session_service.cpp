#include "services/session_service.h"

void SessionService::Init() {
    Clear();
    auto& network = NetworkManager::Instance();
    mSession = mServer == ServerType::LOGIN ? network.LoginServer() : network.LobbyServer();
    if (mSession) RegisterResponseMessages();
}

void SessionService::Clear() {
    mResponseHandlers.clear();
    mUnbound.Raise();
}
