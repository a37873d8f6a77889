// Plays the visual effects of attacks and skills.
#include "battle/battle.h"
#include "battle/ships/battle_ship_view.h"
#include "battle/stage/battle_scene_stage.h"
#include "battle/weapons/skill_effects.h"

// Loads the effects in advance, so that the first shot causes no delay.
void BattleSceneStage::PreloadAttackEffect(const AttackEffectConfigBase& config) {
    GamePoolManager* const pools = mLoader.PoolLoader();
    // Without a pool loader there is nowhere to keep the effects, so preloading is skipped.
    if (!pools) return;
    std::vector<std::string> paths = config.OwnPrefabs();
    paths.insert(paths.end(), {config.MuzzleEffectPrefabPathWithoutExt(), config.HitShipEffectPrefabPathWithoutExt(),
                               config.HitWaterEffectPrefabPathWithoutExt()});
    for (const std::string& path : paths) pools->PreloadEffectPrefab(path, nullptr);
}

void BattleSceneStage::PreloadSkillEffect(const SkillEffectConfigBase& config) { config.PreloadEffect(); }

void BattleSceneStage::PlaySkillEffect(const SkillEffectConfigBase& config, ShipObject* host, const Ships& targets) {
    if (!host) return;
    SkillEffectCast cast;
    cast.skillCaster = ConfigOf(*host);
    cast.shipView = ControllerOf(*host);
    if (cast.shipView) cast.weapons = cast.shipView->GetWeaponControllers(config.WeaponType);
    cast.selfGroup = GroupTrans(host->Group());
    cast.hitSide = host->IsPlayerSide() ? 0 : 1;

    // The rivals are the side opposite the caster, whichever side that is, so the same code serves
    // player and enemy skills.
    const ShipGroup* rivals = host->IsPlayerSide() ? Battle().CurrentEnemyGroup() : Battle().PlayerShipGroup();
    const GroupPositionController* formation = rivals ? PositionController(*rivals) : nullptr;
    // If the rivals have no formation, targetGroup and allShipPoints keep their defaults, and the
    // effect is still started below.
    if (formation && formation->GroupPositions) {
        cast.targetGroup = GroupTrans(*rivals);
        cast.allShipPoints = formation->GroupPositions->Positions;
    }
    // Adds one entry for each point, null where no target stands, so that an index means the same
    // slot in both lists. With five points and targets in slots 0 and 3, the entries are config,
    // null, null, config, null.
    for (int slot = 0; slot < std::ssize(cast.allShipPoints); ++slot) {
        const ShipObject* target =
            FirstOf(targets, [slot](const ShipObject* ship) { return ship->SlotIndexOnBattleField == slot; });
        cast.aliveTargetShipsOnSlots.emplace_back(target ? ConfigOf(*target) : nullptr);
    }
    // Comes last, because the effect reads the caster, the weapons and the slots from the filled
    // cast.
    config.StartPlayEffect(cast);
}
