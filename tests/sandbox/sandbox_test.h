// The sandbox as its protocol shows it: a bare socket in place of the client. The date stands still until time is let
// pass.
#pragma once

#include <gtest/gtest.h>

#include <deque>
#include <optional>

#include "engine/test_folder.h"
#include "net/packet.h"
#include "sandbox/books/books.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"

class SandboxTest : public testing::Test {
public:
    static constexpr uint32_t kFirstDate = 1'736'935'200;  // a Wednesday, at ten
    static constexpr int kGold = 1, kSilver = 2;

    ~SandboxTest() override { Stop(); }

    // It starts the sandbox if need be, on the folder that it had before.
    protocol::PlayerLoginAckMsg LogIn(const std::string& account);
    protocol::PlayerLoginAckMsg RestartAndLogIn();
    void Start();
    void Stop();

    template <class Answer, class Request>
    Answer Ask(const Request& request) {
        Tell(request);
        return Await<Answer>();
    }

    template <class Message>
    void Tell(const Message& message) {
        Send(kMessageId<Message>, message.SerializeAsString());
    }

    template <class Message>
    Message Await() {
        Message message;
        message.ParseFromString(AwaitBody(kMessageId<Message>));
        return message;
    }

    // Those that the sandbox has sent up to now and that nobody has taken yet.
    template <class Message>
    std::vector<Message> Take() {
        std::vector<Message> messages;
        for (const std::string& body : TakeBodies(kMessageId<Message>)) messages.emplace_back().ParseFromString(body);
        return messages;
    }
    std::string TakeNames();  // of all of them, in their order: "ItemChgNtfMsg DelMailAckMsg"

    void Poll();  // lets the sandbox work, and reads what has come

    // The player who is logged in, behind the scenes.
    sandbox::Player& Player() { return *sandbox->FindPlayer(mAccount); }
    void Do(const std::function<void(sandbox::Player&)>& call) {
        sandbox->Do([&] { call(Player()); });
    }
    int64_t Count(int item) { return sandbox::CountOf(Player(), item); }
    sandbox::Granted Give(const sandbox::Items& items);
    void SeeBattle();  // as his client tells it when the battle that he has started is on the screen

    TestFolder folder;
    std::optional<sandbox::Sandbox> sandbox;
    std::deque<MessagePacket> received;

private:
    void Send(uint16_t id, std::string body);
    std::string AwaitBody(uint16_t id);
    std::vector<std::string> TakeBodies(uint16_t id);
    void AwaitAll();

    std::string mAccount;
    int mSocket = -1;
    uint32_t mSerial = 0;
    RawPacketCollector mCollector;
};
