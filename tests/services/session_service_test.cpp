#include "services/lobby_session_service.h"

#include "game_fixture.h"
#include "net/network_manager.h"
#include "protocol/player/custom_data.pb.h"
#include "sandbox/sandbox.h"

namespace {

struct Asker : LobbySessionService {
    using SessionService::RegisterOnMessageReceived;
    using SessionService::Send;
    using SessionService::UnregisterOnMessageReceived;
    std::string answers;

    void RegisterResponseMessages() override { RegisterOnMessageReceived(&Asker::OnLoadCustomDataAckMsg); }
    void OnLoadCustomDataAckMsg(const protocol::LoadCustomDataAckMsg&) { answers += "handled "; }
    void OnItOtherwise(const protocol::LoadCustomDataAckMsg&) { answers += "otherwise "; }

    Task<> Ask(uint32_t number) {
        protocol::LoadCustomDataReqMsg request;
        request.set_seq_id(number);
        const auto answer = co_await Send<protocol::LoadCustomDataAckMsg>(request);
        answers += answer ? std::to_string(answer->seq_id()) + " " : "nothing ";
    }
};

using SessionServiceTest = GameTest;

}  // namespace

TEST_F(SessionServiceTest, AwaitedAnswersComeInTheOrderOfTheRequests) {
    Asker asker;
    asker.Ask(1);  // before any connection
    EXPECT_EQ(asker.answers, "nothing ");
    EnterGame("admiral");
    Step(0.2);  // what the other services ask for
    asker.Init();
    asker.Init();  // binds it once
    asker.answers.clear();
    asker.Ask(11);
    asker.Ask(12);
    EXPECT_TRUE(RunUntil([&] { return asker.answers == "handled 11 handled 12 "; })) << asker.answers;
}

TEST_F(SessionServiceTest, AServiceHasOneHandlerForEachTypeOfMessage) {
    Asker asker, other;
    asker.RegisterOnMessageReceived(&Asker::OnItOtherwise);  // before any connection
    EnterGame("admiral");
    asker.Init();
    other.Init();
    const auto receive = [] {
        NetworkManager::Instance().LobbyServer()->received.Receive(kMessageId<protocol::LoadCustomDataAckMsg>, "");
    };
    receive();
    asker.RegisterOnMessageReceived(&Asker::OnItOtherwise);
    receive();
    asker.UnregisterOnMessageReceived<protocol::LoadCustomDataAckMsg>();
    receive();
    EXPECT_EQ(asker.answers, "handled otherwise ");
    EXPECT_EQ(other.answers, "handled handled handled ");
}

TEST_F(SessionServiceTest, AnAwaitedAnswerMayNeverCome) {
    EnterGame("admiral");
    Asker asker;
    asker.Init();
    sandbox.Do([&] { sandbox.trouble.silent = true; });
    asker.Ask(1);
    asker.Ask(2);
    Clock::Instance().StepFrame(59);
    EXPECT_EQ(asker.answers, "");
    Clock::Instance().StepFrame(2);  // the minute counts for one that waits its turn too
    Clock::Instance().StepFrame(0);
    EXPECT_EQ(std::exchange(asker.answers, {}), "nothing nothing ");
    asker.Ask(3);
    asker.Clear();  // nor from a connection that has been given up
    EXPECT_EQ(std::exchange(asker.answers, {}), "nothing ");

    asker.Ask(4);
    asker.StopWaiting();  // what the last player has asked for does not go on for the next
    Clock::Instance().StepFrame(61);
    EXPECT_EQ(asker.answers, "");
}
