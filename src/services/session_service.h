// Base class of the services that communicate with a game server.
#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "base/task.h"
#include "net/network_manager.h"
#include "services/service_base.h"

using AnyAnswer = std::shared_ptr<const protocol::AnyMessage>;
using AnyReply = Task<AnyAnswer>;

// A task that returns the server's answer, or std::nullopt if no readable answer has arrived.
template <class Answer>
struct [[nodiscard("nobody would notice that no answer comes: give it to AskServer")]] Reply : AnyReply {
    Reply(AnyReply reply) : AnyReply(std::move(reply)) {}
    void WithoutWaiting() const {}  // ignores the answer; only for requests that the client sends automatically

    auto await_resume() const {
        static_assert(
            requires { sizeof(Answer); }, "include the .pb.h of this answer");
        const AnyAnswer answer = AnyReply::await_resume();
        return answer ? std::optional(static_cast<const Answer&>(*answer)) : std::nullopt;
    }
};

// Lets coroutines that return a Reply use co_return with an Answer or an optional.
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

    // Registers the message handlers on a new connection. They stay registered when it reconnects.
    virtual void Init();
    void Clear();

    // Called at logout. Stops all tasks that wait for an answer.
    void StopWaiting();

protected:
    virtual void RegisterResponseMessages() {}

    // Replaces the service's previous handler for this type of message.
    template <class Service, class Message>
    void RegisterOnMessageReceived(void (Service::*handler)(const Message&)) {
        Register(kMessageId<Message>,
                 [service = static_cast<Service*>(this), handler](const protocol::AnyMessage& message) {
                     (service->*handler)(static_cast<const Message&>(message));
                 });
    }

    // Raises `event` for each Message that arrives from now on.
    template <class Message>
    void PassOn(const Event<const Message&>& event) {
        Register(kMessageId<Message>,
                 [&event](const protocol::AnyMessage& message) { event.Raise(static_cast<const Message&>(message)); });
    }

    template <class Message>
    void UnregisterOnMessageReceived() {
        mResponseHandlers.erase(kMessageId<Message>);
    }

    // For notifications, which have no answer. Does nothing before the first connection.
    template <class Notice>
    void Send(const Notice& notice) {
        static_assert(std::string_view(__PRETTY_FUNCTION__).find("ReqMsg") == std::string_view::npos,
                      "a request needs somebody who notices that no answer comes: Send<Answer>(request)");
        if (mSession) mSession->Send(notice);
    }

    // The standard way to send a request. Returns the answer after the service's own handler has processed it. Requests
    // with the same type of answer are sent one after the other. There is no timeout, because a late answer would be
    // taken for that of the next request. Windows pass the result to AskServer.
    //
    //     Reply<protocol::DelMailAckMsg> MailService::SendDelMailReqMsg(uint64_t id) {
    //         …
    //         return Send<protocol::DelMailAckMsg>(request);
    //     }
    template <class Answer, class Request>
    Reply<Answer> Send(const Request& request) {
        return Ask(*mWaits, kMessageId<Request>, request.SerializeAsString(), kMessageId<Answer>, {}, OnSilence::Wait);
    }

    // For requests whose answers repeat a number from the request. isMine(answer) compares it. These requests do not
    // wait for each other, and give up after one minute.
    template <class Answer, class Request, class IsMine>
    Reply<Answer> Send(const Request& request, IsMine isMine) {
        return Ask(
            *mWaits, kMessageId<Request>, request.SerializeAsString(), kMessageId<Answer>,
            [isMine](const protocol::AnyMessage& answer) { return isMine(static_cast<const Answer&>(answer)); },
            OnSilence::GiveUp);
    }

    // Repeats the request until an answer arrives, so it must do no harm if the server receives it twice. The second
    // answer may then be taken for that of the next request.
    template <class Answer, class Request>
    Reply<Answer> SendUntilAnswered(const Request& request) {
        return Ask(*mWaits, kMessageId<Request>, request.SerializeAsString(), kMessageId<Answer>, {},
                   OnSilence::AskAgain);
    }

    // Like SendUntilAnswered, but also repeats after refusals, except RcTime. For data that the service needs from the
    // login on.
    template <class Answer, class Request>
    Reply<Answer> SendUntilGranted(const Request& request) {
        return AskUntilGranted(*mWaits, kMessageId<Request>, request.SerializeAsString(), kMessageId<Answer>);
    }
    static constexpr float kPauseAfterSilence = 5;  // initial pause in seconds before a request is repeated
    static float LongerPause(float pause) { return std::min(pause * 2, 300.0f); }

    Ref<SocketSession> mSession;

private:
    using IsAnswer = std::function<bool(const protocol::AnyMessage&)>;
    enum class OnSilence { Wait, GiveUp, AskAgain };  // what to do after one minute without an answer

    struct Waits : Tracked {
        // Numbers of the requests that wait for an answer, by message id of the answer, the oldest first.
        std::map<uint16_t, std::vector<int64_t>> requests;
        int64_t lastNumber = 0;
    };

    void Register(uint16_t messageId, std::function<void(const protocol::AnyMessage&)> handler);
    AnyReply Ask(Waits& waits, uint16_t requestId, std::string request, uint16_t answerId, IsAnswer isAnswer,
                 OnSilence onSilence);
    // Returns null if there is no readable answer.
    AnyReply AskOnce(Waits& waits, uint16_t requestId, std::string request, uint16_t answerId, int64_t number,
                     IsAnswer isAnswer, bool hasTimeLimit);
    AnyReply AskUntilGranted(Waits& waits, uint16_t requestId, std::string request, uint16_t answerId);

    const ServerType mServer;
    std::map<uint16_t, Tracked> mResponseHandlers;  // by type of message; removing the entry removes the handler

    std::unique_ptr<Waits> mWaits = std::make_unique<Waits>();
    Event<> mUnbound;
};
