/*
 * Shows the effects that all ships share, in two ways. Healing, revival, buffs and similar effects
 * are taken from the loader's pool and attached to a parent object. Hits on a shield or on blocked
 * damage use two emitters, which are loaded once and then moved to a point near the ship for each
 * hit. InitializeBattleEffect() must run first, as it loads both the emitters and the config that
 * holds the paths. Whatever is not loaded is simply not shown.
 */
#include "battle/stage/common_effects.h"

#include "battle/battle.h"
#include "battle/data/attack_effect_configs.h"
#include "battle/records/battle_info.h"
#include "battle/ships/battle_ship_view.h"
#include "battle/stage/battle_scene_stage.h"
#include "config/buff_info_raw.h"

namespace {

// The number behind the enum value serves as a measure of length, so renumbering the enum would
// move the sparks.
float SizeOf(const ShipConfig& ship) { return static_cast<float>(ship.ShipSizeType); }

// Replaces the height of the point: a ship of size 4 gets 0.3 * 4 + 2 = 3.2.
Vector3 AtHeightOfSparks(Vector3 point, const ShipConfig& ship) { return {point.x, 0.3f * SizeOf(ship) + 2, point.z}; }

Vector3 PointAhead(const ShipConfig& ship) {
    // Larger ships get a more distant point: size 4 gives 1.5 * 4 + 3 = 9 ahead of the ship's
    // position.
    return AtHeightOfSparks(ship.Trans().Position() + ship.Trans().Forward() * (1.5f * SizeOf(ship) + 3), ship);
}

// Returns a point on the side facing the other fleet.
Vector3 PointBeside(const ShipConfig& ship, bool isPlayerSide) {
    const SceneObject& body = ship.Trans();
    // To the left for the player's ships and to the right for the others: size 4 gives 5 to the
    // side. The random shift along the ship below spreads repeated hits.
    const Vector3 aside = body.Right() * (0.5f * SizeOf(ship) + 3) * (isPlayerSide ? -1.0f : 1.0f);
    return AtHeightOfSparks(body.Position() + aside + body.Forward() * Random::Instance().Range(-3.0f, 3.0f), ship);
}

}  // namespace

void CommonEffectManager::InitializeBattleEffect() {
    const auto path = fmt::format("{}{}.asset", GlobalDefine::BATTLE_EFFECTS_PREFAB_PATH, BATTLE_COMMON_EFFECT_CONFIG);
    const auto* config = mCommonBattleEffectConfig = mStage.Data<CommonEffectConfig>(path);
    if (!config) return;
    // The emitter is a field, so the callback can still write to it after this method has
    // returned.
    const auto load = [&](const std::string& prefab, Ref<ParticleEffectsEmitter>& emitter) {
        mStage.LoadHidden<ParticleEffectsEmitter>(
            prefab, Guard(this, [&emitter](ParticleEffectsEmitter* loaded) { emitter = loaded; }));
    };
    load(config->CommonHitOnShieldEffectPathWithoutExt(), mHitOnShieldEffectEmitter);
    load(config->CommonHitOnBlockDamageEffectPathWithoutExt(), mHitOnBlockDamageEffectEmitter);
}

// An empty path means that there is no effect, either because the config is missing or because the
// type has none. SpawnOn() then spawns nothing.
std::string CommonEffectManager::PathOf(CommonEffectType effectType) const {
    const CommonEffectConfig* config = mCommonBattleEffectConfig;
    if (!config) return "";
    switch (effectType) {
        using enum CommonEffectType;
        case HEAL_EFFECT: return config->CommonHealEffectPathWithoutExt();
        case REVIVE_EFFECT: return config->CommonReviveEffectPathWithoutExt();
        case INCREASE_ACTION: return config->CommonIncreaseActionBarEffectPathWithoutExt();
        case DECREASE_ACTION: return config->CommonDecreaseActionBarEffectPathWithoutExt();
        case CHAOS_TRIGGERED: return config->CommonChaosTriggeredEffectPathWithoutExt();
        case TRUE_CHAOS_TRIGGERED: return config->CommonTrueChaosTriggeredEffectPathWithoutExt();
        case ACID_TRIGGERED: return config->CommonCommonAcidTriggeredEffectPathWithoutExt();
        case PENDING_REVIVE: return config->CommonPendingReviveEffectPathWithoutExt();
        default: return "";
    }
}

SceneObject* CommonEffectManager::SpawnOn(SceneObject* parent, const std::string& path) {
    GamePoolManager* pool = mStage.Loader().PoolLoader();
    SceneObject* effect = pool && !path.empty() ? pool->Spawn(path, parent, SpawnPoolType::Default) : nullptr;
    if (!effect) return nullptr;
    // An object from the pool can still have the place and rotation of its last use.
    effect->SetLocalPosition(Vector3(0));
    effect->SetLocalRotation(kNoRotation);
    return effect;
}

SceneObject* CommonEffectManager::SpawnBattleCommonEffect(SceneObject* parent, CommonEffectType effectType) {
    return SpawnOn(parent, PathOf(effectType));
}

void CommonEffectManager::SpawnBattleBuffEffect(const ShipObject* targetShip, const BattleBuff& buff) {
    if (targetShip && buff.BuffData() && !buff.BuffData()->buff_effect.empty())
        SpawnOn(targetShip->View().Trans(),
                GlobalDefine::BATTLE_SKILL_EFFECTS_PREFAB_PATH + buff.BuffData()->buff_effect);
}

void CommonEffectManager::DespawnEffect(SceneObject* effectTrans) {
    if (GamePoolManager* pool = mStage.Loader().PoolLoader()) pool->Despawn(effectTrans, SpawnPoolType::Default, true);
}

void CommonEffectManager::SpawnHitOnShieldEffect(const ShipObject& targetShip) {
    const ShipConfig* ship = ConfigOf(targetShip);
    if (!mHitOnShieldEffectEmitter || !ship) return;
    // LoadHidden() delivers the emitter inactive, so it has to be switched on before it emits.
    mHitOnShieldEffectEmitter->Owner().SetActive(true);
    const bool isRaid = Battle().Info().ModeType == protocol::BattleModePvpRaid;
    const Vector3 point = isRaid ? PointAhead(*ship) : PointBeside(*ship, targetShip.IsPlayerSide());
    // The raid's quarter turn and the enemy's half turn add up: a player's ship gets 0 or, in a
    // raid, 90, and an enemy 180 or 270.
    const float turn = (isRaid ? 90.0f : 0.0f) + (targetShip.IsPlayerSide() ? 0.0f : 180.0f);
    mHitOnShieldEffectEmitter->Emit(point, FromEuler({0, turn, 0}), 1, 1);
}

void CommonEffectManager::SpawnHitOnBlockDamageEffect(const ShipObject& targetShip) {
    const ShipConfig* ship = ConfigOf(targetShip);
    if (!mHitOnBlockDamageEffectEmitter || !ship) return;
    mHitOnBlockDamageEffectEmitter->Owner().SetActive(true);
    // Unlike the shield effect, it stays beside the ship in raids too and passes no rotation.
    mHitOnBlockDamageEffectEmitter->Emit(PointBeside(*ship, targetShip.IsPlayerSide()), 1, 1);
}
