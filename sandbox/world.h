// The servers' whole state: the players, and the records that belong to none of them. It changes in steps, which are
// transactions.
#pragma once

#include <deque>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "sandbox/dice.h"
#include "sandbox/player.h"

namespace sandbox {

struct Guest;
class Handlers;
struct SavedGame;

class World {
public:
    World(const Handlers& handlers, SavedGame saved);

    // --- For features. A player may be changed until the end of the step that returned it.
    template <class Type>
    Type& Record() {
        return mRecords.Get<Type>();
    }
    sandbox::Dice& Dice() { return Record<sandbox::Dice>(); }

    Player* FindPlayer(const std::string& account);
    Player* FindPlayer(uint64_t id);
    std::vector<Player*> Players();
    Player& AddPlayer(const std::string& account, const std::string& name, uint64_t id = 0);  // id 0: the next free id
    uint32_t AccountIdOf(const std::string& account);  // creates the id if the account has none

    // Makes a request for another player, as that player's client would, in a separate step (transaction) after the
    // current one.
    template <class Request>
    void Act(Player& player, const Request& request) {
        mActs.push_back({&player, ToPacket(request)});
    }

    const Handlers& handlers;

    // --- The chat server and its connected players. Neither saved nor undone.
    struct ChatSeat {
        std::shared_ptr<Connection> connection;  // the last connection, open or not
        std::set<int64_t> channels;
    };
    std::string chatAddress;
    std::map<uint64_t, ChatSeat> chatSeats;  // by player id

    // --- Steps, for the server. Each function first begins the days that were missed.
    void Do(const std::function<void()>& call);  // passes on exceptions of the function
    void RunTimeHooks();                         // runs onTime for the players who are online

    // If a code is given, refuses the request with it.
    void Handle(Player& player, const Packet& request, std::optional<protocol::RetCode> code = {});
    void Handle(Guest& guest, const Packet& request, std::optional<protocol::RetCode> code = {});

    // --- Results of the steps
    struct Outgoing {
        Player* player;  // if null, the packet is sent to `connection`, without a serial number
        std::shared_ptr<Connection> connection;
        Packet packet;
    };
    void Send(Outgoing outgoing, bool isAfterAnswer);
    std::vector<Outgoing> outbox;
    bool hasChanged = false;
    std::vector<std::string> Accounts() const;
    void SaveTo(SavedGame& saved) const;

private:
    struct Request {
        Player* player;
        Packet packet;
    };
    using Message = google::protobuf::MessageLite;

    void Prepare();
    Player& Touch(Player& player);
    void Step(const std::function<void()>& call);
    void Commit();
    void RollBack();
    void Answer(const Packet& request, Outgoing to, const std::function<void(const Message&, Message*)>& handle);
    void AnswerPlayer(Player& player, const Packet& request, std::optional<protocol::RetCode> code, bool isAct);
    void RunActs();
    void CatchUpDays();
    void NoticeDate();
    void BeginMissedDays();
    void BeginDay(int64_t day);

    std::list<Player> mPlayers;
    Records mRecords;
    bool mIsPrepared = false;
    std::deque<Request> mDueActs;

    // State of the current step (transaction): the players that it may change, the packets to send, and the requests to
    // handle afterwards as if other players had sent them.
    std::set<Player*> mTouched;
    std::vector<Outgoing> mBeforeAnswer, mAfterAnswer;
    std::vector<Request> mActs;
};

}  // namespace sandbox
