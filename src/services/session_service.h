// Base of the services that talk to a game server.
#pragma once

#include <map>
#include <optional>
#include <set>

#include "base/task.h"
#include "net/network_manager.h"
#include "services/service_base.h"

// An answer to come, or nothing when it fails to. What happens until then is the same for all types of answers, and
// compiled once: an AnyReply.
using AnyAnswer = std::shared_ptr<const protocol::AnyMessage>;
using AnyReply = Task<AnyAnswer>;
template <class Answer>
struct Reply : AnyReply {
    Reply(AnyReply reply) : AnyReply(std::move(reply)) {}

    auto await_resume() const {
        static_assert(
            requires { sizeof(Answer); }, "include the .pb.h of this answer");
        const AnyAnswer answer = AnyReply::await_resume();
        return answer ? std::optional(static_cast<const Answer&>(*answer)) : std::nullopt;
    }
};

// A task may return one: it gives an Answer, or an optional.
template <class Answer>
struct ReplyReturn : TaskReturn<AnyAnswer> {
    void return_value(const std::optional<Answer>& answer) {
        result->value = answer ? std::make_shared<Answer>(*answer) : nullptr;
    }
};
template <class Answer, class... Args>
struct std::coroutine_traits<Reply<Answer>, Args...> : std::coroutine_traits<AnyReply, Args...> {
    using promise_type = TaskPromise<AnyAnswer, ReplyReturn<Answer>>;
};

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
        Register(kMessageId<Message>,
                 [service = static_cast<Service*>(this), handler](const protocol::AnyMessage& message) {
                     (service->*handler)(static_cast<const Message&>(message));
                 });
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
    //
    //     Reply<protocol::DelMailAckMsg> MailService::SendDelMailReqMsg(uint64_t id) {
    //         …
    //         return Send<protocol::DelMailAckMsg>(request);
    //     }
    template <class Answer, class Request>
    Reply<Answer> Send(const Request& request) {
        return Ask(*mWaits, kMessageId<Request>, request.SerializeAsString(), kMessageId<Answer>);
    }

    Ref<SocketSession> mSession;

private:
    struct Waits : Tracked {
        std::set<uint16_t> answers;  // their types
    };

    void Register(uint16_t messageId, std::function<void(const protocol::AnyMessage&)> handler);
    AnyReply Ask(Waits& waits, uint16_t requestId, std::string request, uint16_t answerId);

    const ServerType mServer;
    std::map<uint16_t, Tracked> mResponseHandlers;  // by the type of message: a handler leaves with its entry

    std::unique_ptr<Waits> mWaits = std::make_unique<Waits>();
    Event<> mUnbound;  // no answer will come any more
};
