// Measures the difficulty of attacks in a siege: the castellan's best, second and third five ships against all
// defenders of the opponent's towers, by kind of tower. From the project's root: build/run/battle_bench
// --benchmark_filter=Sieges
#include <benchmark/benchmark.h>

#include "battle/level_battles.h"
#include "config/fleet_pvp_attribute_pool_raw.h"
#include "config/fleet_pvp_route_raw.h"
#include "engine/test_folder.h"
#include "items/crew_item_data.h"
#include "sandbox/books/deeds.h"
#include "sandbox/features/siege/siege.h"
#include "sandbox/sandbox.h"

namespace {

// The fifteen strongest ships take part, in three teams of five.
constexpr size_t kTeams = 3, kShips = 5;

// The item gets its own copy of the message, so a battle can't change the record that the ship
// comes from.
std::shared_ptr<ShipItemData> ToItem(const protocol::ShipInfo& ship) {
    return std::make_shared<ShipItemData>(std::make_shared<protocol::ShipInfo>(ship));
}

std::vector<TeamShips> TeamsOf(sandbox::Player& player) {
    TeamShips ships;
    for (const protocol::ShipInfo& ship : player.Assets().ships().ships()) ships.push_back(ToItem(ship));
    // The results are dropped. The calls are there so that the power of each ship is worked out
    // before the sort below reads TotalPower.
    for (const auto& ship : ships) level_battles::PowerOf({ship});
    // Stable, so ships of equal power keep the order of the record and the teams are the same in
    // each run.
    std::ranges::stable_sort(ships, std::greater(), &ShipItemData::TotalPower);
    std::vector<TeamShips> teams(kTeams);
    // Ships 0 to 4 go to the first team, 5 to 9 to the second and 10 to 14 to the third. With 12
    // ships the last team has only two; those beyond 15 stay behind.
    for (size_t i = 0; i < std::min(ships.size(), kTeams * kShips); ++i) teams[i / kShips].push_back(ships[i]);
    return teams;
}

std::shared_ptr<BattleInfoBase> AttackOn(const fleet_pvp_route_raw& tower, int attribute, const TeamShips& team,
                                         const sandbox::SlotDefence& defence) {
    const auto level = std::make_shared<FleetSiegeBattleLevelRaw>();
    level->Init(*tower.Building_Ref());
    TeamShips copies;
    // The team fights many battles, so each gets clones, and damage from one doesn't carry over to
    // the next.
    for (const auto& ship : team) copies.push_back(ship->Clone());
    const auto info = level_battles::BattleOf(level, copies);
    // All five places exist before the defenders are put in by their index, so a gap in the
    // formation stays an empty place instead of moving the others up. An index of 5 or more would
    // throw.
    info->Opponent.emplace().ships.resize(kShips);
    for (const auto& entry : defence.team()) info->Opponent->ships.at(entry.idx()) = ToItem(entry.ship());
    const auto* row = fleet_pvp_attribute_pool_raw::GetData(attribute);
    // A tower whose attribute has no row, or whose row has no aura, is attacked without one.
    if (auto* aura = row ? row->Aura_Ref() : nullptr) info->FleetAuras.push_back(aura);
    return info;
}

void Sieges(benchmark::State& state) {
    const auto stage = level_battles::PrepareRules();
    const int battles = static_cast<int>(state.range());
    const TestFolder folder;
    sandbox::Sandbox sandbox({.folder = folder.path});
    const sandbox::SiegeSeason season = sandbox::SiegeNow();
    // Moves the sandbox's clock to the beginning of the battle phase, before the player logs in
    // and the siege is looked up.
    sandbox.PassTime(std::chrono::seconds(season.BeginOf(protocol::FbstBattle) - sandbox::NowInSeconds()));
    sandbox::Player& castellan = *sandbox.FindPlayer("castellan");
    std::optional<sandbox::SiegeFleet> opponent;
    sandbox.Do([&] {
        Did(castellan, sandbox::LoggedIn());  // creates the fleets
        // Copied out of the siege, because the battles below need the opponent after this call has
        // returned.
        opponent = *sandbox::SiegeOf(castellan, protocol::FbstBattle, protocol::FbstBattle).opponent;
    });
    const std::vector<TeamShips> teams = TeamsOf(castellan);

    fmt::print("tower            teams   power   wins % with {:.0f}, {:.0f}, {:.0f}\n",
               level_battles::PowerOf(teams[0]), level_battles::PowerOf(teams[1]), level_battles::PowerOf(teams[2]));
    for (auto _ : state)
        for (const fleet_pvp_route_raw* tower : sandbox::TowersOf(season)) {
            const auto& defences = opponent->towers[tower->id].defences;
            float power = 0;
            std::array<float, kTeams> wins{};
            for (const sandbox::SlotDefence& defence : defences) {
                TeamShips ships;
                for (const auto& entry : defence.team()) ships.push_back(ToItem(entry.ship()));
                // Adds each defender's share, so this becomes the mean power of the teams on the
                // tower.
                power += level_battles::PowerOf(ships) / defences.size();
                // Each team meets each defending team with the same seeds. With 10 battles and 4
                // defending teams, a victory adds 100 / 40 = 2.5 points, so winning all 40 gives
                // 100%.
                for (size_t team = 0; team < kTeams; ++team)
                    for (int seed = 0; seed < battles; ++seed)
                        wins[team] += 100.0f / (battles * defences.size()) *
                                      level_battles::Fight(
                                          AttackOn(*tower, sandbox::AttributeOf(season, *tower), teams[team], defence),
                                          stage, seed)
                                          .isWon;
            }
            fmt::print("{:16} {:5} {:7.0f} {:8.0f} {:5.0f} {:5.0f}\n", tower->BuildingName(), defences.size(), power,
                       wins[0], wins[1], wins[2]);
        }
    DestroySingletons();
}

// The argument is the number of battles between each attacking team and each defending one.
BENCHMARK(Sieges)->Arg(10)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
