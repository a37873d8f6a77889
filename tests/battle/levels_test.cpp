// Complete battles with the game's tables and assets.
#include <gtest/gtest.h>

#include <set>

#include "battle/level_battles.h"
#include "config/fleet_boss_difficulty_data.h"
#include "config/fleet_boss_raw.h"
#include "config/fleet_pvp_building_info_raw.h"
#include "config/mastery_info_raw.h"
#include "config/maze_event_info_raw.h"
#include "config/maze_info_raw.h"
#include "config/maze_module_info_raw.h"
#include "config/raid_rank_info_raw.h"
#include "config/ship_blessing_level_raw.h"
#include "protocol/ship/ship_fusion.pb.h"

class LevelsTest : public testing::Test, public Tracked {
protected:
    LevelsTest() { stage = level_battles::PrepareRules(); }
    ~LevelsTest() override {
        BattleManager::Release();
        stage = nullptr;
        DestroySingletons();
    }

    static level_battles::Level CampaignLevel(int id) {
        const auto level = std::make_shared<PveBattleLevelRaw>();
        level->Init(*campaign_level_raw::GetData(id));
        return level;
    }

    static TeamShips Team(const std::vector<int>& kinds, ShipDevelopment development) {
        TeamShips team;
        for (const int kind : kinds) team.push_back(level_battles::MakeShip(kind, development));
        return team;
    }

    static std::shared_ptr<BattleInfoBase> Raid(TeamShips own, TeamShips defenders, int rankId = 1) {
        const auto level = std::make_shared<PvpRaidBattleLevelRaw>();
        level->Init(*raid_rank_info_raw::GetData(rankId));
        const auto info = level_battles::BattleOf(level, std::move(own));
        info->Opponent = {std::move(defenders)};
        return info;
    }

    // Records the battle in the story and the sets.
    level_battles::Outcome Watch(std::shared_ptr<BattleInfoBase> info, uint32_t seed) {
        return level_battles::Fight(std::move(info), stage, seed, [this] {
            BattleEventController& hub = Hub();
            hub.OnShipHpChangedListener.Append(this, [this](ShipObject*, const DamageInfo& hit, const Vector3&, bool) {
                story += fmt::format("{} {}:{} ", Battle().CurrentTotalTurnCount(), hit.Target->ShipInBattleIndex(),
                                     hit.Damage);
                if (hit.IsSharedDamage) seen.insert(fmt::format("{} shares", hit.Target->Row().id));
                if (hit.IsFromBuff && hit.IsDirectlyAttacked)
                    seen.insert(hit.DamageType == DamageType::DtAcid ? "corrosion detonates" : "fire detonates");
            });
            hub.OnUseSkillListener.Append(
                this, [this](ShipObject*, BattleSkillData* skill, bool) { usedSkills.insert(skill->Id()); });
            hub.OnBattleTurnEndListener.Append(this, [this] {  // learned skills raise no event
                for (const ShipObject* ship : GamePlay().AllShipsOnBattleField())
                    for (const BattleSkillData* skill : ship->SkillManager().BattleSkills())
                        if (!skill->IsNatureSkill && skill->WasUsed()) usedSkills.insert(skill->Id());
            });
            hub.OnShipReviveListener.Append(this, [this](ShipObject* ship) {
                const int kind = ship->Row().id;
                seen.insert(kind == 305 || kind == 901 ? fmt::format("{} rises", kind) : "an ally is raised");
            });
            hub.OnShipLoadedListener.Append(
                this, [this](ShipObject* ship) { seen.insert(fmt::format("{} comes", ship->Row().id)); });
            hub.OnShipSkillEffectHintListener.Append(
                this, [this](ShipObject*, const std::string& key, BattleInfoTextColorType) { seen.insert(key); });
        });
    }

    std::shared_ptr<BattleStage> stage;
    std::string story;
    std::set<std::string> seen;
    std::set<int> usedSkills;
};

TEST_F(LevelsTest, TheRecommendedTeamsWinMostOfEachChapterIn20To60Turns) {
    using namespace level_battles;
    std::map<int, int> winsInChapter, turnsInChapter;
    for (const Level& level : LevelsOf<campaign_level_raw>()) {
        const Outcome outcome = Fight(BattleOf(level, RecommendedTeam(*level, level->id)), stage, level->id);
        EXPECT_TRUE(outcome.hasEnded) << level->id;
        const int chapter = level->id / 100;  // includes the difficulty
        winsInChapter[chapter] += outcome.isWon;
        turnsInChapter[chapter] += outcome.turns;
    }
    ASSERT_EQ(winsInChapter.size(), 6u);
    for (const auto& [chapter, wins] : winsInChapter) {  // out of eight levels
        EXPECT_GE(wins, 5) << chapter;
        EXPECT_GE(turnsInChapter[chapter], 8 * 20) << chapter;
        EXPECT_LE(turnsInChapter[chapter], 8 * 60) << chapter;
    }
}

TEST_F(LevelsTest, MuchWeakerTeamsLoseTheCampaign) {
    using namespace level_battles;
    int wins = 0;
    for (const Level& level : LevelsOf<campaign_level_raw>()) {
        const Outcome outcome =
            Fight(BattleOf(level, MuchWeaker(RecommendedTeam(*level, level->id))), stage, level->id);
        EXPECT_TRUE(outcome.hasEnded) << level->id;
        wins += outcome.isWon;
    }
    EXPECT_LE(wins, 4);  // out of 48
}

TEST_F(LevelsTest, EveryLevelOfTheOtherModesIsWonThroughAllItsWavesByTheBestShips) {
    using namespace level_battles;
    const TeamShips team = Team({304, 105, 103, 305, 205}, {.level = 60, .rank = 6, .ascensionLevel = 6});
    for (const Level& level : LevelsBesideTheCampaign())
        EXPECT_TRUE(Fight(BattleOf(level, team), stage, level->id).isWon) << level->name << " " << level->id;
}

TEST_F(LevelsTest, RaidsSiegesAndMazeBattlesCanBeWon) {
    using namespace level_battles;
    const TeamShips own = Team({104, 202}, {.level = 20, .rank = 3}), others = Team({302}, {.level = 10, .rank = 3});
    std::vector<std::shared_ptr<BattleInfoBase>> battles;
    for (const auto* rank : raid_rank_info_raw::GetDataList()) battles.push_back(Raid(own, others, rank->id));
    for (const auto* building : fleet_pvp_building_info_raw::GetDataList()) {
        const auto level = std::make_shared<FleetSiegeBattleLevelRaw>();
        level->Init(*building);
        battles.emplace_back(BattleOf(level, own))->Opponent = {others};
    }
    for (const auto* cell : maze_info_raw::GetDataList()) {
        const auto level = std::make_shared<MazeBattleLevelRaw>();
        level->Init(*cell, *maze_event_info_raw::GetData(2));
        BattleInfoBase& info = *battles.emplace_back(BattleOf(level, own));
        info.Opponent = {.ships = others, .isOfPlayer = false};
        info.Maze.floor = cell->floor;
        for (const auto* module : maze_module_info_raw::GetDataList()) info.Maze.modules.push_back({module->id});
    }
    for (uint32_t seed = 0; const auto& info : battles) EXPECT_TRUE(Fight(info, stage, ++seed).isWon) << seed;
}

TEST_F(LevelsTest, OneBattleCostsAFleetBossLessThanHalfItsHitPoints) {
    const auto attack = [&](const fleet_boss_raw* row, int64_t hullLeft) {
        const auto level = std::make_shared<FleetBossBattleLevelRaw>();
        level->Init(FleetBossDifficultyData(*row));
        level->BossBeginHp = hullLeft;
        double damage = 0;
        const TeamShips team = Team({204, 305, 202, 301, 303}, {.level = 40, .rank = 4});
        const auto outcome = level_battles::Fight(level_battles::BattleOf(level, team), stage, 1, [&] {
            Hub().OnBattleEndListener.Append(this, [&] { damage = GamePlay().TotalDamageToFleetBoss(); });
        });
        EXPECT_TRUE(outcome.hasEnded && !outcome.isWon) << row->id;
        EXPECT_GT(damage, 0);
        EXPECT_LT(damage, row->boss_hp / 2);
    };
    for (const auto* row : fleet_boss_raw::GetDataList()) attack(row, row->boss_hp);
    attack(fleet_boss_raw::GetData(1), 0);  // also a boss that the fleet has already defeated
}

TEST_F(LevelsTest, TheSameSeedGivesTheSameBattleHitByHit) {
    const auto play = [&](uint32_t seed) {
        const auto level = CampaignLevel(3108);
        Watch(level_battles::BattleOf(level, level_battles::RecommendedTeam(*level, 1)), seed);
        return std::exchange(story, "");
    };
    const std::string first = play(7);
    EXPECT_NE(play(8), first);
    EXPECT_EQ(play(7), first);
}

TEST_F(LevelsTest, ShipsLeftToThemselvesUseAllTheirSkills) {
    const ShipDevelopment best{.level = 40, .rank = 4, .ascensionLevel = 4};
    const TeamShips fleets[] = {Team({101, 102, 103, 104, 105}, best), Team({201, 202, 203, 204, 205}, best),
                                Team({301, 302, 303, 304, 305}, best)};
    for (int i = 0; i < 9; ++i) EXPECT_TRUE(Watch(Raid(fleets[i % 3], fleets[i / 3]), i).hasEnded);
    const auto reef = level_battles::LevelsOf<novice_expedition_raw>().back();
    EXPECT_TRUE(Watch(level_battles::BattleOf(reef, Team({102, 302}, {.level = 40, .rank = 5})), 1).isWon);

    for (ship_info_raw* ship : ship_info_raw::GetDataList())
        for (const skill_info_raw* skill : ship->GetSkills())
            if (BattleSkillType(skill->type) == BattleSkillType::ActiveSkill)
                EXPECT_TRUE(usedSkills.contains(skill->id)) << skill->id;
    for (const char* what :
         {"LOC_BATTLELOG_COUNTERATTACK", "LOC_BATTLELOG_ASSISTATTACK", "105 shares", "302 shares", "fire detonates",
          "corrosion detonates", "305 rises", "901 rises", "902 comes", "an ally is raised"})
        EXPECT_TRUE(seen.contains(what)) << what;
}

TEST_F(LevelsTest, TheSkillsOfMasteriesAndBlessingsComeIntoPlay) {
    const ShipDevelopment grown{.level = 40, .rank = 5};
    std::set<int> expected;
    uint32_t seed = 0;
    for (const ship_blessing_level_raw* blessing : ship_blessing_level_raw::GetDataList()) {
        if (blessing->desc.empty()) continue;  // adds no skill
        expected.insert(blessing->skill_info_ids.begin(), blessing->skill_info_ids.end());
        const TeamShips team = Team({103, 202, 302}, {.level = 40, .rank = 5, .blessingLvId = blessing->id});
        for (const mastery_info_raw* node : mastery_info_raw::GetDataList()) {
            if (node->skill == 0) continue;
            expected.insert(node->skill);
            protocol::ShipNatureUnlockAckMsg unlocked;
            unlocked.set_nature_id(node->id);
            team[seed % 3]->UpdateShipMasteryInfo(unlocked);
        }
        EXPECT_TRUE(Watch(Raid(team, Team({103, 202, 302}, grown)), ++seed).hasEnded);
    }
    EXPECT_EQ(expected.size(), 21u);
    for (const int skill : expected) EXPECT_TRUE(usedSkills.contains(skill)) << skill;
}
