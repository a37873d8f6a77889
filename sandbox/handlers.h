// What the servers do. Each feature tells its part in a block at the end of its file:
//
//     GATHERED(Handlers& handlers) {
//         handlers.Add(DeleteMail);
//         handlers.onLogin.Add(TellThatMailIsLoaded);
//     }
//
// A handler is all or nothing: when it refuses or throws, what it has changed is undone and its notices stay unsent.
#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <typeindex>
#include <vector>

#include "base/gathered.h"
#include "base/log.h"
#include "protocol/any_message.h"
#include "sandbox/date.h"
#include "sandbox/player.h"
#include "sandbox/stored_players.h"
#include "sandbox/world.h"

struct item_raw;

namespace sandbox {

class AccountServer;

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

// How many times a request asks for something.
int64_t CountOrRefuse(int64_t count);

// For onLoad: these log what is given up.
template <class Row>
bool IsRowGone(uint32_t id) {
    const bool isGone = !Row::GetData(static_cast<int32_t>(id));
    if (isGone) LogWarning("The saved game names row {} of {}, which is gone.", id, Row::kTable.name);
    return isGone;
}

template <class Row, class List, class IdOf>
void DropWhereRowIsGone(List& list, IdOf idOf) {
    const auto isGone = [&](const auto& element) { return IsRowGone<Row>(std::invoke(idOf, element)); };
    list.erase(std::remove_if(list.begin(), list.end(), isGone), list.end());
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
        NewHandler(kMessageId<Request>, kMessageId<Answer>)
            .Set(Function<Who>([handle](Who& who, const Message& request, Message* answer) {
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
    Hook<Player&, protocol::PlayerCardInfo&> onCard;      // what others see of him

    // Hears whenever a player does this, within the same step. sandbox/books/deeds.h has the common deeds.
    template <class Deed>
    void AddListener(void (*hear)(Player&, const Deed&)) {
        listeners[typeid(Deed)].push_back(
            [hear](Player& player, const void* deed) { hear(player, *static_cast<const Deed*>(deed)); });
    }

    // How the items of an ITEM_TYPE are granted that do not go into the bag.
    std::map<int, void (*)(Player&, const item_raw&, int64_t count)> itemTypes;

    // For each row of content/sandbox/<file>.csv, when the stored player of that row is made. His row of players.csv
    // comes first.
    void AddStoredRows(const std::string& file, void (*add)(Player&, const StoredRow&)) {
        storedRows.emplace_back(file, add);
    }

    // --- Time
    Hook<Player&> onTime;  // before each of his requests, and every second while he is there: what is due by now
    Hook<World&> onWorldDay, onWorldWeek;  // for each that has begun, in their order and before any request
    Hook<Player&> onDay, onWeek;           // then for all players, whether they are there or not
    Hook<Player&> onClockBack;  // the device's clock was ahead: what was done then may not hold him up until then

    // --- For the world
    using Message = protocol::AnyMessage;
    template <class Who>
    using Function = std::function<void(Who&, const Message& request, Message* answer)>;
    struct Handler {
        void Set(Function<Player> function) { forPlayer = std::move(function); }
        void Set(Function<Guest> function) { forGuest = std::move(function); }

        Function<Player> forPlayer;
        Function<Guest> forGuest;
        uint16_t answerId = 0;
    };
    const Handler* Find(uint16_t requestId) const;
    uint16_t IdOf(const std::string& request) const;  // "DelMailReqMsg" or "DelMail"; throws for one without a handler

    std::vector<std::pair<std::string, void (*)(Player&, const StoredRow&)>> storedRows;
    std::map<std::type_index, std::vector<std::function<void(Player&, const void* deed)>>> listeners;

private:
    Handler& NewHandler(uint16_t requestId, uint16_t answerId);

    std::map<uint16_t, Handler> mHandlers;
};

// The player did this: tasks, events and whoever else counts it are told.
template <class Deed>
void Did(Player& player, const Deed& deed) {
    const auto& all = player.world.handlers.listeners;
    if (const auto found = all.find(typeid(Deed)); found != all.end())
        for (const auto& hear : found->second) hear(player, &deed);
}

}  // namespace sandbox
