// A client's network layer connected to the sandbox through real sockets.
#pragma once

#include "base/log_watch.h"
#include "engine/device_date.h"
#include "net/frame_test.h"
#include "net/network_manager.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/custom_data.pb.h"
#include "protocol/player/login.pb.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"

struct NetworkTest : FrameTest {
    sandbox::Sandbox sandbox;
    NetworkManager& network = NetworkManager::Instance();

    // Otherwise the sandbox's clock would be ahead of the frames, and time-based refills would disturb the tests.
    NetworkTest() { DeviceDate::Instance().Fix(1'736'935'200'000); }

    void Update() override {
        network.Update();
        SystemEventManager::Instance().Update();
    }

    SocketSession& Connect(ServerType type = ServerType::LOBBY, const std::string& host = "127.0.0.1") {
        bool connected = false;
        network.Connect(type, host, sandbox.Port(), Guard(this, [&](bool success) { connected = success; }));
        EXPECT_TRUE(RunUntil([&] { return connected; }));
        return type == ServerType::LOBBY  ? *network.LobbyServer()
               : type == ServerType::CHAT ? *network.ChatServer()
                                          : *network.LoginServer();
    }

    void LogIn(SocketSession& session) {
        bool loggedIn = false;
        session.received.Add<protocol::PlayerLoginAckMsg>(this, [&] { loggedIn = true; });
        sandbox.Do([this] {
            if (!sandbox.FindPlayer("captain")) sandbox.world.AddPlayer("captain", "Captain", 7).magic = "magic";
        });
        protocol::PlayerLoginReqMsg request;
        request.set_magic_num("magic");
        request.set_acct("captain");
        session.Send(request);
        ASSERT_TRUE(RunUntil([&] { return loggedIn; }));
        // Wait for the notifications after the login, so that the tests don't count them.
        const uint32_t last = sandbox.FindPlayer("captain")->lastSentSerial;
        ASSERT_TRUE(
            RunUntil([&] { return session.LastReceivedPacketSerial() >= last && !session.received.HasQueued(); }));
        session.SetCanReconnect(true);
    }

    static void Ask(SocketSession& session, uint32_t number) {
        protocol::LoadCustomDataReqMsg request;
        request.set_seq_id(number);
        session.Send(request);
    }
};
