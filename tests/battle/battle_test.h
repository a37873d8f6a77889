// A battle for testing the rules: ships from plain numbers, skills from rows in the test, and no stage.
//
//     Rows("skill_action id=1 type=78 int_param1=300");
//     Begin({{}}, {{.hp = 500}});
//     Act({1}, Own(0), {&Foe(0)});
//     EXPECT_EQ(Foe(0).GetCurrentHp(), 200);
#pragma once

#include <gtest/gtest.h>

#include <deque>
#include <map>

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "config/battle_npc_raw.h"

// Has no defence, evasion or critical hits by default.
struct TestShip {
    float hp = 1000, attack = 100, defense = 0, speed = 100;
    std::vector<int> skills = {};
    std::map<Attr, float> attributes = {};  // any other basic values
    int id = 0;                             // of its type; by default 1, 2, … and for enemies 101, 102, …
    int color = 0, shipType = 0, nation = 0, rarity = 0;
    std::optional<EnemyClass> enemyClass = std::nullopt;  // this or a summonGroup makes it an enemy from the tables
    int summonGroup = 0;
    int skillLevel = 1;
};

class BattleTest : public testing::Test, public Tracked {
protected:
    BattleTest();
    ~BattleTest() override;

    // Call it before Begin. Each line is a row: its table without "_raw", then columns. Lists are written as 1;2;3.
    void Rows(const std::string& lines) { mRows += lines + "\n"; }
    void File(const std::string& path, const std::string& text);  // adds an asset for the rules

    // Ends the previous battle and starts the first wave of a new one, with the rows added since. Turns don't run
    // automatically; the first own ship is acting and has selected the first enemy. The level has id 1, in the
    // campaign.
    //
    // The action bar is 1000 long and fills by the speed. A ship can have 10 buffs and 10 debuffs and lose half its
    // maximum, and chaos always strikes. Colours have no effect. For other values, set SystemConfig afterwards.
    void Begin(const std::vector<TestShip>& own, const std::vector<TestShip>& foes);
    void OpenRows();  // the first step of Begin
    std::shared_ptr<BattleInfoBase> info;
    std::shared_ptr<BattleStage> stage;  // to use another stage, set this before Begin

    ShipObject& Own(int index) const { return Need(Battle().PlayerShipGroup()->GetShipAt(index), "own ship"); }
    ShipObject& Foe(int index) const { return Need(Battle().CurrentEnemyGroup()->GetShipAt(index), "enemy ship"); }
    static BattleSkillData& SkillOf(const ShipObject& ship, int skillId);
    static std::vector<float> HpOf(const Ships& ships);
    std::vector<float> OwnHp() const { return HpOf(Own(0).OwnSide()); }
    std::vector<float> FoeHp() const { return HpOf(Foe(0).OwnSide()); }

    // These run frames until the skill has completed.
    SharedResult Use(BattleSkillData& skill, SkillUseRequest request = {});
    SharedResult Use(ShipObject& ship, int skillId, SkillUseRequest request = {});  // one of its own skills, or any row
    // Uses a skill with one component and these actions: a gun with the host's attack as damage.
    SharedResult Act(const std::vector<int>& actionIds, ShipObject& host, Ships targets,
                     SharedResult trigger = nullptr);

    // Checks the condition like a passive or an enhancement.
    bool Ask(int conditionId, ShipObject& host, std::optional<Ships>& targets, const PassiveMoment& moment = {});

    static DamageInfo Hit(ShipObject& target, float damage, ShipObject* attacker = nullptr);  // a direct hit
    static BattleBuff* Give(ShipObject& ship, int buffId, int duration = 2, int shield = 0);  // self-cast: it lands
    static void NextTurn(ShipObject& acting);  // only counts the turn and sets the acting ship
    static void Pass(float seconds);           // in frames of 0.1 s
    static void Step(float seconds = 0.1f);

    std::vector<std::string> hints;  // keys of all hints since Begin

private:
    FleetData MakeShips(const std::vector<TestShip>& ships, int firstId);

    std::string mRows;
    std::shared_ptr<class TestFiles> mFiles;
    std::deque<ship_info_raw> mShipRows;
    std::deque<battle_npc_raw> mNpcRows;
};
