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
        Take(co_await Send<protocol::LoadCustomDataAckMsg>(request));
    }
    Task<> AskUntilAnswered(uint32_t number) {
        protocol::LoadCustomDataReqMsg request;
        request.set_seq_id(number);
        Take(co_await SendUntilAnswered<protocol::LoadCustomDataAckMsg>(request));
    }
    void Take(const std::optional<protocol::LoadCustomDataAckMsg>& answer) {
        answers += answer ? std::to_string(answer->seq_id()) + " " : "nothing ";
    }
};

struct SessionServiceTest : GameTest {
    void EnterGameWith(Asker& asker) {
        EnterGame("admiral");
        Step(0.2);  // waits for the requests of other services
        asker.Init();
    }
};

}  // namespace

TEST_F(SessionServiceTest, AwaitedAnswersComeInTheOrderOfTheRequests) {
    Asker asker;
    asker.Ask(1);  // before any connection
    EXPECT_EQ(asker.answers, "nothing ");
    EnterGameWith(asker);
    asker.Init();  // must not bind it twice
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

// Otherwise a late answer would be taken for that of the next request.
TEST_F(SessionServiceTest, LaterRequestsWaitForAnUnansweredOne) {
    Asker asker;
    EnterGameWith(asker);
    sandbox.DropNext("LoadCustomData");
    asker.Ask(1);
    asker.Ask(2);
    Clock::Instance().StepFrame(300);
    Step();
    EXPECT_EQ(asker.answers, "");
    asker.StopWaiting();  // requests of the last player must not continue for the next one
    asker.Ask(3);
    EXPECT_TRUE(RunUntil([&] { return asker.answers == "handled 3 "; })) << asker.answers;

    asker.answers.clear();
    sandbox.DropNext("LoadCustomData");
    asker.Ask(4);
    asker.Clear();  // a closed connection sends no answers either
    EXPECT_EQ(asker.answers, "nothing ");
}

TEST_F(SessionServiceTest, ARepeatedRequestKeepsItsPlaceInTheQueue) {
    Asker asker;
    EnterGameWith(asker);
    sandbox.DropNext("LoadCustomData");
    asker.AskUntilAnswered(1);
    asker.Ask(2);
    Clock::Instance().StepFrame(61);  // it is sent again after another five seconds
    Step();
    EXPECT_EQ(asker.answers, "");
    EXPECT_TRUE(RunUntil([&] { return asker.answers == "handled 1 handled 2 "; })) << asker.answers;
}
