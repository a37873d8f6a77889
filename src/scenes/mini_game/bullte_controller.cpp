/*
 * Flies a pooled bullet and decides what a hit does to it. ReleaseBullte() starts the flight;
 * Update() then looks ahead with a ray, lets Meet() handle a hit and applies the movement that
 * Meet() returns. Bounce() changes CurrentDir for the following frames, while RecoverBullte() ends
 * the flight and hands the bullet back to the ShooterGameManager.
 */
#include "scenes/mini_game/bullte_controller.h"

#include "engine/audio/sound_group.h"
#include "engine/frame.h"
#include "engine/physics/physics_space.h"
#include "engine/render/strips.h"
#include "scenes/mini_game/organ_controller.h"
#include "scenes/mini_game/shooter_controller.h"
#include "scenes/mini_game/shooter_game_manager.h"
#include "scenes/mini_game/shooter_layers.h"
#include "scenes/mini_game/target_controller.h"

namespace {

// Layer and tag must both match; the bullet flies through anything else.
bool StopsBullets(const RayHit& hit) {
    const std::string& tag = hit.object->tag;
    return hit.object->layer >= kPhysicalLayer01 && hit.object->layer <= kPhysicalLayer03 &&
           (tag == kEnemyTag || tag == kWallTag || tag == kOrganTag || tag == kPlayerTag);
}

std::optional<RayHit> FirstOnTheWay(const Vector3& from, const Vector3& way) {
    PhysicsSpace* space = PhysicsSpace::Instance();
    if (!space) return std::nullopt;
    for (const RayHit& hit : space->RayCastAll(from, way, glm::length(way)))
        if (StopsBullets(hit)) return hit;
    return std::nullopt;
}

}  // namespace

void BullteController::ReleaseBullte(const Vector3& source, const Vector3& target) {
    Owner().SetPosition(source);
    Owner().SetActive(true);
    // Cleared after the move, or the trail would stretch from the place where the reused bullet
    // last was.
    if (auto* trail = Owner().GetComponentInChildren<TrailRenderer>(Inactive::Include)) trail->Clear();
    life = BullteLive;
    CurrentDir = Normalized(target - source);
    flying = true;
}

void BullteController::StopFly() {
    flying = false;
    Owner().SetActive(false);
}

void BullteController::RecoverBullte() {
    StopFly();
    if (auto* game = ShooterGameManager::Instance()) game->UnSpwanBullte(*this);
}

void BullteController::HitCallBack(BullteCallBack type) {
    bullteType = type;
    if (type == BullteCallBack::Disappear) RecoverBullte();
}

void BullteController::Update() {
    if (!flying) return;
    if (life <= 0) return RecoverBullte();
    life -= Frame::Instance().deltaTime;
    const Vector3 place = ZToZero(Owner().Position());
    Vector3 step = CurrentDir * (Frame::Instance().deltaTime * BullteSpeed);
    // The ray is twice as long as the step, so a hit is noticed early: at 10 units per second and
    // 0.02 s the step is 0.2 and the ray 0.4.
    if (const auto hit = FirstOnTheWay(place, step * 2.0f)) step = Meet(*hit, step);
    Owner().SetPosition(place + step);
    Owner().SetRotation(LookRotation(CurrentDir));
}

Vector3 BullteController::Meet(const RayHit& hit, const Vector3& step) {
    const Vector3 toHit = ZToZero(hit.point - Owner().Position());
    const std::string& tag = hit.object->tag;
    if (tag == kWallTag) {
        Bounce(hit.normal);
        Sounds::Instance().Play("MiniGame_hit");
        // Puts the bullet on the wall; the new direction takes effect from there in the next
        // frame.
        return toHit;
    }
    if (tag == kEnemyTag) {
        if (auto* target = hit.object->GetComponent<TargetController>()) target->Die(CurrentDir, hit.point);
        RecoverBullte();
    } else if (tag == kOrganTag) {
        bullteType = BullteCallBack::Rebound;  // default for traps without an OrganController
        if (auto* organ = hit.object->GetComponent<OrganController>())
            organ->OrganTrigger(CurrentDir, Guard(this, &BullteController::HitCallBack));
        // OrganTrigger() has called HitCallBack() before returning, so bullteType holds the trap's
        // answer. For Disappear the bullet has already been recovered.
        if (bullteType != BullteCallBack::Rebound) return step;
        Bounce(hit.normal);
        return toHit;
    } else if (auto* game = ShooterGameManager::Instance(); game && game->SelfHarm && game->Shooter) {
        game->Shooter->Die(hit.point);
        RecoverBullte();
    }
    return step;
}

// Mirrors the direction at the surface: (0.6, -0.8) on a floor with the normal (0, 1) has the dot
// product -0.8 and becomes (0.6, 0.8).
void BullteController::Bounce(const Vector3& normal) {
    const Vector3 flat = ZToZero(normal);
    CurrentDir = Normalized(ZToZero(CurrentDir - flat * (2 * glm::dot(CurrentDir, flat))));
}
