// A level of the shooter, seen from the side. One finger aims, and lifting it fires. The player wins when no enemy is
// left, and loses when hit by their own bullet, or after their last bullet has flown.
#pragma once

#include "base/task.h"
#include "engine/fingers.h"
#include "engine/render/camera.h"
#include "scenes/mini_game/mini_game_play_manager.h"

class BullteController;
class LineRenderer;
class OrganController;
class ShooterController;
class TargetController;

enum class ShooterGameState { Prepare, Playing, Victory, Fail };

class ShooterGameManager : public MiniGamePlay<ShooterGameManager> {
public:
    static constexpr int PoolCount = 20;

    bool SelfHarm = false;
    Ref<LineRenderer> lineRenderer;
    Ref<SceneObject> ButtleBase, FlareBase, ShellBase;  // copied to fill the pools of bullets, flares and shells
    FIELDS(SelfHarm, lineRenderer, ButtleBase, FlareBase, ShellBase)

    Ref<ShooterController> Shooter;
    std::vector<Ref<TargetController>> Target;
    std::vector<Ref<OrganController>> Organ;
    std::vector<Ref<BullteController>> ButtlePool, ButtleActive;
    std::vector<Ref<SceneObject>> FlarePool, FlareActive, ShellPool, ShellActive;
    ShooterGameState gameState = ShooterGameState::Prepare;
    int EnemyLifeCount = 0;

    Event<const Vector3&, Camera*> UpdateForeSightPosition;
    Event<> HideForeSight;
    Event<int, int> OnLeftBulletCountChanged;  // total and remaining bullets
    Event<> OnOutOfBullets;                    // raised when firing without bullets

    // --- Called by the level's objects
    void AddTarget(TargetController& target);
    void AddOrgan(OrganController& organ);
    void InitEnemyCount();  // counts at the end of the frame, when all enemies have registered
    void InitBullet();
    void CheckEnemy();  // call when an enemy dies
    void GameOver(bool victory);
    void SpwanBullte(const Vector3& source, const Vector3& target);
    void UnSpwanBullte(BullteController& bullet);
    static Vector3 GetWorldPoint(const Vector2& screenPoint);

    void Start() override;
    void Update() override;

private:
    using Objects = std::vector<Ref<SceneObject>>;

    void InitOnAwake() override;
    void ReleaseOnDestroy() override;
    void OnResetGame() override;

    bool IsAiming(const Finger& finger);
    bool CanAim() const;
    void HandleFingerDown(const Finger& finger);
    void HandleFingerUpdate(const Finger& finger);
    void HandleFingerUp(const Finger& finger);

    Task<> CountEnemies();
    Task<> FillPools();
    Task<> ShowAimLine();
    Task<> Recoil(Vector3 back);
    Task<> TellGameOver(bool victory);
    Task<> ShowForAMoment(bool isFlare, Vector3 position, Quaternion rotation);
    void HideAimLine();

    FingerFilter Use;
    std::optional<Task<>> ie, _recoil, IeGameOver;
};
