// Shows a busy indicator and errors for requests that services send. Windows use AskServer instead.
#pragma once

#include "protocol/ret_code.pb.h"
#include "services/service_manager.h"
#include "services/session_service.h"

struct PlayerWaits {  // shows the busy indicator while the object exists
    PlayerWaits() { ServiceManager::Instance().onPlayerWaits.Raise(this, true); }
    PlayerWaits(const PlayerWaits&) = delete;
    ~PlayerWaits() { ServiceManager::Instance().onPlayerWaits.Raise(this, false); }
};

template <class Answer>
Reply<Answer> WhilePlayerWaits(Reply<Answer> reply) {
    const PlayerWaits waits;
    co_return co_await reply;
}

// If the answer is a refusal, logs it and returns true.
template <class Answer>
bool LogRefusal(const Answer& answer) {
    if (RetCodeOf(answer) == protocol::RcOk) return false;
    LogWarning("{} error: {}", protocol::MessageName(kMessageId<Answer>), protocol::RetCode_Name(RetCodeOf(answer)));
    return true;
}

// If the answer is a refusal, shows an error to the player, and returns true. Without a textKey, the error has the text
// of the return code.
template <class Answer>
bool TellRefusal(const Answer& answer, const std::string& textKey = "") {
    if (RetCodeOf(answer) == protocol::RcOk) return false;
    ServiceManager::Instance().onRefusal.Raise(kMessageId<Answer>, RetCodeOf(answer), textKey);
    return true;
}
