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

void SessionService::StopWaiting() {
    const auto waits = std::exchange(mWaits, std::make_unique<Waits>());
    Tasks::Instance().StopAllOf(*waits);
}

Task<> SessionService::Exchange(Waits& waits, uint16_t answerId, Callback<void(Callback<void()>)> listenAndSend) {
    constexpr double kLongestWait = 60;  // seconds; over a reconnection, too
    Timeline& clock = Clock::Instance().real;
    const double deadline = clock.Now() + kLongestWait;
    while (waits.answers.contains(answerId) && clock.Now() < deadline) co_await NextFrame();
    if (!mSession || clock.Now() >= deadline) co_return;

    waits.answers.insert(answerId);
    Tracked waiting;
    int64_t timeOut = 0;
    co_await WaitFor([&](Callback<void()> done) {
        timeOut = clock.After(deadline - clock.Now(), done);
        mUnbound.Add(&waiting, done);
        mSession->received.onUnreadable.Add(&waiting, [&clock, done, answerId](uint16_t id) {
            if (id == answerId) clock.After(0, done);  // a refusal may still come in its place
        });
        listenAndSend(done);
    });
    clock.Cancel(timeOut);
    waits.answers.erase(answerId);
}
