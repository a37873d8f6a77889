// Shows a busy indicator and errors for requests of services. Windows use AskServer.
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

// Logs a refusal. Returns false if there was none.
template <class Answer>
bool LogRefusal(const Answer& answer) {
    if (RetCodeOf(answer) == protocol::RcOk) return false;
    LogWarning("{} error: {}", protocol::MessageName(kMessageId<Answer>), protocol::RetCode_Name(RetCodeOf(answer)));
    return true;
}

// Shows a refusal to the player, by default with the text of its code. Returns false if there was none.
template <class Answer>
bool TellRefusal(const Answer& answer, const std::string& textKey = "") {
    if (RetCodeOf(answer) == protocol::RcOk) return false;
    ServiceManager::Instance().onRefusal.Raise(kMessageId<Answer>, RetCodeOf(answer), textKey);
    return true;
}
