// A stand-in for the game's servers, on free ports of this machine, and what scripts and tests can do with it. Its
// sockets have a thread of their own; all else happens within the frames, and all here is for the game's thread.
#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "protocol/ret_code.pb.h"
#include "sandbox/date.h"
#include "sandbox/trouble.h"

namespace sandbox {

class AccountServer;
class DataHost;
class Door;
class Server;
class World;
struct Player;

struct Options {
    std::filesystem::path folder;  // of the saved file; without one, nothing lasts

    // For runs without a display, so that they always go the same way: a frame begins only when all that was sent has
    // arrived, and the date is a fixed one plus the frames. After a restart it goes on from where it was.
    bool lockStep = false;
};

class Sandbox {
public:
    explicit Sandbox(const Options& options = {});  // in lock-step it has to end before the singletons do
    ~Sandbox();                                     // handles what has arrived, and saves

    const std::string& Url() const;  // of the account server: all that a client has to know

    // --- Who plays, with what luck, and when
    void ChoosePlayer(const std::string& account);  // for the device's next login; throws for an unknown one
    void SetSeed(uint64_t seed);

    // Moves the date, of the device too, but no timer. A client that is logged in has to take the time anew.
    void PassTime(std::chrono::seconds time);

    // --- Mishaps. A request is named as its message is: "DelMailReqMsg", or "DelMail". They throw for an unknown one.
    void RefuseNext(const std::string& request, protocol::RetCode code = protocol::RcErr);  // logs a warning then
    void DropNext(const std::string& request);
    void DelayNext(const std::string& request, double seconds);  // the player's later ones wait behind it
    void CutAllLines();
    Trouble trouble;  // of the lines, until it is taken back

    // Whether a request or an answer is on its way, or waits in the client for its frame. What a mishap holds back is
    // not.
    bool IsAnythingUnderWay() const;

    bool CannotSave() const;  // the disk is full, say: until it can, nothing is answered

    // --- Behind the scenes; sandbox/world.h and sandbox/player.h tell what there is.
    // Runs a function as a handler is run: what it changes is saved, and what it sends leaves after that. The web
    // servers stand still meanwhile.
    void Do(const std::function<void()>& call);
    Player* FindPlayer(const std::string& account);

private:
    const std::unique_ptr<Server> mServer;

public:
    World& world;
    AccountServer& accounts;
    DataHost& dataHost;
    Door &loginDoor, &lobbyDoor, &chatDoor;  // all serve whatever they are asked
    int Port() const;                        // of the login server
};

}  // namespace sandbox
