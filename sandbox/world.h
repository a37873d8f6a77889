// All that the servers know: the players, and the records that belong to none of them. It changes in steps, each of
// which is kept whole or undone whole.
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

    // --- For features. A player may be changed until the step in which he was found ends.
    template <class Type>
    Type& Record() {
        return mRecords.Get<Type>();
    }
    sandbox::Dice& Dice() { return Record<sandbox::Dice>(); }

    Player* FindPlayer(const std::string& account);
    Player* FindPlayer(uint64_t id);
    std::vector<Player*> Players();
    Player& AddPlayer(const std::string& account, const std::string& name, uint64_t id = 0);  // 0: the next free one
    uint32_t AccountIdOf(const std::string& account);  // also before it has a player

    // Another player makes a request, as his client would. It is a step of its own, after this one.
    template <class Request>
    void Act(Player& player, const Request& request) {
        mActs.push_back({&player, ToPacket(request)});
    }

    const Handlers& handlers;

    // --- The chat server, and who is there. Neither saved nor undone.
    struct ChatSeat {
        std::shared_ptr<Connection> connection;  // his last one, open or not
        std::set<int64_t> channels;
    };
    std::string chatAddress;
    std::map<uint64_t, ChatSeat> chatSeats;  // by player

    // --- Steps, for the server. Each first catches up the days that have passed.
    void Do(const std::function<void()>& call);  // what it throws is thrown on
    void RunTimeHooks();                         // for those who are there

    // With a code the request is refused, whatever it is.
    void Handle(Player& player, const Packet& request, std::optional<protocol::RetCode> code = {});
    void Handle(Guest& guest, const Packet& request, std::optional<protocol::RetCode> code = {});

    // --- What the steps leave behind
    struct Outgoing {
        Player* player;  // without one it goes to the connection, and gets no serial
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
    void BeginDay(int64_t day);

    std::list<Player> mPlayers;
    Records mRecords;
    bool mIsPrepared = false;
    std::deque<Request> mDueActs;

    // Of the step under way
    std::set<Player*> mTouched;
    std::vector<Outgoing> mBeforeAnswer, mAfterAnswer;
    std::vector<Request> mActs;
};

}  // namespace sandbox
