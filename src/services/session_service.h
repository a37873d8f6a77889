// Base of the services that talk to a game server.
#pragma once

#include <map>
#include <optional>
#include <set>

#include "base/task.h"
#include "net/network_manager.h"
#include "services/service_base.h"

class SessionService : public ServiceBase {
public:
    explicit SessionService(ServerType server) : mServer(server) {}
    ServerType Server() const { return mServer; }

    // With each new connection to the server; a reconnection keeps the old binding.
    void Init() override;
    void Clear() override;

protected:
    // Where a service adds its handlers, one for each type of message.
    virtual void RegisterResponseMessages() {}

    // In place of the handler that the service had for this type.
    template <class Service, class Message>
    void RegisterOnMessageReceived(void (Service::*handler)(const Message&)) {
        UnregisterOnMessageReceived<Message>();
        if (!mSession) return;
        mSession->received.Of<Message>().Add(
            &mResponseHandlers[kMessageId<Message>],
            [service = static_cast<Service*>(this), handler](const Message& message) { (service->*handler)(message); });
    }

    template <class Message>
    void UnregisterOnMessageReceived() {
        mResponseHandlers.erase(kMessageId<Message>);
    }

    // Nothing happens before the first connection.
    template <class Message>
    void Send(const Message& message) {
        if (mSession) mSession->Send(message);
    }

    // Sends a request and waits for the first message of the answer's type. Gives nothing when none comes.
    //     const auto answer = co_await Send<protocol::TakeGoldCardAckMsg>(request);
    template <class Answer, class Request>
    Task<std::optional<Answer>> Send(Request request);

    Ref<SocketSession> mSession;

private:
    const ServerType mServer;
    std::map<uint16_t, Tracked> mResponseHandlers;  // by the type of message: a handler leaves with its entry

    std::set<uint16_t> mAwaited;  // types of answers
    Event<> mUnbound;             // no answer will come any more
};

template <class Answer, class Request>
Task<std::optional<Answer>> SessionService::Send(Request request) {
    constexpr double kLongestWait = 60;  // over a reconnection, too
    if (!mSession) co_return std::nullopt;
    while (mAwaited.contains(kMessageId<Answer>)) co_await NextFrame();  // the next answer is somebody else's
    mAwaited.insert(kMessageId<Answer>);
    Tracked waiting;  // its listeners leave with it
    auto answer = co_await WaitFor<std::optional<Answer>>([&](auto done) {
        if (mSession) mSession->received.Of<Answer>().Add(&waiting, done);
        mUnbound.Add(&waiting, [done]() mutable { done(std::nullopt); });
        Clock::Instance().real.After(kLongestWait, Unguarded([done]() mutable { done(std::nullopt); }));
        Send(request);
    });
    mAwaited.erase(kMessageId<Answer>);
    co_return answer;
}
