#include "services/session_service.h"

#include <google/protobuf/message_lite.h>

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

void SessionService::StopWaiting() {
    const auto waits = std::exchange(mWaits, std::make_unique<Waits>());
    Tasks::Instance().StopAllOf(*waits);
}

void SessionService::Register(uint16_t messageId, std::function<void(const protocol::AnyMessage&)> handler) {
    mResponseHandlers.erase(messageId);
    if (mSession) mSession->received.Add(messageId, &mResponseHandlers[messageId], std::move(handler));
}

// Sends when it is this request's turn, then waits until the answer has come or cannot come any more.
AnyReply SessionService::Ask(Waits& waits, uint16_t requestId, std::string request, uint16_t answerId) {
    constexpr double kLongestWait = 60;  // seconds; over a reconnection, too
    Timeline& clock = Clock::Instance().real;
    const double deadline = clock.Now() + kLongestWait;
    while (waits.answers.contains(answerId) && clock.Now() < deadline) co_await NextFrame();
    if (!mSession || clock.Now() >= deadline) co_return nullptr;

    waits.answers.insert(answerId);
    std::shared_ptr<protocol::AnyMessage> answer;
    Tracked waiting;
    int64_t timeOut = 0;
    co_await WaitFor([&](Callback<void()> done) {
        timeOut = clock.After(deadline - clock.Now(), done);
        mUnbound.Add(&waiting, done);
        mSession->received.onUnreadable.Add(&waiting, [&clock, done, answerId](uint16_t id) {
            if (id == answerId) clock.After(0, done);  // a refusal may still come in its place
        });
        mSession->received.Add(answerId, &waiting, [&answer, done](const protocol::AnyMessage& received) {
            answer.reset(received.New());
            answer->CheckTypeAndMergeFrom(received);
            done();
        });
        mSession->Send(requestId, request);
    });
    clock.Cancel(timeOut);
    waits.answers.erase(answerId);
    co_return answer;
}
