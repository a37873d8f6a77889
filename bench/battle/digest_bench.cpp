// Checks that the rules still produce exactly the same battles: prints a number for each mode, to compare before and
// after a change that should not affect them. From the project's root: build/run/battle_bench
// --benchmark_filter=Digests
#include <benchmark/benchmark.h>

#include "battle/battle_digest.h"
#include "battle/level_battles.h"
#include "config/fleet_boss_difficulty_data.h"
#include "config/fleet_boss_raw.h"
#include "config/raid_rank_info_raw.h"

namespace {

using level_battles::Level;

// The campaign comes first, then the levels beside it, then one made here for each row of fleet
// bosses. The order is fixed, so the battles of a mode reach its digest in the same sequence in
// each run.
std::vector<Level> AllLevels() {
    std::vector<Level> levels = level_battles::LevelsOf<campaign_level_raw>();
    std::ranges::copy(level_battles::LevelsBesideTheCampaign(), std::back_inserter(levels));
    for (const fleet_boss_raw* row : fleet_boss_raw::GetDataList()) {
        const auto level = std::make_shared<FleetBossBattleLevelRaw>();
        level->Init(FleetBossDifficultyData(*row));
        // The boss starts with the whole hull of its row, as in the first battle against it.
        level->BossBeginHp = row->boss_hp;
        levels.push_back(level);
    }
    return levels;
}

// Two teams of developed ships with all their skills.
std::shared_ptr<BattleInfoBase> Raid(uint32_t seed) {
    const auto level = std::make_shared<PvpRaidBattleLevelRaw>();
    level->Init(*raid_rank_info_raw::GetDataList()[0]);
    std::vector<ship_info_raw*> kinds = ship_info_raw::GetDataList();
    // Drops kinds from this list of pointers only; the rows of the table stay as they are.
    std::erase_if(kinds, [](const ship_info_raw* kind) { return kind->not_in_index; });
    const auto draw = [&] {
        TeamShips team;
        for (int i = 0; i < 5; ++i)
            team.push_back(
                level_battles::MakeShip(TakeRandom(kinds)->id, {.level = 40, .rank = 5, .ascensionLevel = 4}));
        return team;
    };
    // Seeded before either team is drawn, so that the ships follow from the seed and not from the
    // battles fought earlier. The player's team is drawn first and the opponent's second; swapping
    // the draws would change the digest.
    Random::Instance().Seed(seed);
    const auto info = level_battles::BattleOf(level, draw());
    info->Opponent = {draw()};
    return info;
}

// With the argument 20, each level is fought with the seeds 0 to 19, and there are 100 * 20 = 2000
// raids, each between two newly drawn teams.
void Digests(benchmark::State& state) {
    const auto stage = level_battles::PrepareRules();
    const int battles = static_cast<int>(state.range());
    for (auto _ : state) {
        // A sorted map, so the modes are printed in the same order each time and two outputs can
        // be compared line by line.
        std::map<std::string, BattleDigest> digests;
        const auto fight = [&](const std::shared_ptr<BattleInfoBase>& info, uint32_t seed) {
            // The first battle of a mode creates its digest, and later ones add to the same
            // object.
            BattleDigest& digest = digests[protocol::BattleModeType_Name(info->ModeType)];
            level_battles::Fight(info, stage, seed, [&] { digest.Listen(); });
        };
        for (const Level& level : AllLevels())
            for (int seed = 0; seed < battles; ++seed)
                fight(level_battles::BattleOf(level, level_battles::RecommendedTeam(*level, seed)), seed);
        for (int seed = 0; seed < 100 * battles; ++seed) fight(Raid(seed), seed);
        for (const auto& [mode, digest] : digests) fmt::print("{:26} {:016x}\n", mode, digest.Value());
    }
    DestroySingletons();
}

// One iteration is enough, as a second would only repeat the battles and print the table again.
BENCHMARK(Digests)->Arg(20)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
