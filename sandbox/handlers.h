// What the servers do. Each feature tells its part in a block at the end of its file:
//
//     GATHERED(Handlers& handlers) {
//         handlers.Add(DeleteMail);
//         handlers.onLogin.Add(TellThatMailIsLoaded);
//     }
//
// A handler is all or nothing: when it refuses or throws, what it has changed is undone and its notices stay unsent.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/gathered.h"
#include "base/log.h"
#include "sandbox/date.h"
#include "sandbox/player.h"
#include "sandbox/world.h"

namespace sandbox {

class AccountServer;
struct Deed;
class StoredRow;

// Ends the handler. The client gets the answer as far as it is filled, with this code; the log gets the reason.
struct Refusal {
    protocol::RetCode code;
    std::string why;
};

template <class... Args>
[[noreturn]] void Refuse(protocol::RetCode code, fmt::format_string<Args...> why, Args&&... args) {
    throw Refusal{code, fmt::format(why, std::forward<Args>(args)...)};
}

// The row that a request names.
template <class Row>
const Row& RowOrRefuse(int64_t id, protocol::RetCode code = protocol::RcConfig) {
    const Row* row = id == static_cast<int32_t>(id) ? Row::GetData(static_cast<int32_t>(id)) : nullptr;
    if (!row) Refuse(code, "{} has no row {}", Row::kTable.name, id);
    return *row;
}

// Who has a connection, but need not have logged in.
struct Guest {
    World& world;
    AccountServer& accounts;
    int lobbyPort;
    std::shared_ptr<Connection> connection;
    uint32_t serial;  // of his request
};

template <class... Args>
class Hook {
public:
    void Add(void (*function)(Args...)) { mFunctions.push_back(function); }
    void Run(Args... args) const {
        for (const auto function : mFunctions) function(args...);
    }

private:
    std::vector<void (*)(Args...)> mFunctions;
};

class Handlers {
public:
    // Request in, answer out. Who asks is a Player or a Guest.
    template <class Who, class Request, class Answer>
    void Add(void (*handle)(Who&, const Request&, Answer&)) {
        Handler& handler = NewHandler(kMessageId<Request>, kMessageId<Answer>);
        handler.setCode = SetCode<Answer>;
        handler.Set(Function<Who>([handle](Who& who, const Message& request, Message* answer) {
            handle(who, static_cast<const Request&>(request), static_cast<Answer&>(*answer));
        }));
    }

    // For a notice of the client, which has no answer.
    template <class Who, class Notice>
    void Add(void (*handle)(Who&, const Notice&)) {
        NewHandler(kMessageId<Notice>, 0).Set(Function<Who>([handle](Who& who, const Message& notice, Message*) {
            handle(who, static_cast<const Notice&>(notice));
        }));
    }

    // --- A player's life
    Hook<Player&> onNewPlayer;                            // what he starts with, a stored one too
    Hook<Player&> onLoad;                                 // from the saved file: rows that it names may be gone
    Hook<Player&, protocol::PlayerLoginAckMsg&> onLogin;  // the answer holds a copy of his data
    Hook<Player&, const Deed&> onDeed;                    // he did this

    // For each row of content/players/<file>.csv, when the stored player of that row is made.
    void AddStoredRows(const std::string& file, void (*add)(Player&, const StoredRow&)) {
        storedRows.emplace_back(file, add);
    }

    // --- Time
    Hook<Player&> onTime;  // before each of his requests, and every second while he is there: what is due by now
    Hook<World&> onWorldDay, onWorldWeek;  // for each that has begun, in their order and before any request
    Hook<Player&> onDay, onWeek;           // then for all players, whether they are there or not

    // --- For the world
    using Message = google::protobuf::MessageLite;
    template <class Who>
    using Function = std::function<void(Who&, const Message& request, Message* answer)>;
    struct Handler {
        void Set(Function<Player> function) { forPlayer = std::move(function); }
        void Set(Function<Guest> function) { forGuest = std::move(function); }

        Function<Player> forPlayer;
        Function<Guest> forGuest;
        uint16_t answerId = 0;
        void (*setCode)(Message& answer, protocol::RetCode code) = nullptr;
    };
    const Handler* Find(uint16_t requestId) const;
    uint16_t IdOf(const std::string& request) const;  // "DelMailReqMsg" or "DelMail"; throws for one without a handler

    std::vector<std::pair<std::string, void (*)(Player&, const StoredRow&)>> storedRows;

private:
    Handler& NewHandler(uint16_t requestId, uint16_t answerId);

    template <class Answer>
    static void SetCode(Message& message, protocol::RetCode code) {
        [[maybe_unused]] auto& answer = static_cast<Answer&>(message);
        if constexpr (requires { answer.set_ret(code); }) answer.set_ret(code);
        else if constexpr (requires { answer.set_code(code); }) answer.set_code(code);
        else if constexpr (requires { answer.set_result(code); }) answer.set_result(code);
        else answer.Clear();
    }

    std::map<uint16_t, Handler> mHandlers;
};

std::string NameOfMessage(uint16_t id);

}  // namespace sandbox
