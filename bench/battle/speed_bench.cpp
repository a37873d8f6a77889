// Measures the speed of the rules without a stage: whole battles of a campaign level, from copying the team to
// releasing the battle. From the project's root: build/run/battle_bench --benchmark_filter=Speed
#include <benchmark/benchmark.h>

#include "base/bytes_in_use.h"
#include "battle/level_battles.h"
#include "battle/records/battle_statistics.h"
#include "battle/records/pve_battle_infos.h"

namespace {

class CampaignFights {
public:
    explicit CampaignFights(int levelId) {
        mStage = level_battles::PrepareRules();
        mLevel = &Need(campaign_level_raw::GetData(levelId), "level to measure");
        const CampaignPveBattleInfo info(*mLevel);
        for (int seed = 0; seed < 30; ++seed) mTeams.push_back(level_battles::RecommendedTeam(info.LevelData(), seed));
    }
    ~CampaignFights() {
        mStage = nullptr;
        DestroySingletons();
    }

    // Returns the number of turns.
    int FightNext() {
        const auto info = std::make_shared<CampaignPveBattleInfo>(*mLevel);
        for (const auto& ship : mTeams[++mSeed % mTeams.size()]) info->PlayerShips.push_back(ship->Clone());
        info->Statistics = std::make_shared<BattleStatistics>(info->ModeType);
        return level_battles::Fight(info, mStage, mSeed).turns;
    }

private:
    std::shared_ptr<BattleStage> mStage;
    const campaign_level_raw* mLevel;
    std::vector<TeamShips> mTeams;
    uint32_t mSeed = 0;
};

void SpeedOfBattles(benchmark::State& state) {
    CampaignFights fights(static_cast<int>(state.range()));
    double turns = 0;
    for (auto _ : state) turns += fights.FightNext();
    state.counters["battles"] = {static_cast<double>(state.iterations()), benchmark::Counter::kIsRate};
    state.counters["turns"] = {turns, benchmark::Counter::kAvgIterations};
}

// The first battles fill caches, and let reused lists grow to their final size.
void SpeedAndMemoryOfManyBattles(benchmark::State& state) {
    CampaignFights fights(static_cast<int>(state.range()));
    for (int i = 0; i < 300; ++i) fights.FightNext();
    const int64_t before = BytesInUse();
    for (auto _ : state) fights.FightNext();
    state.counters["grown_bytes"] = static_cast<double>(BytesInUse() - before);
}

BENCHMARK(SpeedOfBattles)->Arg(1103)->Arg(2104)->Arg(3108)->Unit(benchmark::kMicrosecond);
BENCHMARK(SpeedAndMemoryOfManyBattles)->Arg(1103)->Iterations(10'000)->Unit(benchmark::kMicrosecond);

}  // namespace
