#include "base/text.h"
#include "battle/battle_test.h"
#include "battle/data/attack_effect_configs.h"
#include "battle/data/battle_strategy_config.h"
#include "battle/data/opera_configs.h"
#include "battle/data/projectile_move_configs.h"
#include "config/skill_action_raw.h"
#include "config/test_database.h"
#include "engine/assets/assets.h"

using BattleDataTest = BattleTest;

// Searches the ship's own file and the styles that it uses.
static bool HasPiece(const ship_info_raw& ship, const std::string& piece) {
    const std::string own = TextOfFile("content/ships/" + ship.prefab_name + ".ship");
    std::string all = own;
    for (const std::string_view line : Split(own, '\n'))
        if (line.starts_with("style "))
            all += "\n" + TextOfFile(fmt::format("content/ships/styles/{}.style", line.substr(6)));
    return all.find("\n" + piece + " ") != all.npos;
}

TEST_F(BattleDataTest, EveryAttackHasAssetsForAWeaponOfItsShip) {
    using enum AttackWeaponType;
    using enum EProjectileType;
    const std::map<AttackWeaponType, std::pair<std::string, EProjectileType>> pieces{
        {WeaponMainGun, {"main_gun", GunBullet}},      {WeaponSubGun, {"sub_gun", GunBullet}},
        {WeaponMiniGun, {"mini_gun", GunBullet}},      {WeaponTorpedo, {"tubes", Torpedo}},
        {WeaponMissile1, {"rockets", Missile}},        {WeaponBomberPlane1, {"air_wing", AirPlane}},
        {WeaponTorpedoPlane1, {"air_wing", AirPlane}}, {WeaponLaser1, {"lance", Laser}}};
    Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
    OpenGameDatabase();
    BattleStage data;
    int attacks = 0;
    for (const ship_info_raw* ship : ship_info_raw::GetDataList())
        for (const auto* skill : RowsOf<skill_info_raw>(
                 {ship->skill1, ship->skill2, ship->skill3, ship->skill4, ship->skill5, ship->skill6}))
            for (const auto* component : RowsOf<skill_component_raw>(skill->skill_components)) {
                if (!FirstOf(RowsOf<skill_action_raw>(component->skill_action),
                             [](auto* action) { return action->type == 0; }))
                    continue;
                SCOPED_TRACE(component->id);
                ++attacks;
                const auto* effect = data.Data<AttackEffectConfigBase>(AttackEffectPath(
                    component->attack_effect.empty() ? skill->attack_effect : component->attack_effect));
                const auto* flight = data.Data<ProjectileMoveConfigBase>(ProjectileConfigPath(
                    component->projectile_config.empty() ? skill->projectile_config : component->projectile_config));
                ASSERT_TRUE(effect && flight);
                const auto& [piece, projectile] = pieces.at(effect->WeaponType);
                EXPECT_EQ(flight->ProjectileType(), projectile);
                EXPECT_NE(skill->attack_type, 0) << "it would fire no bullets";
                EXPECT_EQ(AttackType(skill->attack_type) == AttackType::AtAirstrike, projectile == AirPlane);
                EXPECT_TRUE(HasPiece(*ship, piece));
            }
    EXPECT_GT(attacks, 20);
}

TEST_F(BattleDataTest, OperaActionsAreTriggeredOnceWhenDue) {
    using enum BattleOperaActionTriggerType;
    File("Opera.asset", R"(BattleOperaConfigAsset { OperaActionConfig = [
        { TriggerTiming = BeforePlayerAction, RoundIndex = 2, TurnIndex = 3 }
        { TriggerTiming = TurnBegin, RoundIndex = 1, TurnIndex = 2, StepConfigs = [ { StepActionType = WaitTime } ] }
        { TriggerTiming = RoundEnd, RoundIndex = 2, TurnIndex = 9 }
        { TriggerTiming = BeforeBattleVictory, RoundIndex = 7 }
        { TriggerTiming = BeforeBattleVictory } ] })");
    const auto opera = Assets::Instance().Load<BattleOperaConfigAsset>("Opera.asset");
    const auto due = [&](BattleOperaActionTriggerType timing, int round, int turn) {
        const BattleOperaActionConfig* action = opera->GetBattleAction(timing, round, turn);
        return action ? action->ActionIndex : -1;
    };
    EXPECT_EQ(due(BeforePlayerAction, 2, 3), 0);
    EXPECT_EQ(due(BeforePlayerAction, 3, 5), 0);
    EXPECT_EQ(due(BeforePlayerAction, 3, 1), -1);
    EXPECT_EQ(due(TurnBegin, 1, 2), 1);
    EXPECT_EQ(due(TurnBegin, 1, 3), -1);
    EXPECT_EQ(due(RoundEnd, 2, 1), 2);
    EXPECT_EQ(due(RoundEnd, 3, 9), -1);

    opera->GetBattleAction(BeforeBattleVictory, 1, 1)->IsTriggered = true;
    EXPECT_EQ(due(BeforeBattleVictory, 1, 1), 4);
    opera->ResetTriggeredFlag();
    EXPECT_EQ(due(BeforeBattleVictory, 1, 1), 3);
}

TEST_F(BattleDataTest, PlanesTakeTheirPlacesInTheFormation) {
    AirPlaneMoveConfig planes;
    planes.FormationPositions = {0, 0, 1, 0, 0, 0, 0, 0, 2};
    EXPECT_EQ(planes.GetPositionByIndex(0), Vector3(0, 0, 6));
    EXPECT_EQ(planes.GetPositionByIndex(1), Vector3(3, 0, 3));
    EXPECT_EQ(planes.GetPositionByIndex(2), Vector3(0));
    EXPECT_EQ(planes.GetInFormationZoffset(1), Vector2(9, 3));
}

TEST_F(BattleDataTest, SpeedAlongTheLineOfFireDoesNotChangeTheFlightTime) {
    for (const float speed : {0, 5, -5})
        EXPECT_NEAR(GunBulletMoveConfig().CalculateProjectileMoveTime({0, 0, 60}, {0, 0, speed}), 2, 0.001) << speed;
}

TEST_F(BattleDataTest, AShotLeadsATargetThatItCanReach) {
    for (const auto& [speed, seconds] : {std::pair{18.0f, 2.5f}, {45, 2}})  // moving sideways; the shell's speed is 30
        EXPECT_NEAR(GunBulletMoveConfig().CalculateProjectileMoveTime({0, 0, 60}, {speed, 0, 0}), seconds, 0.001);
}

TEST_F(BattleDataTest, OmittedFieldsOfAStrategyRuleHaveDefaults) {
    File("Rules.asset", R"(BattleStrategyConfigAsset { RuleList = [ {
        Conditions = [ { BuffCondition = { CompareInfo = { CompareIntValue = 2 } }, ShipCondition = { ShipId = 7 } } ]
        PickSkill = { SkillId = 3 } } ] })");
    const auto rules = Assets::Instance().Load<BattleStrategyConfigAsset>("Rules.asset");
    const BattleStrategySingleRule& rule = rules->RuleList.at(0);
    EXPECT_TRUE(rule.PickSkill.HighPriorityFirst && rule.PickSkill.MoreCooldownFirst);
    for (const int count : {0, 1, 2, 3}) {
        EXPECT_EQ(rule.Conditions.at(0).BuffCondition.CompareInfo.CheckCompareIntValue(count), count >= 2);
        EXPECT_EQ(rule.Conditions.at(0).ShipCondition.CompareInfo.CheckCompareIntValue(count), count >= 1);
    }
}
