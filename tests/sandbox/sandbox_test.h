// Tests the sandbox through its protocol, with a plain socket instead of the client. Time only passes when a test says
// so.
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
    static constexpr uint32_t kFirstDate = 1'736'935'200;  // a Wednesday, at 10:00
    static constexpr int kGold = 1, kSilver = 2;

    ~SandboxTest() override { Stop(); }

    // Starts the sandbox if necessary, with its previous folder.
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

    // Returns the messages that have arrived since the last call.
    template <class Message>
    std::vector<Message> Take() {
        std::vector<Message> messages;
        for (const std::string& body : TakeBodies(kMessageId<Message>)) messages.emplace_back().ParseFromString(body);
        return messages;
    }
    std::string TakeNames();  // the names of all messages, in order: "ItemChgNtfMsg DelMailAckMsg"

    void Poll();  // lets the sandbox run, and reads the messages

    // --- Direct access to the player who is logged in
    sandbox::Player& Player() { return *sandbox->FindPlayer(mAccount); }
    void Do(const std::function<void(sandbox::Player&)>& call) {
        sandbox->Do([&] { call(Player()); });
    }
    int64_t Count(int item) { return sandbox::CountOf(Player(), item); }
    sandbox::Granted Give(const sandbox::Items& items);
    void SeeBattle();  // reports, like the client, that the current battle is on the screen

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
