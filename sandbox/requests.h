// What the servers answer: a function for each type of request. Each feature has a file that adds its own; all of them
// are listed in requests_table.cpp.
#pragma once

#include <functional>
#include <map>
#include <stdexcept>
#include <type_traits>

#include "sandbox/player.h"

namespace sandbox {

class Sandbox;

class Requests {
public:
    // The function takes the player, or for what comes before the play the connection; and the request.
    template <class Request, class Function>
    void Add(Function answer) {
        mAnswers[kMessageId<Request>] = [answer](Connection& connection, const Packet& packet) {
            Request request;
            if (!request.ParseFromString(packet.body))
                throw std::runtime_error("the sandbox cannot read a " + request.GetTypeName());
            if constexpr (std::is_invocable_v<Function, Connection&, const Request&>) answer(connection, request);
            else if (IsNew(connection, packet)) answer(*connection.player, request);
        };
    }

    void Answer(Connection& connection, const Packet& packet) const;

private:
    // False for a request that comes again after a reconnection.
    static bool IsNew(Connection& connection, const Packet& packet);

    std::map<uint16_t, std::function<void(Connection&, const Packet&)>> mAnswers;
};

void AddRequests(Requests& requests, Sandbox& sandbox);

}  // namespace sandbox
