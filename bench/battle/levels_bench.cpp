// Measures the difficulty of the levels: prints a table of many battles of each, used to balance the enemies in
// battle_npc.csv. From the project's root: build/run/battle_bench --benchmark_filter=Levels, or the levels of one mode:
// =TowerLevels
#include <benchmark/benchmark.h>

#include "battle/level_battles.h"
#include "config/fleet_boss_raw.h"

namespace {

struct LevelFigures {
    float power = 0, wins = 0, turns = 0, hullLeft = 0;  // means
    int fewTurns = 0, manyTurns = 0;                     // 10% of the battles are shorter, 10% longer
};

// Fights the level with the seeds from 0 up, each of which sets both the recommended team and the
// course of the battle. The weak teams are derived from the same recommended teams, so both halves
// of a row start from the same ships. There must be at least one battle.
LevelFigures FightOften(const level_battles::Level& level, const std::shared_ptr<BattleStage>& stage, int battles,
                        bool isWeak) {
    using namespace level_battles;
    LevelFigures figures;
    std::vector<int> turns;
    for (int seed = 0; seed < battles; ++seed) {
        const TeamShips team = isWeak ? MuchWeaker(RecommendedTeam(*level, seed)) : RecommendedTeam(*level, seed);
        const Outcome outcome = Fight(BattleOf(level, team), stage, seed);
        // Such a battle is reported but still counts in all the figures.
        if (!outcome.hasEnded) LogError("Level {} does not end with the seed {}", level->id, seed);
        // The means are built up in shares: with 150 battles, each victory adds 100 / 150, or
        // about 0.67, to the percentage of wins.
        figures.power += PowerOf(team) / battles;
        figures.wins += 100.0f * outcome.isWon / battles;
        figures.turns += 1.0f * outcome.turns / battles;
        figures.hullLeft += 100 * outcome.hullLeft / battles;
        turns.push_back(outcome.turns);
    }
    std::ranges::sort(turns);
    // The turns are sorted by now. Of 150 battles these are the entries 15 and 135, so about 80%
    // of the battles lie between them; of 45 they are 4 and 40.
    figures.fewTurns = turns[battles / 10];
    figures.manyTurns = turns[battles * 9 / 10];
    return figures;
}

// The mode is a template argument, so that each one becomes a benchmark with its own name, which
// the filter can select.
template <std::vector<level_battles::Level> (*levelsOfMode)()>
void PrintLevels(benchmark::State& state) {
    using namespace level_battles;
    const auto stage = PrepareRules();
    const int battles = static_cast<int>(state.range());
    // The first 33 characters are the mode with 26, the id with 5 and two spaces. Changes to the
    // widths have to be made in the headings and in the rows.
    fmt::print("{:33}{:44}a much weaker team\n", "", "the recommended team");
    fmt::print("{:26} level  power  wins %  turns  mostly  hull left %   power  wins %\n", "mode");
    for (auto _ : state)
        for (const Level& level : levelsOfMode()) {
            const LevelFigures fit = FightOften(level, stage, battles, false);
            // A third of the battles is enough for the two figures shown of the weak teams: 50
            // instead of 150, or 15 instead of 45.
            const LevelFigures weak = FightOften(level, stage, battles / 3, true);
            fmt::print("{:26} {:5} {:6.0f} {:7.0f} {:6.1f} {:3}-{:<3} {:12.1f} {:7.0f} {:7.0f}\n",
                       protocol::BattleModeType_Name(level->BattleModeType), level->id, fit.power, fit.wins, fit.turns,
                       fit.fewTurns, fit.manyTurns, fit.hullLeft, weak.power, weak.wins);
        }
    DestroySingletons();
}

// The fleets' bosses can't be sunk in a single battle. The damage is what matters, for balancing their hull and boxes.
void FleetBosses(benchmark::State& state) {
    using namespace level_battles;
    const auto stage = PrepareRules();
    const int battles = static_cast<int>(state.range());
    fmt::print("difficulty  form    power  damage  mostly           by power  turns\n");
    for (auto _ : state)
        for (const fleet_boss_raw* row : fleet_boss_raw::GetDataList())
            for (const int form : row->boss_id) {
                // A copy of the row's data for each form, so that setting the form leaves the
                // table unchanged.
                FleetBossDifficultyData boss(*row);
                boss.CurrentBossShipNpcId = form;
                std::vector<double> damages;
                double power = 0, turns = 0, sum = 0;
                for (int seed = 0; seed < battles; ++seed) {
                    const auto level = std::make_shared<FleetBossBattleLevelRaw>();
                    level->Init(boss);
                    // The default form starts with the whole hull and any other with half of it:
                    // of 1,000,000 the latter has 500,000 left. This follows Init, which receives
                    // the boss but not this number.
                    level->BossBeginHp = row->boss_hp / (form == boss.DefaultBossShipNpcId ? 1 : 2);
                    level->formation_num = row->formation_num;
                    const TeamShips team = RecommendedTeam(*level, seed);
                    power += PowerOf(team) / battles;
                    double damage = 0;
                    Tracked listener;
                    const auto listen = [&] {
                        // The damage is read at the moment when the battle ends, while its state
                        // still exists; the outcome that Fight returns is only used for the turns.
                        // Each battle has its own listener and its own number, so none adds to the
                        // damage of another.
                        Hub().OnBattleEndListener.Add(&listener, [&] { damage = GamePlay().TotalDamageToFleetBoss(); });
                    };
                    turns += 1.0 * Fight(BattleOf(level, team), stage, seed, listen).turns / battles;
                    damages.push_back(damage);
                    sum += damage;
                }
                // Sorted for the range in the table: of 40 battles, the entries 4 and 36. The
                // column by power divides the mean damage by the mean power, which allows
                // comparing difficulties met by teams of different strength.
                std::ranges::sort(damages);
                fmt::print("{:10}  {} {:6.0f} {:7.0f}  {:7.0f}-{:<7.0f} {:8.1f} {:6.1f}\n", row->id, form, power,
                           sum / battles, damages[battles / 10], damages[battles * 9 / 10], sum / battles / power,
                           turns);
            }
    DestroySingletons();
}

// LevelsOf is wrapped in functions without parameters, because PrintLevels takes a pointer to such
// a function as its template argument.
auto CampaignLevels() { return level_battles::LevelsOf<campaign_level_raw>(); }
auto ActionLevels() { return level_battles::LevelsOf<special_action_level_raw>(); }
auto TowerLevels() { return level_battles::LevelsOf<doomtower_level_raw>(false); }
auto NationWarLevels() { return level_battles::LevelsOf<nation_war_level_raw>(); }
auto ExpeditionLevels() { return level_battles::LevelsOf<novice_expedition_raw>(); }

// The argument is the number of battles with the recommended team on each level. The campaign gets
// 150 and the other modes 45, so its percentages vary less by chance.
BENCHMARK(PrintLevels<CampaignLevels>)->Arg(150)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(PrintLevels<ActionLevels>)->Arg(45)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(PrintLevels<TowerLevels>)->Arg(45)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(PrintLevels<NationWarLevels>)->Arg(45)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(PrintLevels<ExpeditionLevels>)->Arg(45)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(FleetBosses)->Arg(40)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
