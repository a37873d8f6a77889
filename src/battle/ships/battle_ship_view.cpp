/*
 * Shows one ship by passing display calls on to a ShipViewController, which exists once the ship's
 * body has loaded. Loading is a chain of callbacks: body, weapons, skin materials, animations,
 * paint, and then the final setup that makes the body visible. Until there is a controller with a
 * ShipConfig, and after Dispose(), queries return a fallback and display calls do nothing, so
 * battle logic can run without a model. Effects also need a current stage or a pool manager and
 * are skipped without one.
 */
#include "battle/ships/battle_ship_view.h"

#include "battle/battle.h"
#include "battle/presentation/game_pool_manager.h"
#include "battle/ships/ship_body.h"
#include "battle/stage/battle_scene_stage.h"
#include "config/battle_npc_raw.h"
#include "engine/random.h"
#include "framework/assets/asset_paths.h"
#include "services/audio/audio_manager.h"

// Other kinds of ShipView have no controller, so the cast yields null for them and callers treat
// such ships as having no model.
ShipViewController* ControllerOf(const ShipObject& ship) {
    const auto* view = dynamic_cast<const BattleShipView*>(&ship.View());
    return view ? view->Controller() : nullptr;
}

ShipConfig* ConfigOf(const ShipObject& ship) {
    const ShipViewController* controller = ControllerOf(ship);
    return controller ? controller->ShipConfig() : nullptr;
}

BattleShipView::BattleShipView(ShipObject& ship, const ShipStateMaterialConfigManager& materials)
    : mShip(ship), mMaterials(materials) {}

// A controller whose body lacks a ShipConfig counts as none. Methods therefore test Controller()
// and not mController, and may then use mController and its config directly.
ShipViewController* BattleShipView::Controller() const {
    return mController && mController->ShipConfig() ? mController.get() : nullptr;
}

void BattleShipView::Load(Callback<void()> onLoaded) {
    LoadShipBody(mShipLoader, mShip.Data().SharedItem().get(), nullptr,
                 Guard(this, [this, onLoaded](SceneObject* body, ShipCustomSkinConfigAsset* skin) {
                     OnBodyLoaded(body, skin, onLoaded);
                 }));
}

void BattleShipView::OnBodyLoaded(SceneObject* body, Ref<ShipCustomSkinConfigAsset> skin, Callback<void()> onLoaded) {
    if (body) mController = std::make_unique<ShipViewController>(*body, mShipLoader, false);
    // A missing body or config still reports onLoaded, so whoever waits for the ship goes on
    // without a model.
    if (!Controller()) return onLoaded();
    body->SetActive(false);  // hidden until weapons, animations and paint are loaded
    // The skin goes on once the weapons and attachments are loaded, and before the animations and
    // the paint.
    mController->LoadShipWeaponsAndAttachments(*mShip.Data().SharedItem(), Guard(this, [this, skin, onLoaded] {
        mController->ShipConfig()->ApplyCustomSkinMaterials(skin);
        mController->LoadShipAnimation(Guard(this, [this, onLoaded] { Paint(onLoaded); }));
    }));
}

// Finds the paint of a campaign enemy, then finishes loading. Ships without such data, and numbers
// of 0 or less, take the same path with no paint asset.
void BattleShipView::Paint(Callback<void()> onPainted) {
    const auto finish = Guard(this, [this, onPainted](ShipPaintConfigAsset* paint) {
        FinishLoading(paint ? &paint->PaintConfig : nullptr);
        onPainted();
    });
    const CampaignEnemyShipInfo* enemy = mShip.Data().PveEnemyShipInfo();
    const int paint = enemy && enemy->NpcData ? enemy->NpcData->paint : 0;
    if (paint <= 0) return Callback<void(ShipPaintConfigAsset*)>(finish)(nullptr);
    // The number is padded to two digits: 7 gives a path ending in 07.asset, 12 one ending in
    // 12.asset. A null asset is finished like a ship without paint.
    mShipLoader.LoadAsync<ShipPaintConfigAsset>(
        fmt::format("{}{:02}.asset", GlobalDefine::SHIP_PAINT_CONFIG_PREFIX_PATH, paint), finish);
}

// Needs a controller with a config; OnBodyLoaded has checked this before the chain gets here.
void BattleShipView::FinishLoading(const ShipPaintConfig* paint) {
    ShipConfig& config = *mController->ShipConfig();
    SceneObject& body = config.Trans();
    // Shown before the idle animation is started on it.
    body.SetActive(true);
    mController->PlayAnimation(ShipAnimTypes::IDLE, 0, 0, false);

    ShipMaterialMap materials;
    // Fills materials, which the next call hands to the state effects, so the two calls cannot
    // change places.
    config.ApplyShipPaintConfig(0, paint, &materials);
    config.InitializeShipStateMaterialControllerForBattle(materials, mMaterials.ShipMaterialConfig());
    if (!config.CustomBattleSfxConfig.empty())
        AudioManager::Instance().TryLoadCustomBattleSFX(config.CustomBattleSfxConfig);

    const CampaignEnemyShipInfo* enemy = mShip.Data().PveEnemyShipInfo();
    // Only campaign enemies bring their own scale; other ships keep 1.
    mController->InitializeShipScale(enemy ? enemy->NpcShipScale() : 1);
    // Adds the slot to the object's name: a body named Hull in slot 3 becomes Hullidx_3.
    body.SetName(fmt::format("{}idx_{}", body.Name(), mShip.SlotIndexOnBattleField));
}

void BattleShipView::PutOnSlot() {
    if (const BattleSceneStage* stage = BattleSceneStage::Current()) stage->PutShipOnPosition(mShip);
}

// Also called by the destructor, so it may run twice; the second call finds no controller. It
// tests mController itself, so a controller without a config is released too.
void BattleShipView::Dispose() {
    if (mController) mController->Dispose();
    mController.reset();
    mShipLoader.Dispose();
}

SceneObject* BattleShipView::Trans() const { return Controller() ? mController->Trans() : nullptr; }

// The origin stands for a ship without a model, so callers get a valid point but not a real place.
Vector3 BattleShipView::Position() const { return Trans() ? Trans()->Position() : Vector3(0); }

// Falls back to the ship's position if the model has no name anchor.
Vector3 BattleShipView::NameAnchorPosition() const {
    return Controller() && mController->NameAnchor() ? mController->NameAnchor()->Position() : Position();
}

ShipView::Hull BattleShipView::GetHull() const { return Controller() ? mController->GetHull() : ShipView::GetHull(); }

// Both ships need a model to compare; otherwise the base class answers.
SideDirection BattleShipView::GetTargetShipOnMySideDirection(const ShipObject& target) const {
    if (!Controller() || !ControllerOf(target)) return ShipView::GetTargetShipOnMySideDirection(target);
    return mController->GetTargetShipOnMySideDirection(*ControllerOf(target));
}

// Without both models the shot goes to the target's own position. The two methods below do the
// same.
Vector3 BattleShipView::GetRandomHitPoint(const ShipObject& target, AttackWeaponType weaponType) const {
    if (!Controller() || !ControllerOf(target)) return target.View().Position();
    return mController->GetRandomHitPoint(*ControllerOf(target), weaponType);
}

Vector3 BattleShipView::GetRandomSpecialHitPoint(const ShipObject& target, AttackWeaponType weaponType) const {
    if (!Controller() || !ControllerOf(target)) return target.View().Position();
    return mController->GetRandomSpecialHitPoint(*ControllerOf(target), weaponType);
}

Vector3 BattleShipView::GetRandomMissingHitPoint(const ShipObject& target) const {
    if (!Controller() || !ControllerOf(target)) return target.View().Position();
    return mController->GetRandomMissingHitPoint(*ControllerOf(target));
}

// The zeros are the fade time and the start point: the animation switches at once and plays from
// its beginning.
void BattleShipView::PlayAnimation(ShipAnimTypes type, bool playPreviousAnimAfterFinished) {
    if (Controller()) mController->PlayAnimation(type, 0, 0, playPreviousAnimAfterFinished);
}

void BattleShipView::PlayAnimation(const std::string& stateName, bool playPreviousAnimAfterFinished) {
    if (Controller()) mController->PlayAnimation(stateName, 0, 0, playPreviousAnimAfterFinished);
}

// The random start keeps ships that begin the same animation together from moving in step.
void BattleShipView::PlayFromRandomPoint(ShipAnimTypes type, float fadeTime) {
    if (Controller()) mController->PlayAnimation(type, fadeTime, Random::Instance().Value(), false);
}

void BattleShipView::PlaySkillAnimation(const std::string& stateName, float fadeTime) {
    if (Controller()) mController->PlaySkillAnimation(stateName, fadeTime, true, nullptr);
}

void BattleShipView::PlayAvatarAnim(const std::string& stateName) {
    if (Controller()) mController->PlayAvatarAnim(stateName);
}

void BattleShipView::OnShipMoveSpeedChanged(float speedRate01) {
    if (Controller()) mController->OnShipMoveSpeedChanged(speedRate01);
}

void BattleShipView::OnShipDie() {
    // The round's movement is read at the moment of the call, here and in PlayShipDieAnim.
    if (Controller()) mController->OnShipDie(Rounds().IsMovingForward);
}

void BattleShipView::PlayShipDieAnim() {
    if (Controller()) mController->PlayShipDieAnim(Rounds().IsMovingForward, 0, 1);
}

void BattleShipView::OnShipRevive() {
    if (Controller()) mController->OnShipRevive();
}

// Every tag except Flooding is taken as fire, so callers must pass only those two.
// RemoveFireOrFlooding maps tags the same way, which keeps the pairs matched.
void BattleShipView::AddFireOrFlooding(StateTagType tag) {
    if (!Controller()) return;
    ShipEffectConfig& effects = mController->ShipConfig()->EffectConfig;
    if (tag == StateTagType::Flooding) effects.AddShipFloodingEffect();
    else effects.AddShipOnFireEffect();
}

void BattleShipView::RemoveFireOrFlooding(StateTagType tag) {
    if (!Controller()) return;
    ShipEffectConfig& effects = mController->ShipConfig()->EffectConfig;
    if (tag == StateTagType::Flooding) effects.RemoveShipFloodingEffect();
    else effects.RemoveShipOnFireEffect();
}

// Null without a model, which turns the state methods below into no-ops.
ShipStateMaterialController* BattleShipView::StateMaterials() const {
    return Controller() ? mController->ShipConfig()->MaterialController() : nullptr;
}

void BattleShipView::AddState(ShipStateEffectType state, bool needFadeBasicMat, float fadeTime) {
    if (auto* materials = StateMaterials()) materials->AddState(state, needFadeBasicMat, fadeTime);
}

void BattleShipView::RemoveState(ShipStateEffectType state, bool needFadeBasicMat, float fadeTime) {
    if (auto* materials = StateMaterials()) materials->RemoveState(state, needFadeBasicMat, fadeTime);
}

void BattleShipView::ClearStateEffects() {
    if (auto* materials = StateMaterials()) materials->RemoveAllState(2);
}

void BattleShipView::SpawnCommonEffect(CommonEffectType type) {
    BattleSceneStage* stage = BattleSceneStage::Current();
    if (!stage || !Trans()) return;
    CommonEffectManager& effects = stage->CommonEffects();
    // Hits on a shield or on blocked damage need the ship itself; the other effects need only its
    // scene object.
    if (type == CommonEffectType::HIT_ON_SHIELD) effects.SpawnHitOnShieldEffect(mShip);
    else if (type == CommonEffectType::HIT_ON_BLOCK_DAMAGE) effects.SpawnHitOnBlockDamageEffect(mShip);
    else effects.SpawnBattleCommonEffect(Trans(), type);
}

void BattleShipView::SetPendingReviveEffect(bool isShown) {
    BattleSceneStage* stage = BattleSceneStage::Current();
    if (!stage || !Trans()) return;
    // The old effect goes first, so showing it twice leaves one effect, and the handle is already
    // empty when it is hidden.
    stage->CommonEffects().DespawnEffect(std::exchange(mPendingReviveEffect, nullptr));
    if (isShown)
        mPendingReviveEffect =
            stage->CommonEffects().SpawnBattleCommonEffect(Trans(), CommonEffectType::PENDING_REVIVE);
}

void BattleShipView::OnBuffAdded(const BattleBuff& buff) {
    if (BattleSceneStage* stage = BattleSceneStage::Current(); stage && Trans())
        stage->CommonEffects().SpawnBattleBuffEffect(&mShip, buff);
}

void BattleShipView::SpawnEffect(const std::string& path, bool followsShip) {
    GamePoolManager* pools = GamePoolManager::Instance();
    if (!pools || !Trans()) return;
    // The pool is asked for the path without its extension: fx/smoke.prefab becomes fx/smoke. With
    // followsShip the effect gets the ship as parent; otherwise it stays where the ship was.
    pools->Spawn(GetPathWithoutExt(path), Position(), kNoRotation, followsShip ? Trans() : nullptr,
                 SpawnPoolType::Default);
}
