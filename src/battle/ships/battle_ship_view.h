// Displays a ship in a battle.
#pragma once

#include "battle/ships/ship_view_controller.h"
#include "framework/assets/asset_load_kit.h"

// The battle's ShipView for ships with a 3D model. Callers may use it before loading has finished
// or when loading failed: each method shown in battle_ship_view.cpp copes with a missing model.
class BattleShipView : public ShipView {
public:
    BattleShipView(ShipObject& ship, const ShipStateMaterialConfigManager& materials);
    // Names the class because virtual dispatch in a destructor does not reach further derived
    // classes anyway.
    ~BattleShipView() override { BattleShipView::Dispose(); }

    // A model without a ShipConfig counts as no model, so a non-null result always has one.
    ShipViewController* Controller() const;  // null without a model

    // onLoaded is also called when no model could be loaded; test Controller() to tell the cases
    // apart.
    void Load(Callback<void()> onLoaded) override;
    void PutOnSlot() override;
    void Dispose() override;

    SceneObject* Trans() const override;
    // Returns the origin without a model.
    Vector3 Position() const override;
    Vector3 NameAnchorPosition() const override;
    Hull GetHull() const override;
    SideDirection GetTargetShipOnMySideDirection(const ShipObject& target) const override;
    // This and the next two return the target's position if either ship has no model.
    Vector3 GetRandomHitPoint(const ShipObject& target, AttackWeaponType weaponType) const override;
    Vector3 GetRandomSpecialHitPoint(const ShipObject& target, AttackWeaponType weaponType) const override;
    Vector3 GetRandomMissingHitPoint(const ShipObject& target) const override;

    int GetWeaponCount(AttackWeaponType type) const override;
    int GetBulletCountOfWeapon(AttackWeaponType type, int weapon) const override;
    int GetWeaponGunCount(AttackWeaponType type, SideDirection side) const override;
    int GetWeaponBulletCount(AttackWeaponType type, SideDirection side) const override;
    int GetFirstWeapon(AttackWeaponType type, SideDirection side) const override;
    void AimTarget(const ShipObject& target, float time, SideDirection side, AttackWeaponType type) override;
    void TryPlayWeaponAnim(AttackWeaponType type, const char* animState, SideDirection side,
                           Callback<void()> onFinished) override;
    int WeaponShoot(WeaponShot shot) override;
    void NotifyPlaneAttackComing(AntiAirTarget* airTarget) override;
    void OnSkillEnd(const BattleSkillData& skill) override;

    void PlayAnimation(ShipAnimTypes type, bool playPreviousAnimAfterFinished) override;
    void PlayAnimation(const std::string& stateName, bool playPreviousAnimAfterFinished) override;
    void PlayFromRandomPoint(ShipAnimTypes type, float fadeTime) override;
    void PlaySkillAnimation(const std::string& stateName, float fadeTime) override;
    void PlayAvatarAnim(const std::string& stateName) override;
    void OnSummonObject(int summonerIndex, Callback<void()> onSummon, Callback<void()> onStartNext) override;

    void OnShipMoveSpeedChanged(float speedRate01) override;
    void OnShipDie() override;
    void PlayShipDieAnim() override;
    void OnShipRevive() override;
    // StateTagType::Flooding selects flooding, any other tag fire; pass the same tag to
    // RemoveFireOrFlooding.
    void AddFireOrFlooding(StateTagType tag) override;
    void RemoveFireOrFlooding(StateTagType tag) override;
    void AddState(ShipStateEffectType state, bool needFadeBasicMat, float fadeTime) override;
    void RemoveState(ShipStateEffectType state, bool needFadeBasicMat, float fadeTime) override;
    void ClearStateEffects() override;
    void SpawnCommonEffect(CommonEffectType type) override;
    // Keeps at most one effect, so repeated calls with true replace it.
    void SetPendingReviveEffect(bool isShown) override;
    void OnBuffAdded(const BattleBuff& buff) override;
    void SpawnEffect(const std::string& path, bool followsShip) override;

    void OnShipShieldModified(float currentShield) override;
    void SetSpecialEffectValue(int curCount, int maxValue) override;
    void ShowSpecialEffect() override;
    void HideSpecialEffect() override;
    bool HaveShieldBasedSpecialEffect() const override;

private:
    // The steps of Load(), in order: OnBodyLoaded, Paint, FinishLoading. The last one assumes a
    // controller with a config.
    void OnBodyLoaded(SceneObject* body, Ref<ShipCustomSkinConfigAsset> skin, Callback<void()> onLoaded);
    void Paint(Callback<void()> onPainted);
    void FinishLoading(const ShipPaintConfig* paint);
    ShipStateMaterialController* StateMaterials() const;
    // number: index of the weapon's mount.
    WeaponControllerBase* WeaponAt(AttackWeaponType type, int number) const;
    int NumberOf(const WeaponControllerBase* weapon) const;

    // Both references are kept, not copied, so the ship and the material configs must outlive the
    // view.
    ShipObject& mShip;
    const ShipStateMaterialConfigManager& mMaterials;
    // Given to mController, so it is declared before it and destroyed after it; Dispose() keeps
    // the same order.
    AssetLoadKit mShipLoader;
    // Can be set although Controller() returns null, if the body has no ShipConfig.
    std::unique_ptr<ShipViewController> mController;
    // The effect now shown for a pending revive, or null. Kept so that it can be despawned later.
    Ref<SceneObject> mPendingReviveEffect;
};

// Returns null if the ship has no model.
ShipViewController* ControllerOf(const ShipObject& ship);
// Returns null in the same cases as ControllerOf.
ShipConfig* ConfigOf(const ShipObject& ship);
