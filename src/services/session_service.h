// Base of the services that talk to a game server.
#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "base/task.h"
#include "net/network_manager.h"
#include "services/service_base.h"

// An answer to come, or nothing when it fails to. What happens until then is the same for all types of answers, and
// compiled once: an AnyReply.
using AnyAnswer = std::shared_ptr<const protocol::AnyMessage>;
using AnyReply = Task<AnyAnswer>;
template <class Answer>
struct [[nodiscard("nobody would notice that no answer comes: give it to AskServer")]] Reply : AnyReply {
    Reply(AnyReply reply) : AnyReply(std::move(reply)) {}
    void WithoutWaiting() const {}  // for what is sent by itself, and again with the next occasion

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

    // For messages that only raise an event.
    template <class Message>
    void PassOn(const Event<const Message&>& event) {
        Register(kMessageId<Message>,
                 [&event](const protocol::AnyMessage& message) { event.Raise(static_cast<const Message&>(message)); });
    }

    template <class Message>
    void UnregisterOnMessageReceived() {
        mResponseHandlers.erase(kMessageId<Message>);
    }

    // For notices, which have no answer. Nothing happens before the first connection.
    template <class Notice>
    void Send(const Notice& notice) {
        static_assert(std::string_view(__PRETTY_FUNCTION__).find("ReqMsg") == std::string_view::npos,
                      "a request needs somebody who notices that no answer comes: Send<Answer>(request)");
        if (mSession) mSession->Send(notice);
    }

    // The one way to ask and wait: for the first message of the answer's type, which the service's own handler gets
    // first. Requests with the same type of answer go out one after the other, and none is given up before the logout,
    // since a late answer would be taken for the next one's. Gives nothing when the answer cannot be read. A window
    // hands the result to AskServer.
    //
    //     Reply<protocol::DelMailAckMsg> MailService::SendDelMailReqMsg(uint64_t id) {
    //         …
    //         return Send<protocol::DelMailAckMsg>(request);
    //     }
    template <class Answer, class Request>
    Reply<Answer> Send(const Request& request) {
        return Ask(*mWaits, kMessageId<Request>, request.SerializeAsString(), kMessageId<Answer>, {}, OnSilence::Wait);
    }

    // The same for requests with a number that their answers repeat: they go out side by side, and give nothing when no
    // answer has come within a minute.
    template <class Answer, class Request, class IsMine>
    Reply<Answer> Send(const Request& request, IsMine isMine) {
        return Ask(
            *mWaits, kMessageId<Request>, request.SerializeAsString(), kMessageId<Answer>,
            [isMine](const protocol::AnyMessage& answer) { return isMine(static_cast<const Answer&>(answer)); },
            OnSilence::GiveUp);
    }

    // Asks again until an answer comes, for what no tap has asked for. There may be two answers then, and the second is
    // taken for the next request's. So it is only for what may be asked twice, and whose answers fit the next request
    // or say what they are about.
    template <class Answer, class Request>
    Reply<Answer> SendUntilAnswered(const Request& request) {
        return Ask(*mWaits, kMessageId<Request>, request.SerializeAsString(), kMessageId<Answer>, {},
                   OnSilence::AskAgain);
    }

    // The same for what the service cannot do without from the login on: a refusal is not the last word either.
    template <class Answer, class Request>
    Reply<Answer> SendUntilGranted(const Request& request) {
        return AskUntilGranted(*mWaits, kMessageId<Request>, request.SerializeAsString(), kMessageId<Answer>);
    }
    static constexpr float kPauseAfterSilence = 5;  // seconds, and twice as long after each further time
    static float LongerPause(float pause) { return std::min(pause * 2, 300.0f); }

    Ref<SocketSession> mSession;

private:
    using IsAnswer = std::function<bool(const protocol::AnyMessage&)>;
    enum class OnSilence { Wait, GiveUp, AskAgain };  // the last two after a minute

    struct Waits : Tracked {
        std::map<uint16_t, std::vector<int64_t>> requests;  // by the type of their answer: their numbers, oldest first
        int64_t lastNumber = 0;
    };

    void Register(uint16_t messageId, std::function<void(const protocol::AnyMessage&)> handler);
    AnyReply Ask(Waits& waits, uint16_t requestId, std::string request, uint16_t answerId, IsAnswer isAnswer,
                 OnSilence onSilence);
    AnyReply AskUntilGranted(Waits& waits, uint16_t requestId, std::string request, uint16_t answerId);

    const ServerType mServer;
    std::map<uint16_t, Tracked> mResponseHandlers;  // by the type of message: a handler leaves with its entry

    std::unique_ptr<Waits> mWaits = std::make_unique<Waits>();
    Event<> mUnbound;  // no answer will come any more
};
