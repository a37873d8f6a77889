// For requests that a service sends of its own accord while the player waits: he sees the busy indicator, and reads
// what has gone wrong. A window hands its requests to AskServer instead.
#pragma once

#include "protocol/ret_code.pb.h"
#include "services/service_manager.h"
#include "services/session_service.h"

struct PlayerWaits {  // for as long as it lives
    PlayerWaits() { ServiceManager::Instance().onPlayerWaits.Raise(this, true); }
    PlayerWaits(const PlayerWaits&) = delete;
    ~PlayerWaits() { ServiceManager::Instance().onPlayerWaits.Raise(this, false); }
};

template <class Answer>
Reply<Answer> WhilePlayerWaits(Reply<Answer> reply) {
    const PlayerWaits waits;
    co_return co_await reply;
}

// Logs a refusal. Returns false when the server's answer was good.
template <class Answer>
bool LogRefusal(const Answer& answer) {
    if (RetCodeOf(answer) == protocol::RcOk) return false;
    LogWarning("{} error: {}", protocol::MessageName(kMessageId<Answer>), protocol::RetCode_Name(RetCodeOf(answer)));
    return true;
}

// False when the server's answer was good. Without a text the player reads that of the code.
template <class Answer>
bool TellRefusal(const Answer& answer, const std::string& textKey = "") {
    if (RetCodeOf(answer) == protocol::RcOk) return false;
    ServiceManager::Instance().onRefusal.Raise(kMessageId<Answer>, RetCodeOf(answer), textKey);
    return true;
}
