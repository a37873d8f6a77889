#include "sandbox/world.h"

#include <utility>

#include "config/attribute_raw.h"
#include "config/crew_price_raw.h"
#include "config/crews_info_raw.h"
#include "config/database_file.h"
#include "config/fleet_boss_reward_raw.h"
#include "config/hall_upgrade_raw.h"
#include "config/record.h"
#include "config/system_config.h"
#include "engine/folders.h"
#include "sandbox/connection.h"
#include "sandbox/handlers.h"
#include "sandbox/saved_file.h"
#include "sandbox/stored_players.h"

namespace sandbox {

namespace {

struct Calendar {
    static constexpr char kName[] = "calendar";
    int64_t lastDay = 0;   // last day whose beginning was handled
    int64_t seenLast = 0;  // last day on which the servers ran; 0 in older saved games
    FIELDS(lastDay, seenLast)
};

struct AccountIds {
    static constexpr char kName[] = "account_ids";
    std::map<std::string, uint32_t> ids;
    FIELDS(ids)
};

// Loads the tables from the database that the client has opened or, if none is open, from the program's folder.
void PrepareTables() {
    if (!IsConfigDatabaseOpen()) OpenConfigDatabase(Folders().readOnly / "Assets/InnerResources/Sql/Local.bytes");
    static int sReadFrom = 0;
    if (std::exchange(sReadFrom, openedConfigDatabases) == openedConfigDatabases) return;
    SystemConfig::Initialize();
    attribute_raw::ForceInit();  // not ForceInitTables(), which also loads tables that need the client's assets
    crews_info_raw::ForceInit();
    crew_price_raw::ForceInit();
    hall_upgrade_raw::ForceInit();
    fleet_boss_reward_raw::ForceInit();
}

template <class From, class To>
void MoveAll(From& from, To& to) {
    for (auto& element : std::exchange(from, {})) to.push_back(std::move(element));
}

}  // namespace

void Player::Queue(Packet packet, bool isAfterAnswer) { world.Send({this, nullptr, std::move(packet)}, isAfterAnswer); }

World::World(const Handlers& handlers, SavedGame saved) : handlers(handlers) {
    mRecords.kept = std::move(saved.records);
    for (SavedPlayer& each : saved.players) {
        Player& player = mPlayers.emplace_back(*this, each.account, each.accountId);
        player.data.ParseFromString(each.data);
        player.keptData = std::move(each.data);
        player.records.kept = std::move(each.records);
    }
}

std::vector<std::string> World::Accounts() const {
    std::vector<std::string> accounts;
    for (const Player& player : mPlayers) accounts.push_back(player.account);
    return accounts;
}

void World::SaveTo(SavedGame& saved) const {
    saved.records = mRecords.kept;
    for (const Player& player : mPlayers)
        saved.players.push_back({player.account, player.accountId, player.keptData, player.records.kept});
}

// Prepares the players of the saved game, and creates the predefined players that it lacks. This needs the tables, so
// it waits until a player is first requested.
void World::Prepare() {
    PrepareTables();
    if (std::exchange(mIsPrepared, true)) return;
    for (Player& player : mPlayers) RunAndLogErrors([&] { Step([&] { handlers.onLoad.Run(Touch(player)); }); });
    const StoredPlayers stored(handlers);
    for (const std::string& account : StoredPlayers::Accounts())
        if (!FindPlayer(account)) RunAndLogErrors([&] { Step([&] { stored.Add(*this, account); }); });
    CatchUpDays();
}

Player& World::Touch(Player& player) {
    mTouched.insert(&player);
    return player;
}

Player* World::FindPlayer(const std::string& account) {
    Prepare();
    const auto found = std::ranges::find(mPlayers, account, &Player::account);
    return found == mPlayers.end() ? nullptr : &Touch(*found);
}

Player* World::FindPlayer(uint64_t id) {
    Prepare();
    const auto found = std::ranges::find(mPlayers, id, &Player::Id);
    return found == mPlayers.end() ? nullptr : &Touch(*found);
}

std::vector<Player*> World::Players() {
    Prepare();
    std::vector<Player*> all;
    for (Player& player : mPlayers) all.push_back(&Touch(player));
    return all;
}

uint32_t World::AccountIdOf(const std::string& account) {
    auto& ids = Record<AccountIds>().ids;
    return ids.emplace(account, 1001 + ids.size()).first->second;
}

Player& World::AddPlayer(const std::string& account, const std::string& name, uint64_t id) {
    Prepare();
    Player& player = Touch(mPlayers.emplace_back(*this, account, AccountIdOf(account)));
    auto& info = *player.data.mutable_base_info();
    info.set_player_id(id != 0 ? id : 30'000 + player.accountId);
    info.set_key(std::to_string(info.player_id()));
    player.Role().set_name(name);
    player.Role().set_lv(1);
    player.data.set_create_time(NowInSeconds());
    handlers.onNewPlayer.Run(player);
    return player;
}

void World::Send(Outgoing outgoing, bool isAfterAnswer) {
    // A player without a connection gets everything at the next login.
    if (outgoing.player && !outgoing.player->connection) return;
    (isAfterAnswer ? mAfterAnswer : mBeforeAnswer).push_back(std::move(outgoing));
}

void World::Step(const std::function<void()>& call) {
    try {
        call();
    } catch (const Refusal& refusal) {
        RollBack();
        throw std::runtime_error("the sandbox refuses: " + refusal.why);
    } catch (...) {
        RollBack();
        throw;
    }
    Commit();
}

void World::Commit() {
    hasChanged |= mRecords.Commit();
    for (Player* player : std::exchange(mTouched, {})) {
        hasChanged |= player->records.Commit();
        if (std::string data = player->data.SerializeAsString(); data != player->keptData) {
            player->keptData = std::move(data);
            hasChanged = true;
        }
    }
    MoveAll(mBeforeAnswer, outbox);
    MoveAll(mAfterAnswer, outbox);
    MoveAll(mActs, mDueActs);
}

void World::RollBack() {
    mRecords.RollBack();
    for (Player* player : std::exchange(mTouched, {})) {
        player->records.RollBack();
        player->data.ParseFromString(player->keptData);
    }
    // Remove the players that the undone transaction created: only they have never been committed.
    mPlayers.remove_if([](const Player& player) { return player.keptData.empty(); });
    mBeforeAnswer.clear();
    mAfterAnswer.clear();
    mActs.clear();
}

void World::Do(const std::function<void()>& call) {
    Commit();
    CatchUpDays();
    for (Player& player : mPlayers) Touch(player);  // add all to the transaction, because `call` may change any player
    Step(call);
    RunActs();
}

void World::RunTimeHooks() {
    Commit();
    CatchUpDays();
    for (Player& player : mPlayers)
        if (player.connection && player.connection->IsOpen())
            RunAndLogErrors([&] { Step([&] { handlers.onTime.Run(Touch(player)); }); });
    RunActs();
}

void World::Handle(Player& player, const Packet& request, std::optional<protocol::RetCode> code) {
    Commit();
    Prepare();
    CatchUpDays();
    AnswerPlayer(player, request, code, false);
    RunActs();
}

void World::AnswerPlayer(Player& player, const Packet& request, std::optional<protocol::RetCode> code, bool isAct) {
    RunAndLogErrors([&] { Step([&] { handlers.onTime.Run(Touch(player)); }); });
    Answer(request, {.player = isAct ? nullptr : &player}, [&](const Message& message, Message* answer) {
        // Run the handler even if the request will be refused: it copies the request's ids to the answer.
        handlers.Find(request.id)->forPlayer(Touch(player), message, answer);
        if (code) Refuse(*code, "it was told to");
    });
}

void World::Handle(Guest& guest, const Packet& request, std::optional<protocol::RetCode> code) {
    Commit();
    CatchUpDays();
    Answer(request, {.connection = guest.connection}, [&](const Message& message, Message* answer) {
        if (code) Refuse(*code, "it was told to");
        handlers.Find(request.id)->forGuest(guest, message, answer);
    });
    RunActs();
}

void World::Answer(const Packet& request, Outgoing to, const std::function<void(const Message&, Message*)>& handle) {
    const Handlers::Handler* handler = handlers.Find(request.id);
    if (!handler) return LogError("The sandbox has no handler for {}.", protocol::MessageName(request.id));
    const auto message = protocol::CreateMessage(request.id), answer = protocol::CreateMessage(handler->answerId);
    const auto fail = [&](protocol::RetCode code) {
        RollBack();
        if (answer && !protocol::SetRetCode(handler->answerId, *answer, code)) answer->Clear();
    };
    try {
        if (!message->ParseFromString(request.body)) throw std::runtime_error("it cannot be read");
        handle(*message, answer.get());
    } catch (const Refusal& refusal) {
        LogWarning("The sandbox refuses {} with {}: {}.", protocol::MessageName(request.id),
                   protocol::RetCode_Name(refusal.code), refusal.why);
        fail(refusal.code);
    } catch (const std::exception& error) {
        LogError("The sandbox fails at {}: {}.", protocol::MessageName(request.id), error.what());
        fail(protocol::RcErr);
    }
    if (answer && (to.player || to.connection))
        Send({to.player, to.connection, {0, handler->answerId, answer->SerializeAsString()}}, false);
    Commit();
}

void World::RunActs() {
    while (!mDueActs.empty()) {
        const Request act = std::move(mDueActs.front());
        mDueActs.pop_front();
        AnswerPlayer(*act.player, act.packet, {}, true);
    }
}

void World::CatchUpDays() {
    if (!mIsPrepared || NowInSeconds() < kOldestDate) return;
    NoticeDate();
    BeginMissedDays();
}

void World::NoticeDate() {
    const auto [lastDay, seenLast] = Record<Calendar>();
    const int64_t today = Today();
    if ((seenLast != 0 ? seenLast : lastDay) > today) {
        PrepareTables();
        for (Player& player : mPlayers)
            RunAndLogErrors([&] { Step([&] { handlers.onClockBack.Run(Touch(player)); }); });
    }
    if (seenLast != today) Step([&] { Record<Calendar>().seenLast = today; });
}

// Runs BeginDay for all days that have begun since the last call. After the device's clock was set back by at most
// kFarAhead days, no day begins a second time.
void World::BeginMissedDays() {
    constexpr int64_t kFarAhead = 7, kMostDays = 100;
    const int64_t lastDay = Record<Calendar>().lastDay, today = Today();
    if (lastDay >= today && lastDay <= today + kFarAhead) return;
    const int64_t next = lastDay > today ? today : lastDay + 1;
    if (lastDay != 0)
        for (int64_t day = std::max(next, today - kMostDays); day <= today; ++day) BeginDay(day);
    Step([&] { Record<Calendar>().lastDay = today; });
}

// Runs the handlers for the beginning of a day. Only logs their errors, so that a failing handler does not block the
// game.
void World::BeginDay(int64_t day) {
    PrepareTables();
    const PastDate date(BeginningOfDay(day));
    const bool isNewWeek = WeekOfDay(day) != WeekOfDay(day - 1);
    const auto step = [&](const std::function<void()>& call) { RunAndLogErrors([&] { Step(call); }); };
    step([&] {
        if (isNewWeek) handlers.onWorldWeek.Run(*this);
        handlers.onWorldDay.Run(*this);
    });
    for (Player& player : mPlayers)
        step([&] {
            if (isNewWeek) handlers.onWeek.Run(Touch(player));
            handlers.onDay.Run(Touch(player));
        });
    RunActs();
}

}  // namespace sandbox
