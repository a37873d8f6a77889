// Owns the chat client, and forwards login and logout to it.
#pragma once

#include "framework/manager_base.h"
#include "services/chat/default_chat_server.h"

class ChatManager : public ManagerBase<ChatManager> {
public:
    void Init() override { mServer.Init(); }
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override { mServer.Login(answer); }
    void ClearOnLogout() override { mServer.Logout(); }

    ChatServer& Server() { return mServer; }

private:
    DefaultChatServer mServer;
};
