// Measures the difficulty of the campaign. New players go through it in the sandbox: some only use the ships that they
// summon, others develop their ships as the guides advise. The table shows what the typical player of each kind has
// when reaching a level, and how many lose there. It ends before the hard levels, which take weeks, in which players
// also rank up their ships. From the project's root:
//
//     build/run/battle_bench --benchmark_filter=Journey
#include <benchmark/benchmark.h>

#include "battle/level_battles.h"
#include "battle/records/pve_battle_infos.h"
#include "config/campaign_star_reward_raw.h"
#include "config/crews_info_raw.h"
#include "config/level_reward_raw.h"
#include "config/system_config.h"
#include "config/tutorial_raw.h"
#include "engine/test_folder.h"
#include "items/crew_item_data.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/gacha/gacha.pb.h"
#include "protocol/mail/mail.pb.h"
#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "protocol/player/level_rewards.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "protocol/task/periodic_task_awards.pb.h"
#include "protocol/task/progress_task_awards.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/level.h"
#include "sandbox/books/ships.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"
#include "sandbox/sandbox.h"

namespace {

using sandbox::CountOf;

// Ids of items, as CountOf and Grant take them.
constexpr int kSilver = 2, kOrders = 50;
constexpr std::array kPools{331001, 331002, 331003, 332001};  // those that are always open

// A ship and its crews, copied from the player's records. The copy keeps the state from before a
// battle, whatever the player receives afterwards.
struct Member {
    protocol::ShipInfo ship;
    std::vector<protocol::CrewInfo> crews;

    // Builds a new item around its own copy of the messages at each call, so a battle can work on
    // its ships without touching this member or the ships of another battle.
    std::shared_ptr<ShipItemData> AsItem() const {
        auto item = std::make_shared<ShipItemData>(std::make_shared<protocol::ShipInfo>(ship));
        CrewList aboard;
        for (const protocol::CrewInfo& crew : crews) aboard.push_back(std::make_shared<CrewItemData>(crew));
        item->SetCrews(aboard);
        return item;
    }
};
using Crewed = std::vector<Member>;

// Plays one player of a sandbox, who must exist there as long as the captain does. Almost
// everything goes through requests, as from a client; only the starting gifts and extra orders are
// granted directly. Fleet, silver and progress stay in the sandbox and are read anew when needed,
// so the captain itself remembers little more than the claimed chests and whether crews were open.
class Captain {
public:
    // The player has to be added first, because the later steps look it up by name. Then come two
    // ships, the packages of the tutorial, the login and the attachments of the welcome mails, so
    // that the journey starts where the tutorial would leave a player.
    Captain(sandbox::Sandbox& servers, const std::string& name, int firstShip) : mServers(servers), mName(name) {
        Do([&] { servers.world.AddPlayer(name, name); });
        Do([&] {
            for (const int kind : {firstShip, SystemConfig::TutorialGachaShipId})
                ReceiveShip(Self(), sandbox::NewShip(*ship_info_raw::GetData(kind)));
            // Rows that name themselves as their predecessor give nothing here, nor do those
            // without a package.
            for (const tutorial_raw* row : tutorial_raw::GetDataList())
                if (row->prev_id != row->id && row->item_pkg > 0) Receive(row->item_pkg);
        });
        Do([&] { Did(Self(), sandbox::LoggedIn()); });  // assigns missions and tasks
        protocol::OnekeyGetMailAttachmentsReqMsg welcome;
        welcome.set_sender_type(1);
        Ask(welcome);
    }

    int Level() const { return Self().Level(); }

    // Whether a mission is finished, or crews were unlocked since the last call.
    bool IsCalledToPort() {
        // Stores the new state and returns the old one, so the unlocking is reported by one call
        // only. With crews opened since the last call this compares false with true; the next call
        // compares true with true.
        const bool hadCrews = std::exchange(mHasCrews, IsOpen(Self(), protocol::SysCrew));
        return hadCrews != mHasCrews || FinishedMission() != 0;
    }

    // Asks again after each award, because claiming one mission can bring up another that is
    // already finished. The loop ends when the current mission is unfinished or awarded, so it
    // relies on each claim changing the player's record.
    void ClaimMissions() {
        while (const uint32_t mission = FinishedMission()) {
            protocol::TakeProgressTaskAwardReqMsg request;
            request.set_task_id(mission);
            Ask(request);
        }
    }

    void ClaimTasks() {
        // A copy, since each claim changes the list of tasks in the player's record during the
        // loop.
        const auto today = Self().Assets().daily_tasks().tasks();
        for (const protocol::CommonTaskDetail& task : today) {
            if (!task.is_finished() || task.is_awarded()) continue;
            protocol::TakeDailyTaskAwardReqMsg request;
            request.set_task_id(task.task_base().task_id());
            Ask(request);
        }
    }

    // For the player's level and stars.
    void ClaimChests() {
        // A chest is only noted in mChests once its level is reached, because the insertion is the
        // second half of the condition. At level 7 a chest for level 10 is passed over without a
        // note, and a later visit can still claim it, once.
        for (const level_reward_raw* chest : level_reward_raw::GetDataList()) {
            if (chest->level > Level() || !mChests.insert(chest).second) continue;
            protocol::TakePlayerLvRewardReqMsg request;
            request.set_level(chest->level);
            Ask(request);
        }
        std::map<int, int> stars;  // by difficulty
        // Adds up the stars of each difficulty separately. Levels with 3, 2 and 3 stars give 8,
        // which opens a chest for 6 stars but not one for 9.
        for (const auto& level : Self().Assets().campaign_record().campaign_statistics())
            stars[campaign_level_raw::GetData(static_cast<int>(level.campaign_id()))->hard] += level.star();
        for (const campaign_star_reward_raw* chest : campaign_star_reward_raw::GetDataList()) {
            // A difficulty without any record counts as 0 stars, as the map creates the missing
            // entry.
            if (chest->need_stars > stars[chest->hard] || !mChests.insert(chest).second) continue;
            protocol::TakeCampaignStarAwardReqMsg request;
            request.set_hard_lv(chest->hard);
            request.set_star(chest->need_stars);
            Ask(request);
        }
    }

    // Spends what it can on the pools that are always open, in the order in which they are
    // published. Nothing is put aside here; only TrainCrews keeps a reserve of silver.
    void Summon() {
        const auto published = sandbox::Published().Record<protocol::ResidentConfig>("resident_config");
        for (const auto& pool : published.gacha_info_raws()) {
            if (std::ranges::count(kPools, pool.id()) == 0) continue;
            // Items, silver and berths are read again before each summon, since the one before
            // used some of each. The loop stops at whichever runs out first.
            while (CountOf(Self(), pool.consume_item_id()) >= pool.consume_item_cnt() &&
                   CountOf(Self(), kSilver) >= pool.consume_money_cnt() && HasFreeBerth(Self())) {
                protocol::GachaReqMsg request;
                request.set_gacha_cfg_id(pool.id());
                Ask(request);
            }
        }
    }

    // Distributes them evenly, with the flagship slightly ahead.
    void ReadLogbooks(const std::vector<uint32_t>& ships) {
        // Uses one book per request, so that the next pupil is chosen by the levels that the last
        // book has led to. Reading stops when there are no books left or less than 100 silver.
        for (const item_raw* book : item_raw::GetDataList())
            while (book->type == protocol::ITEM_TYPE_ShipXp && CountOf(Self(), book->id) > 0 &&
                   CountOf(Self(), kSilver) >= 100) {
                // The ship with the lowest value gets the book. The flagship, the first in the
                // list, counts as three levels lower: at level 12 it counts as 9 and goes before a
                // ship of level 10. Ships at their maximum get the largest number, so they are
                // chosen only when no other is left.
                const auto wanting = [&](uint32_t id) {
                    const auto ship = sandbox::ShipAsItem(Self(), id);
                    return ship->LevelRankAttribute().IsLevelMax
                               ? INT_MAX
                               : ship->LevelRankAttribute().Level() - (id == ships[0] ? 3 : 0);
                };
                // Needs at least one ship. Among equals the first wins, which again favours the
                // flagship.
                const uint32_t pupil = *std::ranges::min_element(ships, {}, wanting);
                // Even the neediest ship is at its maximum, so other books would not help either,
                // and the whole method ends.
                if (wanting(pupil) == INT_MAX) return;
                protocol::ShipLvUpReqMsg request;
                request.set_id(pupil);
                request.add_item_food()->set_item_id(book->id);
                request.mutable_item_food(0)->set_cnt(1);
                Ask(request);
            }
    }

    // Raises the crews of all ships in passes, so that none gets far ahead while silver is short.
    // The pass for level 2 makes one attempt with each crew member at level 2 or below. With upTo
    // = 4 the passes are 0 to 3, and whoever has reached level 4 is left alone; one whose attempts
    // fail is tried again in the next pass. With 0 nothing happens.
    void TrainCrews(const std::vector<uint32_t>& ships, uint32_t upTo) {
        constexpr int kReserve = 4000;  // silver, for summons and failed attempts
        for (uint32_t level = 0; level < upTo; ++level)
            for (const uint32_t ship : ships)
                for (const protocol::CrewInfo& crew : CrewsAboard(Self(), ship)) {
                    // The silver is counted before each attempt, so training stops as soon as it
                    // falls below the reserve.
                    if (crew.lv() > level || CountOf(Self(), kSilver) < kReserve) continue;
                    protocol::CrewLvUpReqMsg request;
                    request.set_id(crew.id());
                    request.set_ship_id(ship);
                    Ask(request);
                }
    }

    // Everything that the player does in the port.
    void Prepare(bool develops, uint32_t crewLevel) {
        // Rewards are collected before anything is spent, because they pay for the summons.
        // Players who don't develop their ships leave after summoning: their tasks, chests, books
        // and crews stay unused.
        ClaimMissions();
        if (develops) ClaimTasks();
        if (develops) ClaimChests();
        Summon();
        if (!develops) return;
        // Chosen after the summons, so that new ships count, and only once: books, crews and
        // training all go to the same five, even if their order by power changes meanwhile.
        const auto best = StrongestShips(5);
        ReadLogbooks(best);
        if (!IsOpen(Self(), protocol::SysCrew)) return;
        for (const uint32_t ship : best) FillPosts(ship);
        TrainCrews(best, crewLevel);
    }

    // Compares the ships one by one and without their crews, so a ship doesn't win its place
    // merely because its posts are filled. The first of the returned ids is the strongest and
    // serves as the flagship.
    std::vector<uint32_t> StrongestShips(int count) const {
        std::vector<std::pair<float, uint32_t>> ships;
        // The power is negated so that an ascending sort puts the strongest first: 900, 1200 and
        // 1000 become -1200, -1000 and -900. Ships of equal power are ordered by id, which keeps
        // the choice repeatable.
        for (const auto& ship : Self().Assets().ships().ships())
            ships.emplace_back(-level_battles::PowerOf({Member{ship, {}}.AsItem()}), ship.id());
        std::ranges::sort(ships);
        // With fewer ships than asked for, all are returned. Without the minimum, resize would add
        // pairs with the id 0.
        ships.resize(std::min<size_t>(ships.size(), count));
        std::vector<uint32_t> ids;
        for (const auto& [power, id] : ships) ids.push_back(id);
        return ids;
    }

    // Keeps the order of the ids, so the flagship stays first in the battle too.
    Crewed TeamOf(const std::vector<uint32_t>& ships) const {
        Crewed team;
        for (const uint32_t id : ships) team.push_back({ShipOrRefuse(Self(), id), CrewsAboard(Self(), id)});
        return team;
    }

    // Fights the level, which gives experience and, for a victory, loot.
    void Sail(const campaign_level_raw& level, const std::vector<uint32_t>& ships, const PveBattleResult& result,
              int enemies) {
        // Tops up the orders when they don't cover the level, so that waiting for energy never
        // holds up the journey.
        if (CountOf(Self(), kOrders) < level.energy_cost) Do([&] { Grant(Self(), {{kOrders, 60}}, protocol::IcsGm); });
        protocol::ChallengeCampaignStartReqMsg start;
        start.set_campaign_id(level.id);
        for (const uint32_t ship : ships) {
            // The new entry is added before the size is read, so the first ship gets the index 0.
            start.add_team()->set_idx(start.team_size() - 1);
            start.mutable_team()->rbegin()->set_ship_id(ship);
        }
        Ask(start);
        // The sandbox is told the result, which comes from a battle fought outside it or from
        // Victory(). The time is always given as 60 seconds.
        protocol::ChallengeCampaignFinishReqMsg finish;
        finish.set_campaign_id(level.id);
        finish.set_win(result.IsPlayerVictory);
        finish.set_stars(result.StarCount);
        finish.set_sec_time(60);
        finish.set_total_npc_count(enemies);
        finish.set_kill_npc_count(result.KilledEnemyCount());
        Ask(finish);
    }

private:
    // Looks the player up at each call instead of keeping a pointer. The name must be known to the
    // world already.
    sandbox::Player& Self() const { return *mServers.FindPlayer(mName); }
    void Do(const std::function<void()>& call) { mServers.Do(call); }
    void Receive(int package) { Grant(Self(), sandbox::ItemsOfPackage(package), protocol::IcsGm); }

    template <class Request>
    void Ask(const Request& request) {
        // The answer isn't returned. Callers see the effect of a request by reading the player's
        // record again, as the loops of ClaimMissions and Summon do.
        mServers.world.Handle(Self(), sandbox::ToPacket(request));
    }

    // Returns the current mission if it is finished, otherwise 0.
    uint32_t FinishedMission() const {
        // Only the current mission of the line counts; another that is finished as well has to
        // wait until it becomes the current one.
        const protocol::PartProgressTaskInfo& line = Self().Assets().progress_task_info().part_info();
        const bool isDone = std::ranges::any_of(line.tasks(), [&](const protocol::CommonTaskDetail& task) {
            return task.task_base().task_id() == line.cur_doing_task_id() && task.is_finished() && !task.is_awarded();
        });
        return isDone ? line.cur_doing_task_id() : 0;
    }

    // Puts the first fitting crew member from the bag into each free slot, without comparing them.
    // Slots that are already filled stay as they are, so later visits only add to the crew.
    void FillPosts(uint32_t ship) {
        std::set<int> taken;
        for (const auto& crew : CrewsAboard(Self(), ship)) taken.insert(sandbox::KindOf(crew).slot);
        // A copy, because each request moves a crew member out of the bag during the loop.
        const auto bag = Self().Assets().crews().crews();
        for (const protocol::CrewInfo& crew : bag) {
            // The insertion fails for a slot that is taken, by someone aboard or by an earlier
            // choice in this loop. Accessories are ruled out before it, so they don't mark a slot
            // as taken.
            if (sandbox::KindOf(crew).IsAccessory() || !taken.insert(sandbox::KindOf(crew).slot).second) continue;
            protocol::EquipShipCrewReqMsg request;
            request.set_ship_id(ship);
            request.set_bag_crew_id(crew.id());
            Ask(request);
        }
    }

    sandbox::Sandbox& mServers;
    const std::string mName;
    bool mHasCrews = false;
    // Holds the addresses of rows from two tables, those for levels and those for stars, hence the
    // untyped pointers.
    std::set<const void*> mChests;  // already claimed
};

// --- The campaign

// Attempts until players give up. They continue with the next level all the same.
constexpr int kPatience = 10;

// The numbers must not be empty. With an even count this is the upper of the two in the middle: of
// 60 numbers, the 31st in ascending order. They are taken by value because nth_element reorders
// them.
int Median(std::vector<int> numbers) {
    const auto middle = numbers.begin() + std::ssize(numbers) / 2;
    std::ranges::nth_element(numbers, middle);
    return *middle;
}

// The ships are those of the team for this level, not the whole fleet, and their level is the
// median of that team.
struct Stop {  // what a player has when reaching a level, and the number of attempts until the victory
    int captainLevel, ships, shipLevel, crews;
    int attempts = 0;
};
using Way = std::map<const campaign_level_raw*, std::vector<Stop>>;

Stop Arrive(int captainLevel, const Crewed& team) {
    std::vector<int> levels;
    for (const Member& member : team) levels.push_back(static_cast<int>(member.ship.lv()));
    const int crews = SumOf(team, [](const Member& member) { return static_cast<int>(member.crews.size()); });
    return {captainLevel, static_cast<int>(std::ssize(team)), Median(std::move(levels)), crews};
}

using FoughtLevel = std::shared_ptr<const CampaignPveBattleInfo>;

FoughtLevel FightLevel(const campaign_level_raw& level, const Crewed& crewed,
                       const std::shared_ptr<BattleStage>& stage) {
    // Counts on through all battles of all players, so each attempt gets another seed and can end
    // differently with the same ships. As it starts at 0, a run of the benchmark can still be
    // repeated.
    static uint32_t sSeed = 0;
    const auto battle = std::make_shared<CampaignPveBattleInfo>(level);
    for (const Member& member : crewed) battle->PlayerShips.push_back(member.AsItem());
    level_battles::Fight(battle, stage, ++sSeed);
    return battle;
}

// A result with three stars for battles that aren't fought: the level on which a player gives up,
// and the earlier level repeated for its loot.
PveBattleResult Victory() {
    PveBattleResult result;
    result.IsPlayerVictory = true;
    result.StarCount = 3;
    return result;
}

auto NormalLevels() {
    return campaign_level_raw::GetDataListIf([](const campaign_level_raw& level) { return level.hard == 1; });
}

// Players return to the port before each chapter and after each defeat. Those who develop their ships also train crews:
// to the level that a mission asks for after the first chapter, and further after a defeat. The others repeat the
// previous level after a defeat, for its loot.
void Travel(Captain captain, bool develops, Way& way, const std::shared_ptr<BattleStage>& stage) {
    // A first visit before any level, so that the starting gifts are already spent when the first
    // team is chosen.
    captain.Prepare(develops, 0);
    const campaign_level_raw* before = nullptr;
    for (const campaign_level_raw* level : NormalLevels()) {
        for (int attempt = 1;; ++attempt) {
            // Asked in a line of its own, because the call also updates what the captain
            // remembers. Inside the condition below it would be skipped after a defeat or at the
            // start of a chapter, and the same unlocking would be reported later.
            const bool isCalled = captain.IsCalledToPort();
            if (attempt > 1 || level->level == 1 || isCalled)
                captain.Prepare(develops, attempt > 1 ? 8 : level->campaign > 1 ? 4 : 0);
            // Chosen again for each attempt, since the visit to the port may have brought stronger
            // ships.
            const auto ships = captain.StrongestShips(level->formation_num);
            const Crewed team = captain.TeamOf(ships);
            // Only the first attempt adds an entry, before the battle, so the table shows what
            // players have on arrival and not after preparing for another try.
            if (attempt == 1) way[level].push_back(Arrive(captain.Level(), team));
            const FoughtLevel battle = FightLevel(*level, team, stage);
            const bool isWon = battle->BattleResult->IsPlayerVictory, givesUp = !isWon && attempt == kPatience;
            // A defeat counts the victory that is still to come. Winning the third attempt leaves
            // 3, while ten defeats leave 11, more than kPatience, which marks those who gave up.
            way[level].back().attempts = attempt + !isWon;
            // The last defeat of those who give up is reported as a victory, so that the sandbox
            // lets them go on to the next level.
            captain.Sail(*level, ships, givesUp ? Victory() : battle->PveBattleResult(),
                         battle->LevelData().total_enemy_count);
            if (isWon || givesUp) break;
            // Before the first level there is nothing to repeat, so a defeat there is simply
            // followed by the next attempt.
            if (before && !develops) captain.Sail(*before, captain.StrongestShips(before->formation_num), Victory(), 1);
        }
        before = level;
    }
}

// --- The table

int MedianOf(const std::vector<Stop>& stops, int Stop::*number) {
    // The pointer to a member selects the column, so one function serves all the numbers of a
    // stop.
    std::vector<int> numbers;
    for (const Stop& stop : stops) numbers.push_back(stop.*number);
    return Median(std::move(numbers));
}

std::string Describe(const std::vector<Stop>& stops) {
    // Since attempts includes the victory, more than 1 means at least one defeat, more than 2 at
    // least two, and more than kPatience that the player gave up. Each column therefore includes
    // those to its right.
    const auto countBeyond = [&](int attempts) {
        return std::ranges::count_if(stops, [=](const Stop& stop) { return stop.attempts > attempts; });
    };
    return fmt::format("{:3} {:5} x {:2} {:5} {:6} {:5} {:5}", MedianOf(stops, &Stop::captainLevel),
                       MedianOf(stops, &Stop::ships), MedianOf(stops, &Stop::shipLevel), MedianOf(stops, &Stop::crews),
                       countBeyond(1), countBeyond(2), countBeyond(kPatience));
}

void Journey(benchmark::State& state) {
    const auto stage = level_battles::PrepareRules();
    const TestFolder folder;
    for (auto _ : state) {
        // Each kind of player has its own record, filled by all the travels and read only after
        // the last of them.
        Way ofSailors, ofDevelopers;
        for (int i = 0; i < state.range(); ++i) {
            // Each player gets a new sandbox, because one with many players would be slow.
            sandbox::Sandbox servers({.folder = folder.path / std::to_string(i)});
            // Differs between the sandboxes, so their players have different luck, but is the same
            // in each run.
            servers.SetSeed(i + 1);
            // The three first ships take turns: of 60 pairs, 20 start with each. Both captains of
            // a pair get the same one, which keeps the two halves of the table comparable.
            const int firstShip = std::array{104, 202, 302}[i % 3];
            Travel({servers, "sailor", firstShip}, false, ofSailors, stage);
            Travel({servers, "developer", firstShip}, true, ofDevelopers, stage);
        }
        fmt::print(
            "Of {:<5} captains             as guided                            only sails\n"
            "level        his  ships x lv crews   lose twice quits   his  ships x lv crews   lose twice quits\n",
            state.range());
        // Needs at least one captain of each kind, because the medians are taken from their stops.
        for (const campaign_level_raw* level : NormalLevels())
            fmt::print("{}-{}         {}   {}\n", level->campaign, level->level, Describe(ofDevelopers[level]),
                       Describe(ofSailors[level]));
    }
    DestroySingletons();
}

// The argument is the number of captains of each kind, so 120 players travel in all.
BENCHMARK(Journey)->Arg(60)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
