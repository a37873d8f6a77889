/*
 * Binds a service's handlers to the connection of its server and brings each request together with
 * its answer. Ask queues a request behind those with the same type of answer, unless isAnswer can
 * tell the answers apart, and AskOnce makes a single attempt. AskUntilGranted repeats Ask after
 * refusals. Clear raises mUnbound, which ends the attempts under way without an answer.
 */
#include "services/session_service.h"

#include <google/protobuf/message_lite.h>

#include "base/log.h"
#include "protocol/ret_code.pb.h"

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
    // The old Waits must live until its tasks are stopped, because they hold references to it. New
    // requests start with empty queues and do not wait for numbers that nobody would remove.
    const auto waits = std::exchange(mWaits, std::make_unique<Waits>());
    Tasks::Instance().StopAllOf(*waits);
}

void SessionService::Register(uint16_t messageId, std::function<void(const protocol::AnyMessage&)> handler) {
    // Erasing the entry removes the old handler even if there is no session to add the new one to.
    mResponseHandlers.erase(messageId);
    if (mSession) mSession->received.Add(messageId, &mResponseHandlers[messageId], std::move(handler));
}

// Waits for earlier requests, sends this one, and waits until the answer arrives or can no longer arrive.
AnyReply SessionService::Ask(Waits& waits, uint16_t requestId, std::string request, uint16_t answerId,
                             IsAnswer isAnswer, OnSilence onSilence) {
    while (!isAnswer && !waits.requests[answerId].empty()) co_await NextFrame();
    const int64_t number = ++waits.lastNumber;
    waits.requests[answerId].push_back(number);
    AnyAnswer answer;
    for (float pause = kPauseAfterSilence;; pause = LongerPause(pause)) {
        if (mSession)
            answer =
                co_await AskOnce(waits, requestId, request, answerId, number, isAnswer, onSilence != OnSilence::Wait);
        // Without a session, only AskAgain goes on. Its pauses are 5, 10, 20 seconds and so on up
        // to 300, and its number stays queued meanwhile, so later requests keep waiting.
        if (answer || onSilence != OnSilence::AskAgain) break;
        co_await RealSeconds(pause);
    }
    std::erase(waits.requests[answerId], number);
    co_return answer;
}

AnyReply SessionService::AskOnce(Waits& waits, uint16_t requestId, std::string request, uint16_t answerId,
                                 int64_t number, IsAnswer isAnswer, bool hasTimeLimit) {
    constexpr double kPatience = 60;  // maximum wait for an answer in seconds, including reconnections
    Timeline& clock = Clock::Instance().real;
    const Tracked waiting;
    int64_t timeOut = 0;
    std::shared_ptr<protocol::AnyMessage> answer;
    co_await WaitFor([&](Callback<void()> done) {
        if (hasTimeLimit) timeOut = clock.After(kPatience, done);
        mUnbound.Add(&waiting, done);
        // If requests 7 and 9 are queued, an unreadable answer ends the wait of 7 only.
        mSession->received.onUnreadable.Add(&waiting, [&clock, &waits, done, answerId, number](uint16_t id) {
            // An answer belongs to the oldest request of its type.
            const bool isMine = id == answerId && waits.requests[id].front() == number;
            // Continue one frame later, because the handler below may still receive an answer with an error code.
            if (isMine) clock.After(0, done);
        });
        mSession->received.Add(answerId, &waiting, [&answer, &isAnswer, done](const auto& received) {
            if (isAnswer && !isAnswer(received)) return;
            answer.reset(received.New());
            answer->CheckTypeAndMergeFrom(received);
            done();
        });
        // Sent last, when everything that can end the wait is already listening.
        mSession->Send(requestId, request);
    });
    clock.Cancel(timeOut);
    co_return answer;
}

AnyReply SessionService::AskUntilGranted(Waits& waits, uint16_t requestId, std::string request, uint16_t answerId) {
    for (float pause = kPauseAfterSilence;; pause = LongerPause(pause)) {
        // With AskAgain, Ask returns only once it has an answer, so it can be dereferenced.
        const AnyAnswer answer = co_await Ask(waits, requestId, request, answerId, {}, OnSilence::AskAgain);
        const protocol::RetCode code = protocol::RetCodeOf(answerId, *answer);
        // RcTime also ends the loop, so callers must still check the code.
        if (code == protocol::RcOk || code == protocol::RcTime) co_return answer;
        LogWarning("{}: {}. It is asked for again.", protocol::MessageName(answerId), protocol::RetCode_Name(code));
        co_await RealSeconds(pause);
    }
}
