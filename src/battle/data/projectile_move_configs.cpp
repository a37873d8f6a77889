/*
 * Computes how long projectiles need to reach a moving target, and lays out the curved path of
 * attacking planes. The flight times share one interception formula but feed it different speeds.
 * For planes, GetCurveDir yields the direction and distance that GenerateFlyCurveNoAlloc passes to
 * LayOutCurve, together with the offset of the plane's cell in the formation. Unless the asset
 * brings its own table, OnLoaded measures one sample flight laid out the same way, so the shares
 * of the flight for dive and attack come from that sample and not from the actual path.
 */
#include "battle/data/projectile_move_configs.h"

#include <algorithm>
#include <cmath>

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scene_object.h"
#include "framework/assets/asset_paths.h"

std::string ProjectileConfigPath(const std::string& name) {
    return GlobalDefine::PROJECTILE_CONFIG_PATH + name + ".asset";
}

// Returns the distance to the point where the projectile hits the moving target, by the law of sines.
float ProjectileMoveConfigBase::CalculateProjectileMoveDistance(const Vector3& sourceToTargetShipDir,
                                                                const Vector3& shipSpeed, float projectileSpeed) {
    const float straight = glm::length(sourceToTargetShipDir);
    // This is the angle between the way to the shooter and the ship's movement, which is why the
    // vector has to start at the target.
    const float atTarget = std::acos(glm::dot(Normalized(sourceToTargetShipDir), Normalized(shipSpeed)));
    // Ship and projectile travel for the same time, so their speeds stand for the sides of the
    // triangle. Example: at a distance of 40, a ship crossing at speed 3 and a projectile at speed
    // 5 give a sine of 0.6 here and 0.8 at the hit point, so the projectile flies 40 / 0.8 = 50.
    const float atShooter = std::asin(glm::length(shipSpeed) / projectileSpeed * std::sin(atTarget));
    const float distance = straight * std::sin(atTarget) / std::sin(3.1415927f - atShooter - atTarget);
    // If the formula has no valid result, for example for a very fast target, ignore the target's movement.
    return std::sin(atTarget) > 0.001f && std::isfinite(distance) && distance > 0 ? distance : straight;
}

float ProjectileMoveConfigBase::CalculateProjectileMoveTime(const Vector3& direction, const Vector3& shipSpeed) const {
    return mPredictedMoveTime =
               CalculateProjectileMoveDistance(direction, shipSpeed, ProjectileSpeed) / ProjectileSpeed;
}

// Uses the mean of start and final speed for missiles that accelerate. With the default values, a
// homing missile averages (30 + 0) / 2 = 15, so a resting target 30 away takes 2 seconds plus the
// delay of 0.5. The random part of the delay is not included.
float MissileMoveConfig::CalculateProjectileMoveTime(const Vector3& direction, const Vector3& shipSpeed) const {
    const bool isHoming = FlyType == EMissileFlyType::Homing;
    float speed = ProjectileSpeed;
    if (FlyType == EMissileFlyType::StraightForward) speed = (speed + StraightForwardParameter.StartSpeed) / 2;
    if (isHoming) speed = (speed + HomingMoveParameter.StartSpeed) / 2;
    const float time = CalculateProjectileMoveDistance(direction, shipSpeed, speed) / speed;
    return mPredictedMoveTime = isHoming ? time + HomingMoveParameter.ForwardDelayTime : time;
}

// Goes by PlaneFlySpeed instead of ProjectileSpeed. Near targets count as MIN_DISTANCE away, so at
// speed 28 the result is at least 50 / 28, or about 1.8 seconds.
float AirPlaneMoveConfig::CalculateProjectileMoveTime(const Vector3& direction, const Vector3& shipSpeed) const {
    const float distance = CalculateProjectileMoveDistance(direction, shipSpeed, PlaneFlySpeed);
    return mPredictedMoveTime = std::max(distance, MIN_DISTANCE) / PlaneFlySpeed;
}

// Creates FlyCurveSegmentInfo if the asset contains none.
void AirPlaneMoveConfig::OnLoaded() {
    constexpr float BASIC_DISTANCE = 70;
    if (!FlyCurveSegmentInfo.ControlPointT.empty()) return;
    CatmullRomCurve usual;
    // The sample plane takes off at a right angle to its target and has no offset in the
    // formation.
    LayOutCurve(usual, kUp, kRight, kForward * BASIC_DISTANCE, kForward, BASIC_DISTANCE, Vector3(0));
    FlyCurveSegmentInfo.GenerateSegment(usual, FlyCurveSegmentInfo.SegmentLength);
}

// Ignores height, so direction and distance are measured along the ground.
void AirPlaneMoveConfig::GetCurveDir(const SceneObject& selfTrans, const Vector3& targetPosition,
                                     Vector3& normalizedTargetDir, float& distanceToTarget) {
    const Vector3 way = (targetPosition - selfTrans.Position()) * Vector3(1, 0, 1);
    normalizedTargetDir = Normalized(way);
    distanceToTarget = glm::length(way);
}

// Refills the caller's curve; clearing a vector keeps its memory, so a reused curve needs no new
// allocation once it is large enough.
CatmullRomCurve& AirPlaneMoveConfig::GenerateFlyCurveNoAlloc(CatmullRomCurve& curve, const SceneObject& selfTrans,
                                                             const Vector3& targetPosition,
                                                             const Vector3& normalizedTargetDir, float distanceToTarget,
                                                             int indexInFormation) const {
    LayOutCurve(curve, selfTrans.Position(), selfTrans.Forward(), targetPosition, normalizedTargetDir, distanceToTarget,
                GetPositionByIndex(indexInFormation));
    return curve;
}

// Adds the points in flight order: start, two for the take-off unless the type has no host,
// gathering, dive, attack, pull-out and exit. That makes 8 points or 6, so GetStartDiveT and
// GetAttackT count from the end. Adding a point after the attack would shift both.
void AirPlaneMoveConfig::LayOutCurve(CatmullRomCurve& curve, const Vector3& start, const Vector3& forward,
                                     const Vector3& target, const Vector3& direction, float distance,
                                     const Vector3& offset) const {
    using enum AirPlaneAttackType;
    constexpr float kGather = FORMATION_START_POS_DIS_RATIO;
    const bool dives = PlaneAttackType != GoForward && PlaneAttackType != NoHostGoForward;
    const float leftAtAttack = AttackDownDistanceRatio() * distance, leftAtDive = AttackDistanceRatio() * distance;
    // Sets the height of the point but returns it at height 0, so that later points are derived
    // from positions on the ground.
    const auto add = [&](const Vector3& place, float height) {
        curve.AddControlPoint({place.x, height, place.z});
        return Vector3(place.x, 0, place.z);
    };

    curve.Clear();
    curve.IsClosedLoop = false;
    curve.AddControlPoint(start);
    if (PlaneAttackType != NoHostGoForward && PlaneAttackType != NoHostGoForwardAndDown) {
        add(start + forward * TakeOffDistance * 0.8f, FlyHeight * 0.15f);
        add(start + direction * (distance * kGather * kGather) + forward * TakeOffDistance, FlyHeight * 0.5f);
    }
    const Vector3 gathered =
        add(start + direction * (distance * kGather) + LookRotation(direction) * offset, FlyHeight);
    // Planes further ahead in the formation have less way left, so the whole formation dives at
    // the same distance from the target. Example: at distance 70 with an offset of 3, 46 remain
    // after gathering at 24, and the dive starts 11 further on, at 35.
    const float toTarget = (1 - kGather) * distance - offset.z;
    const Vector3 dive = add(gathered + direction * (toTarget - leftAtDive), FlyHeight);
    // GoCrossAndDown aims at the target itself, so the planes converge; the other types keep their
    // sideways offset and fly parallel.
    const Vector3 attack =
        add(PlaneAttackType == GoCrossAndDown ? target - direction * (leftAtAttack > 0.1f ? leftAtAttack : 0)
                                              : gathered + direction * (toTarget - leftAtAttack),
            dives ? FlyHeight - AttackDownHeight : FlyHeight);
    const float lastHeight = dives ? FlyHeight + AfterAttackDownHeightOffset : FlyHeight;
    // Continues along the line of the dive, which for converging planes differs from the direction
    // to the target.
    const Vector3 pullOut = add(attack + Normalized(attack - dive) * 1.2f * (leftAtDive - leftAtAttack), lastHeight);
    add(pullOut + direction * FLYOUT_DISTANCE, lastHeight + 0.01f);
}

// The index is signed because counting back from the end of an empty table gives a negative
// number.
float AirPlaneMoveConfig::PointT(std::ptrdiff_t point) const {
    const std::vector<float>& points = FlyCurveSegmentInfo.ControlPointT;
    return point >= 0 && point < std::ssize(points) ? points[point] : 1;
}

// Also returns -1 if rows have no cells, which keeps the callers from dividing by zero.
int AirPlaneMoveConfig::CellOf(int number) const {
    const auto found = std::ranges::find(FormationPositions, number);
    return found == FormationPositions.end() || FormationRowCount < 1
               ? -1
               : static_cast<int>(found - FormationPositions.begin());
}

Vector3 AirPlaneMoveConfig::GetPositionByIndex(int index) const {
    // A negative index must not reach the search, since number 0 would match an empty cell.
    const int cell = index < 0 ? -1 : CellOf(index + 1), width = FormationRowCount;
    if (cell < 0) return {};
    const int column = cell % width, row = cell / width;
    // Treats the formation as a square, with row 0 in front. Example: with 5 cells in a row and a
    // padding of 3, cell 7 is in column 2 of row 1, which gives x = 0 and z = 3.
    return {(column + 0.5f) * PlanePadding.x - PlanePadding.x * width * 0.5f, 0,
            (width - 1 - row + 0.5f) * PlanePadding.y - PlanePadding.y * width * 0.5f};
}

// Measures from the first cell instead of the middle: cell 7 of the same formation gives (6, 3).
Vector2 AirPlaneMoveConfig::GetInFormationZoffset(int index) const {
    const int cell = CellOf(index + 1);
    return cell < 0 ? Vector2(0) : PlanePadding * Vector2(cell % FormationRowCount, cell / FormationRowCount);
}

// A result of 0 means either the first cell or that no cell has this number.
int AirPlaneMoveConfig::GetPlanePosition(int number) const { return std::max(0, CellOf(number)); }

GATHERED(TextTypes& types) {
    types.AddRecord<AirPlaneMoveConfig>("AirPlaneMoveConfig");
    types.AddRecord<GunBulletMoveConfig>("GunBulletMoveConfig");
    types.AddRecord<LaserProjectileConfig>("LaserProjectileConfig");
    types.AddRecord<MissileMoveConfig>("MissileMoveConfig");
    types.AddRecord<TorpedoMoveConfig>("TorpedoMoveConfig");
}
