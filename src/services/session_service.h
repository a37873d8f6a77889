// Base of the services that talk to a game server.
#pragma once

#include <map>
#include <optional>
#include <set>

#include "base/task.h"
#include "net/network_manager.h"
#include "services/service_base.h"

// An answer to come, or nothing when it fails to.
template <class Answer>
using Reply = Task<std::optional<Answer>>;

class SessionService : public ServiceBase {
public:
    explicit SessionService(ServerType server) : mServer(server) {}
    ServerType Server() const { return mServer; }

    // Binds the service to a new connection to its server, with which no player has logged in yet. A reconnection keeps
    // the old binding.
    virtual void Init();
    void Clear();

    // At logout. Tasks that wait for an answer stop where they are.
    void StopWaiting();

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

    // The one way to ask and wait: for the first message of the answer's type, which the service's own handler gets
    // first. Gives nothing when none that can be read has come within a minute. Requests with the same type of answer
    // go out one after the other. A window hands the result to AskServer.
    //     Reply<protocol::DelMailAckMsg> MailService::SendDelMailReqMsg(…) { …; return
    //     Send<protocol::DelMailAckMsg>(request); }
    template <class Answer, class Request>
    Reply<Answer> Send(const Request& request) {
        return Await<Answer>(*mWaits, Guard(this, [this, request] { Send(request); }));
    }

    Ref<SocketSession> mSession;

private:
    struct Waits : Tracked {
        std::set<uint16_t> answers;  // their types
    };

    template <class Answer>
    Reply<Answer> Await(Waits& waits, Callback<void()> send);
    // Sends when it is this request's turn, then waits until the answer has come or cannot come any more.
    Task<> Exchange(Waits& waits, uint16_t answerId, Callback<void(Callback<void()> onAnswer)> listenAndSend);

    const ServerType mServer;
    std::map<uint16_t, Tracked> mResponseHandlers;  // by the type of message: a handler leaves with its entry

    std::unique_ptr<Waits> mWaits = std::make_unique<Waits>();
    Event<> mUnbound;  // no answer will come any more
};

template <class Answer>
Reply<Answer> SessionService::Await(Waits& waits, Callback<void()> send) {
    std::optional<Answer> answer;
    Tracked waiting;  // its listener leaves with it
    const Task<> exchange =
        Exchange(waits, kMessageId<Answer>, Guard(&waiting, [&](Callback<void()> onAnswer) {
                     mSession->received.Of<Answer>().Add(&waiting, [&answer, onAnswer](const Answer& received) {
                         answer = received;
                         onAnswer();
                     });
                     send();
                 }));
    co_await exchange;
    co_return answer;
}
