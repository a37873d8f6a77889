// Sends the requests of FleetSiegeService. Only for its .cpp files.
#pragma once

#include "base/log.h"
#include "framework/time_manager.h"
#include "services/player_waits.h"
#include "services/siege/fleet_siege_service.h"

template <class Answer>
Reply<Answer> LogTimeOf(Reply<Answer> reply) {
    const int64_t start = TimeManager::Instance().ServerMillisecondUtcTimestamp();
    const std::optional<Answer> answer = co_await reply;
    LogInfo("FleetSiege Performance: {} - {}", Answer().GetTypeName(),
            TimeManager::Instance().ServerMillisecondUtcTimestamp() - start);
    co_return answer;
}

template <class Answer, class Request>
Reply<Answer> FleetSiegeService::FleetSiegeSend(const Request& request) {
    return LogTimeOf(Send<Answer>(request));
}

template <class Answer, class Request>
Reply<Answer> FleetSiegeService::FleetSiegeSendUntilAnswered(const Request& request) {
    return LogTimeOf(SendUntilAnswered<Answer>(request));
}

// Returns the answer's code, or RcErr without a readable answer. Errors are logged, but not shown to the player.
template <class Answer>
protocol::RetCode CheckAnswer(const std::optional<Answer>& answer) {
    if (answer) LogRefusal(*answer);
    return answer ? answer->ret() : protocol::RcErr;
}

// Like CheckAnswer, but also shows a refusal to the player.
template <class Answer>
protocol::RetCode TellAndCheck(const std::optional<Answer>& answer) {
    if (answer) TellRefusal(*answer);
    return CheckAnswer(answer);
}
