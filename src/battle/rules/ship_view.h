// Shows a ship in a battle. This base class shows nothing, but calls every callback once, so that battles also run
// without models.
#pragma once

#include <string>

#include "base/tracked.h"
#include "battle/rules/battle_types.h"
#include "config/state_tags.h"
#include "config/weapon_kinds.h"
#include "engine/math.h"

class AntiAirTarget;
class SceneObject;
struct AttackEffectConfigBase;
struct ProjectileMoveConfigBase;

enum class SideDirection { Left, Right, Front, Back, Top };

ENUM(ShipStateEffectType, None, SelectShipHighlight, DeadShip, InvisibleShip, FrozenShip, AcidShip, FragmentShip)

// clang-format off
enum class ShipAnimTypes {
    IDLE, MOVE_FORWARD, BIG_ATTACK_LEFT, BIG_ATTACK_RIGHT, SMALL_ATTACK_LEFT, SMALL_ATTACK_RIGHT, HIT_LEFT, HIT_RIGHT,
    HIT_LEFT_BIG, HIT_RIGHT_BIG, DIE, DIE_MOVE
};
enum class CommonEffectType {
    HEAL_EFFECT, REVIVE_EFFECT, INCREASE_ACTION, DECREASE_ACTION, CHAOS_TRIGGERED, TRUE_CHAOS_TRIGGERED,
    ACID_TRIGGERED, PENDING_REVIVE, SHIELD_EFFECT, HIT_ON_SHIELD, HIT_ON_BLOCK_DAMAGE
};
// clang-format on

struct BulletInfo {
    bool IsHit = false;
    bool IsAnimHit = false;  // if false, the bullet lands in the water
    float DestroyRate = 0;   // chance that the plane is shot down; if 1 or more, this happens before its attack
    Vector3 TargetPosition{};
    Callback<void()> OnHitCallback;  // called when the bullet arrives
};

inline constexpr int kAllWeapons = -1;  // fires all weapons; other values are the index of one weapon

struct WeaponShot {
    AttackWeaponType weaponType = AttackWeaponType::WeaponMainGun;
    const AttackEffectConfigBase* effectConfig = nullptr;
    const ProjectileMoveConfigBase* projectileConfig = nullptr;
    std::vector<BulletInfo> bullets;
    SideDirection targetSide = SideDirection::Top;
    int weapon = kAllWeapons;
    ShipObject* target = nullptr;
    Vector3 targetPosition{};
    Callback<void()> onAttackFinished;                              // called after the last bullet
    Callback<void(AntiAirTarget*)> onAntiAirTargetSpawn = nullptr;  // called for each plane and missile
};

class ShipView : public Tracked {
public:
    virtual ~ShipView() = default;

    // --- Loading and removal
    virtual void Load(Callback<void()> onLoaded);  // loads the model and puts it into the formation
    virtual void PutOnSlot() {}
    virtual void Dispose() {}

    // --- Positions
    virtual SceneObject* Trans() const { return nullptr; }  // root of the model; null until loaded
    virtual Vector3 Position() const { return {}; }
    virtual Vector3 NameAnchorPosition() const { return Position(); }  // anchor of the ship's status bar
    struct Hull {
        Vector3 bow{}, stern{};  // ends of the ship at the waterline
        float height = 0;        // height of the masthead
    };
    virtual Hull GetHull() const { return {Position(), Position()}; }
    virtual SideDirection GetTargetShipOnMySideDirection(const ShipObject&) const { return SideDirection::Left; }
    virtual Vector3 GetRandomHitPoint(const ShipObject&, AttackWeaponType) const { return {}; }
    virtual Vector3 GetRandomSpecialHitPoint(const ShipObject&, AttackWeaponType) const { return {}; }
    virtual Vector3 GetRandomMissingHitPoint(const ShipObject&) const { return {}; }

    // --- Weapons
    virtual int GetWeaponCount(AttackWeaponType) const { return 1; }
    virtual int GetBulletCountOfWeapon(AttackWeaponType, int /*weapon*/) const { return 1; }
    virtual int GetWeaponGunCount(AttackWeaponType, SideDirection) const { return 1; }
    virtual int GetWeaponBulletCount(AttackWeaponType, SideDirection) const { return 1; }
    virtual int GetFirstWeapon(AttackWeaponType, SideDirection) const { return 0; }  // kAllWeapons if there is none
    virtual void AimTarget(const ShipObject&, float /*time*/, SideDirection, AttackWeaponType) {}
    virtual void TryPlayWeaponAnim(AttackWeaponType, const char* animState, SideDirection, Callback<void()> onFinished);
    // Returns the next weapon if the weapons fire one by one, otherwise kAllWeapons.
    virtual int WeaponShoot(WeaponShot shot);
    virtual void NotifyPlaneAttackComing(AntiAirTarget*) {}

    // --- Animations
    virtual void PlayAnimation(ShipAnimTypes, bool /*playPreviousAnimAfterFinished*/) {}
    virtual void PlayAnimation(const std::string& /*stateName*/, bool /*playPreviousAnimAfterFinished*/) {}
    virtual void PlayFromRandomPoint(ShipAnimTypes, float /*fadeTime*/) {}  // so that ships don't rock in sync
    virtual void PlaySkillAnimation(const std::string& /*stateName*/, float /*fadeTime*/) {}
    virtual void PlayAvatarAnim(const std::string& /*stateName*/) {}
    virtual void OnSummonObject(int summonerIndex, Callback<void()> onSummon, Callback<void()> onStartNext);

    // --- Changes of the ship's state
    virtual void OnShipMoveSpeedChanged(float /*speedRate01*/) {}  // updates the ship's wake
    virtual void OnSkillEnd(const BattleSkillData&) {}
    virtual void OnShipDie() {}
    virtual void PlayShipDieAnim() {}  // only the animation, without the other effects of a death
    virtual void OnShipRevive() {}
    virtual void SetPendingReviveEffect(bool /*isShown*/) {}
    virtual void OnShipShieldModified(float /*currentShield*/) {}
    virtual void OnBuffAdded(const BattleBuff&) {}
    virtual void OnBuffRemoved(const BattleBuff&) {}
    virtual void AddFireOrFlooding(StateTagType) {}
    virtual void RemoveFireOrFlooding(StateTagType) {}
    virtual void AddState(ShipStateEffectType, bool /*needFadeBasicMat*/, float /*fadeTime*/) {}
    virtual void RemoveState(ShipStateEffectType, bool /*needFadeBasicMat*/, float /*fadeTime*/) {}
    virtual void ClearStateEffects() {}  // the effects of all states fade within two seconds
    virtual void SpawnCommonEffect(CommonEffectType) {}
    virtual void SpawnEffect(const std::string& /*path*/, bool /*followsShip*/) {}

    // --- The permanent effect on a ship that shows a counter or a shield
    virtual void SetSpecialEffectValue(int /*curCount*/, int /*maxValue*/) {}
    virtual void ShowSpecialEffect() {}
    virtual void HideSpecialEffect() {}
    virtual bool HaveShieldBasedSpecialEffect() const { return false; }
};
