// A stand-in for the game's servers, on free ports of this machine. Only for the game's thread.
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
class ListeningPort;
class Server;
class World;
struct Player;

struct Options {
    std::filesystem::path folder;  // for the saved file; if empty, nothing is saved

    // Makes runs repeatable: a frame begins only when everything sent has arrived, and the date advances with the
    // frames.
    bool lockStep = false;
};

class Sandbox {
public:
    explicit Sandbox(const Options& options = {});  // destroy it before calling DestroySingletons()
    ~Sandbox();                                     // handles the requests that have arrived, and saves

    const std::string& Url() const;  // URL of the account server, which is all that a client needs

    // --- Player, seed and date
    void ChoosePlayer(const std::string& account);  // used at the next login; throws if the account is unknown
    void SetSeed(uint64_t seed);

    // Advances the clocks of the device and the servers, but no timers. The client's copy of the server time is not
    // changed.
    void PassTime(std::chrono::seconds time);

    // --- Errors for the next request with this message name: "DelMailReqMsg" or "DelMail". An unknown name throws.
    // RefuseNext logs a warning when the request comes.
    void RefuseNext(const std::string& request, protocol::RetCode code = protocol::RcErr);
    void DropNext(const std::string& request);
    void DelayNext(const std::string& request, double seconds);  // delays the player's later requests too
    void CutAllLines();
    Trouble trouble;

    // Returns whether a request or an answer is on its way, or waits in the client for the next frame. Ignores those
    // that a script delays.
    bool IsAnythingUnderWay() const;

    bool CannotSave() const;  // for example while the disk is full; requests are not answered then

    // --- Access to the servers' state; see sandbox/world.h and sandbox/player.h.
    // Runs a function like a handler: saves its changes, then sends its notifications.
    void Do(const std::function<void()>& call);
    Player* FindPlayer(const std::string& account);

private:
    const std::unique_ptr<Server> mServer;

public:
    World& world;
    AccountServer& accounts;
    DataHost& dataHost;
    ListeningPort &loginPort, &lobbyPort, &chatPort;
    int Port() const;  // port of the login server
};

}  // namespace sandbox
