// Passes requests from the sockets' thread to their handlers on the game's thread. Sends each answer when the changed
// state is on disk.
#pragma once

#include <deque>
#include <map>
#include <mutex>

#include "sandbox/account_server.h"
#include "sandbox/connection.h"
#include "sandbox/data_host.h"
#include "sandbox/features/payments/receipt_desk.h"
#include "sandbox/handlers.h"
#include "sandbox/listening_port.h"
#include "sandbox/sandbox.h"
#include "sandbox/saved_file.h"

namespace sandbox {

// Replaces the usual handling of a request. Set by scripts and tests.
struct Mishap {
    std::optional<protocol::RetCode> refusal;
    bool isDropped = false;
    double delay = 0;
};

class Server : public Tracked {
    Loop mLoop;
    Trouble& mTrouble;
    const Callback<void()> mWake = Guard(this, &Server::Update);
    std::mutex mLock;
    struct Arrival {
        std::shared_ptr<Connection> connection;
        Packet packet;
    };
    std::vector<Arrival> mArrived;                          // guarded by mLock
    std::vector<std::shared_ptr<Connection>> mConnections;  // guarded by mLock
    SavedFile mFile;

public:
    Server(const Options& options, Trouble& trouble);
    ~Server();

    void Update();
    void Do(const std::function<void()>& call);
    void CutAllLines();

    std::vector<std::shared_ptr<Connection>> Connections();
    bool HasWork();  // whether requests have arrived, or answers wait until the game is saved
    bool CannotSave() const { return mFile.IsFailing(); }

    Handlers handlers;
    World world;
    ReceiptDesk receipts{world};
    std::map<uint16_t, std::deque<Mishap>> mishaps;  // simulated failures of the next requests, by message id

    // The login server refers players to the lobby server, which refers them to the chat server.
    ListeningPort loginPort{mLoop, [this](int socket, int peerPort) { Accept(socket, peerPort); }};
    ListeningPort lobbyPort{mLoop, [this](int socket, int peerPort) { Accept(socket, peerPort); }};
    ListeningPort chatPort{mLoop, [this](int socket, int peerPort) { Accept(socket, peerPort); }};
    DataHost dataHost;
    AccountServer accounts{loginPort.Number(), dataHost.Url(), mFile};

private:
    struct Request {
        Arrival arrival;
        Player* player;  // null before the player's login
        std::optional<protocol::RetCode> refusal;
        double due;
    };
    struct Leaving {
        std::shared_ptr<Connection> connection;
        Packet packet;
        int64_t save;  // number of the saved game that must be on disk before the packet is sent
        double due;
    };

    SavedGame Load(const Options& options);
    void Accept(int socket, int peerPort);
    void UpdateWithNextFrame();
    void TakeArrived();
    void Take(Arrival arrival);
    void HandleDue();
    void HandleWhatIsLeft();
    void Handle(const Request& request);
    void Save();
    void SaveAndSend();
    void Flush();

    std::vector<Request> mDelayed;
    std::deque<Leaving> mLeaving;
    uint32_t mLastSecond = 0;  // last second in which Handlers::onTime ran
    std::weak_ptr<bool> mNextFrame;
};

}  // namespace sandbox
