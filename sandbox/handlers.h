// Request handlers of the stand-in servers. Each feature registers its own in a block at the end of its file:
//
//     GATHERED(Handlers& handlers) {
//         handlers.Add(DeleteMail);
//         handlers.onLogin.Add(TellThatMailIsLoaded);
//     }
//
// A handler is a transaction: if it refuses or throws, its changes are undone and its notifications are not sent.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <typeindex>
#include <vector>

#include "base/entries.h"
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

// Ends a handler when thrown. The client gets the answer as far as it is filled in, with this code.
struct Refusal {
    protocol::RetCode code;
    std::string why;
};

template <class... Args>
[[noreturn]] void Refuse(protocol::RetCode code, fmt::format_string<Args...> why, Args&&... args) {
    throw Refusal{code, fmt::format(why, std::forward<Args>(args)...)};
}

// Returns the row with an id from a request, or refuses the request if there is none.
template <class Row>
const Row& RowOrRefuse(int64_t id, protocol::RetCode code = protocol::RcConfig) {
    const Row* row = id == static_cast<int32_t>(id) ? Row::GetData(static_cast<int32_t>(id)) : nullptr;
    if (!row) Refuse(code, "{} has no row {}", Row::kTable.name, id);
    return *row;
}

// Returns a count from a request, or refuses the request if the count is invalid.
int64_t CountOrRefuse(int64_t count);

// For handlers of onLoad. Returns whether the tables lack a row that the saved game refers to, and logs it.
template <class Row>
bool IsRowGone(uint32_t id) {
    const bool isGone = !Row::GetData(static_cast<int32_t>(id));
    if (isGone) LogWarning("The saved game names row {} of {}, which is gone.", id, Row::kTable.name);
    return isGone;
}

template <class Row, class List, class IdOf>
void DropWhereRowIsGone(List& list, IdOf idOf) {
    EraseEntriesIf(list, [&](const auto& element) { return IsRowGone<Row>(std::invoke(idOf, element)); });
}

// A client's connection, logged in or not.
struct Guest {
    World& world;
    AccountServer& accounts;
    int lobbyPort;
    std::shared_ptr<Connection> connection;
    uint32_t serial;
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
    // Adds a handler for a request. Its first parameter is a Player or a Guest.
    template <class Who, class Request, class Answer>
    void Add(void (*handle)(Who&, const Request&, Answer&)) {
        NewHandler(kMessageId<Request>, kMessageId<Answer>)
            .Set(Function<Who>([handle](Who& who, const Message& request, Message* answer) {
                handle(who, static_cast<const Request&>(request), static_cast<Answer&>(*answer));
            }));
    }

    template <class Who, class Notice>
    void Add(void (*handle)(Who&, const Notice&)) {
        NewHandler(kMessageId<Notice>, 0).Set(Function<Who>([handle](Who& who, const Message& notice, Message*) {
            handle(who, static_cast<const Notice&>(notice));
        }));
    }

    // --- Player lifecycle
    Hook<Player&> onNewPlayer;                            // sets the initial state of new and predefined players
    Hook<Player&> onLoad;                                 // removes saved data whose table rows no longer exist
    Hook<Player&, protocol::PlayerLoginAckMsg&> onLogin;  // runs at each login; can add data to the answer
    Hook<Player&, protocol::PlayerCardInfo&> onCard;      // fills in the card that other players see

    // Adds a function that runs after each player action of this type (see sandbox/books/deeds.h), in the same
    // transaction.
    template <class Deed>
    void AddListener(void (*hear)(Player&, const Deed&)) {
        listeners[typeid(Deed)].push_back(
            [hear](Player& player, const void* deed) { hear(player, *static_cast<const Deed*>(deed)); });
    }

    // By ITEM_TYPE: functions that grant items which are not kept in the bag.
    std::map<int, void (*)(Player&, const item_raw&, int64_t count)> itemTypes;

    // Adds a function that runs when a predefined player is created, for each of their rows in
    // content/sandbox/<file>.csv.
    void AddStoredRows(const std::string& file, void (*add)(Player&, const StoredRow&)) {
        storedRows.emplace_back(file, add);
    }

    // --- Time
    Hook<Player&> onTime;                  // runs before each request, and every second while the player is online
    Hook<World&> onWorldDay, onWorldWeek;  // run for each new day or week, before any request
    Hook<Player&> onDay, onWeek;           // run after onWorldDay and onWorldWeek, for all players, online or not
    Hook<Player&> onClockBack;             // corrects times that were saved while the device's clock was ahead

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
    uint16_t IdOf(const std::string& request) const;  // accepts names with or without "ReqMsg"; throws if unknown

    std::vector<std::pair<std::string, void (*)(Player&, const StoredRow&)>> storedRows;
    std::map<std::type_index, std::vector<std::function<void(Player&, const void* deed)>>> listeners;

private:
    Handler& NewHandler(uint16_t requestId, uint16_t answerId);

    std::map<uint16_t, Handler> mHandlers;
};

template <class Deed>
void Did(Player& player, const Deed& deed) {
    const auto& all = player.world.handlers.listeners;
    if (const auto found = all.find(typeid(Deed)); found != all.end())
        for (const auto& hear : found->second) hear(player, &deed);
}

}  // namespace sandbox
