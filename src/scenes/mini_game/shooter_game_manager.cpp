/*
 * Runs a shooter level: it turns finger input into aiming and shots, recycles bullets and effects
 * through pools, and decides the result. Level objects register themselves first, and the enemies
 * are counted and the pools filled at the end of that frame. Moving a finger poses the marine;
 * lifting it takes a bullet from the pool and starts the recoil. CheckEnemy and the marine both
 * end in GameOver, which accepts one result per round. OnResetGame stops the pending tasks,
 * collects the flying bullets and resets the level objects before play resumes.
 */
#include "scenes/mini_game/shooter_game_manager.h"

#include "base/gathered.h"
#include "engine/audio/sound_group.h"
#include "engine/keyboard.h"
#include "engine/render/strips.h"
#include "engine/scene/prefab.h"
#include "engine/ui/tap_rest.h"
#include "engine/ui/touches.h"
#include "engine/waits.h"
#include "scenes/mini_game/bullte_controller.h"
#include "scenes/mini_game/mini_game_config.h"
#include "scenes/mini_game/organ_controller.h"
#include "scenes/mini_game/shooter_controller.h"
#include "scenes/mini_game/target_controller.h"

namespace {

constexpr float kAimLineDelay = 0.3f, kAimLineLength = 50, kEffectSeconds = 2;

// Also accepts an empty routine, so callers can use it before starting a new one without checking.
void Stop(std::optional<Task<>>& routine) {
    if (routine) routine->Stop();
    routine.reset();
}

// Returns the direction from the target to the shooter's centre.
Vector3 BackFrom(const Vector3& aim, const ShooterController& shooter) {
    // Reads LocalCenter unchecked, so call it only after CanAim has returned true.
    return Normalized(shooter.LocalCenter->Position() - aim);
}

}  // namespace

void ShooterGameManager::InitOnAwake() {
    MiniGamePlay::InitOnAwake();
    HideAimLine();
}

void ShooterGameManager::ReleaseOnDestroy() {
    // Undoes the registrations made in Start, because Fingers is shared and must not keep handlers
    // of a destroyed manager.
    MiniGamePlay::ReleaseOnDestroy();
    Fingers::Instance().OnFingerDown.Remove(this);
    Fingers::Instance().OnFingerMove.Remove(this);
    Fingers::Instance().OnFingerUp.Remove(this);
}

void ShooterGameManager::Start() {
    Fingers::Instance().OnFingerDown.Add(this, &ShooterGameManager::HandleFingerDown);
    Fingers::Instance().OnFingerMove.Add(this, &ShooterGameManager::HandleFingerUpdate);
    Fingers::Instance().OnFingerUp.Add(this, &ShooterGameManager::HandleFingerUp);
    Sounds::Instance().Play("MiniGame_BattleBGM");
    gameState = ShooterGameState::Playing;
}

void ShooterGameManager::Update() {
    if (Keyboard::Instance().WentDown(Key::Escape)) OnResetGame();
}

// --- What the level needs

void ShooterGameManager::AddTarget(TargetController& target) { Target.push_back(&target); }
void ShooterGameManager::AddOrgan(OrganController& organ) { Organ.push_back(&organ); }

void ShooterGameManager::InitEnemyCount() { CountEnemies(); }

Task<> ShooterGameManager::CountEnemies() {
    co_await EndOfFrame();
    // Until this runs, the count is 0 and CanAim refuses to aim.
    EnemyLifeCount = static_cast<int>(Target.size());
}

void ShooterGameManager::InitBullet() { FillPools(); }

Task<> ShooterGameManager::FillPools() {
    // By the end of the frame the marine has set Shooter, from which the bullets take their speed
    // and lifetime.
    co_await EndOfFrame();
    if (!Shooter) co_return;
    ButtlePool.clear();
    const auto copy = [this](const SceneObject& original) {
        SceneObject& made = SceneObject::Instantiate(original, &Owner());
        // Copies wait inactive in their pool until they are needed.
        made.SetActive(false);
        return Ref<SceneObject>(&made);
    };
    for (int i = 0; i < PoolCount; ++i) {
        if (FlareBase) FlarePool.push_back(copy(*FlareBase));
        if (ShellBase) ShellPool.push_back(copy(*ShellBase));
        auto* bullet = ButtleBase ? copy(*ButtleBase)->GetComponent<BullteController>() : nullptr;
        // A copy without a BullteController stays out of the pool, which may therefore hold fewer
        // than PoolCount bullets.
        if (!bullet) continue;
        bullet->BullteSpeed = Shooter->BullteSpeed;
        bullet->BullteLive = Shooter->BullteLive;
        ButtlePool.push_back(bullet);
    }
}

// --- Fingers

Vector3 ShooterGameManager::GetWorldPoint(const Vector2& screenPoint) {
    const Camera* camera = Camera::Main();
    // The depth is the camera's distance from the plane z = 0: a camera at z = -10 that looks
    // along +z gets depth 10, so the point lies in the plane of the game.
    return camera ? camera->ScreenToWorld({screenPoint, -camera->Owner().Position().z}) : Vector3(0);
}

bool ShooterGameManager::IsAiming(const Finger& finger) {
    const auto& fingers = Use.Passed();
    // Only the first finger that the filter lets through aims and fires; further fingers are
    // ignored.
    return !fingers.empty() && fingers[0].number == finger.number;
}

bool ShooterGameManager::CanAim() const {
    // The finger handlers rely on this check before they use LocalCenter and muzzle.
    return Shooter && !Shooter->death && Shooter->LocalCenter && Shooter->muzzle && EnemyLifeCount > 0;
}

void ShooterGameManager::HandleFingerDown(const Finger& finger) {
    const ui::Touches& touches = ui::Touches::Instance();
    if (!ui::TapRest::Instance().HasRested(touches.Position()))
        return Use.DropAll();  // ignore the tap on the button that restarted the game
    if (!CanAim() || finger.startedOverUi || !Shooter->HasBullet()) return;
    UpdateForeSightPosition.Raise(GetWorldPoint(finger.position), Camera::Main());
    // Replaces a delay that is still running, so that a single task can switch the line on.
    Stop(ie);
    ie = ShowAimLine();
}

Task<> ShooterGameManager::ShowAimLine() {
    // The delay keeps a quick tap from flashing the line. HideAimLine stops the wait when the
    // finger is lifted earlier.
    co_await Seconds(kAimLineDelay);
    if (lineRenderer) lineRenderer->Owner().SetActive(true);
}

void ShooterGameManager::HideAimLine() {
    Stop(ie);
    if (lineRenderer) lineRenderer->Owner().SetActive(false);
}

void ShooterGameManager::HandleFingerUpdate(const Finger& finger) {
    if (!CanAim() || !IsAiming(finger) || finger.IsOverUi()) return;
    const Vector3 aim = GetWorldPoint(finger.position), toCenter = Shooter->LocalCenter->Position() - aim;
    const Vector3 back = BackFrom(aim, *Shooter);
    // The gun must move before the muzzle is read below, or the line would start where the gun was
    // before.
    Shooter->HoldGun(back, Shooter->GunToBody, 0);
    if (lineRenderer) {
        const Vector3 muzzle = Shooter->muzzle->Position();
        lineRenderer->points = {muzzle, muzzle - back * kAimLineLength};
    }
    const Vector3 direction = Normalized(toCenter);
    // The angle is measured from straight up to the direction from target to marine. A target
    // right below gives 0 degrees and blend 0, a level one 90 and 0.5, one right above 180 and 1.
    // The clamp keeps rounding from pushing the value out of the range of acos.
    const float angle = direction == Vector3(0) ? 0 : std::acos(std::clamp(direction.y, -1.0f, 1.0f));
    const float blend = glm::degrees(angle) / 180;
    Shooter->SetBlend(blend);
    // The default distances give 0.8 when aiming down, 0.7 when level and 0.6 when aiming up.
    Shooter->GunToBody = glm::mix(Shooter->MaxToBody, Shooter->MixToBody, blend);
    Shooter->TurnTo(aim.x);
    UpdateForeSightPosition.Raise(aim, Camera::Main());
}

void ShooterGameManager::HandleFingerUp(const Finger& finger) {
    if (!Shooter || !IsAiming(finger)) return;
    // Sight and line disappear before the checks below, so a cancelled shot leaves neither on the
    // screen.
    HideForeSight.Raise();
    HideAimLine();
    // Lifting the finger over a button cancels the shot.
    if (!CanAim() || finger.IsOverUi() || ButtlePool.empty()) return;
    // Taken after the other checks, so that a cancelled shot or an empty pool costs no bullet.
    if (!Shooter->GetBullet()) return OnOutOfBullets.Raise();
    const Vector3 back = BackFrom(GetWorldPoint(finger.position), *Shooter);
    const Vector3 muzzle = Shooter->muzzle->Position();
    // The second point lies one unit from the muzzle in the direction of fire; it gives the
    // direction, not the place of the enemy.
    SpwanBullte(muzzle, muzzle - back);
    Stop(_recoil);
    _recoil = Recoil(back);
}

// --- Shots

void ShooterGameManager::SpwanBullte(const Vector3& source, const Vector3& target) {
    if (ButtlePool.empty()) return;
    const Ref<BullteController> bullet = ButtlePool.front();
    ButtlePool.erase(ButtlePool.begin());
    bullet->ReleaseBullte(source, target);
    if (Shooter) {
        Shooter->Shoot();
        if (const SceneObject* muzzle = Shooter->muzzle) ShowForAMoment(true, muzzle->Position(), muzzle->Rotation());
        if (const SceneObject* breech = Shooter->breech) ShowForAMoment(false, breech->Position(), breech->Rotation());
    }
    ButtleActive.push_back(bullet);
}

void ShooterGameManager::UnSpwanBullte(BullteController& bullet) {
    const auto found = std::ranges::find_if(ButtleActive, [&](const auto& active) { return active == &bullet; });
    // A bullet that is no longer active has already been put back, for example by OnResetGame.
    // Adding it again would let two shots share one object.
    if (found == ButtleActive.end()) return;
    ButtleActive.erase(found);
    ButtlePool.push_back(&bullet);
}

// Position and rotation are passed by value because the task outlives the call that started it.
Task<> ShooterGameManager::ShowForAMoment(bool isFlare, Vector3 position, Quaternion rotation) {
    Objects& pool = isFlare ? FlarePool : ShellPool;
    Objects& active = isFlare ? FlareActive : ShellActive;
    // With its pool used up, the effect is left out and the shot goes on without it.
    if (pool.empty()) co_return;
    const Ref<SceneObject> effect = pool.front();
    pool.erase(pool.begin());
    active.push_back(effect);
    effect->SetPosition(position);
    effect->SetRotation(rotation);
    effect->SetActive(true);
    co_await Seconds(kEffectSeconds);
    // The object may have been destroyed during the wait.
    if (!effect) co_return;
    effect->SetActive(false);
    std::erase(active, effect);
    pool.push_back(effect);
}

Task<> ShooterGameManager::Recoil(Vector3 back) {
    const auto hold = [this, &back](float way) {
        // `way` is how far the gun has slid towards the body; the barrel kicks by 50 degrees per
        // unit, so 2.5 degrees at the full 0.05.
        if (Shooter) Shooter->HoldGun(back, Shooter->GunToBody - way, 50 * way);
    };
    constexpr float kBack = 0.05f, kForth = 0.1f;
    for (float left = kBack; left > 0; left -= Frame::Instance().deltaTime) {
        hold(kBack - left);
        co_await EndOfFrame();
    }
    for (float left = kForth; left > 0; left -= Frame::Instance().deltaTime) {
        // Half of the remaining 0.1 seconds starts at 0.05, where the first loop ends, and falls
        // to 0 in twice the time.
        hold(0.5f * left);
        co_await EndOfFrame();
    }
    // The loops stop between two frames' values, so this last step puts the gun exactly back in
    // place.
    hold(0);
}

// --- The end

void ShooterGameManager::CheckEnemy() {
    // The count drops even when the marine is dead, but a dead marine can't win.
    if (--EnemyLifeCount > 0 || !Shooter || Shooter->death) return;
    Shooter->Victory();
    HideForeSight.Raise();
    GameOver(true);
}

void ShooterGameManager::GameOver(bool victory) {
    HideAimLine();
    // The first result counts. A last bullet's timer that runs out after the victory stops here.
    if (gameState != ShooterGameState::Playing) return;
    gameState = victory ? ShooterGameState::Victory : ShooterGameState::Fail;
    if (!victory)
        for (const Ref<TargetController>& target : Target)
            if (target) target->Victory();
    // Kept in a member so that OnResetGame can stop a report that is still waiting for the end of
    // the frame.
    Stop(IeGameOver);
    IeGameOver = TellGameOver(victory);
}

Task<> ShooterGameManager::TellGameOver(bool victory) {
    co_await EndOfFrame();
    OnGameOver(victory);
}

void ShooterGameManager::OnResetGame() {
    HideAimLine();
    Stop(_recoil);
    Stop(IeGameOver);
    // The list is emptied before the loop. If StopFly leads to UnSpwanBullte, that finds nothing
    // to remove, so the loop stays valid and the bullet enters the pool once.
    for (const Ref<BullteController>& bullet : std::exchange(ButtleActive, {})) {
        if (!bullet) continue;
        bullet->StopFly();
        ButtlePool.push_back(bullet);
    }
    for (const Ref<TargetController>& target : Target)
        if (target) target->Reset();
    for (const Ref<OrganController>& organ : Organ)
        if (organ) organ->Reset();
    if (Shooter) Shooter->Reset();
    // Target keeps its entries when enemies die, so its size is the full count again.
    EnemyLifeCount = static_cast<int>(Target.size());
    gameState = ShooterGameState::Playing;
    MiniGamePlay::OnResetGame();
}

GATHERED(TextTypes& types) {
    types.AddRecord<MiniGameConfigAsset>("MiniGameConfigAsset");
    types.AddRecord<MiniGameMapLevelCurveAsset>("MiniGameMapLevelCurveAsset");
    types.AddComponent<BullteController>("BullteController");
    types.AddComponent<OrganController>("OrganController");
    types.AddComponent<ShooterController>("ShooterController");
    types.AddComponent<ShooterGameManager>("ShooterGameManager");
    types.AddComponent<TargetController>("TargetController");
}
