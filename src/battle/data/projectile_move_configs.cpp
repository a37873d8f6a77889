#include "battle/data/projectile_move_configs.h"

#include <algorithm>
#include <cmath>

#include "framework/asset_paths.h"

std::string ProjectileConfigPath(const std::string& name) {
    return GlobalDefine::PROJECTILE_CONFIG_PATH + name + ".asset";
}

// The law of sines, in the triangle of shooter, target and the point where the projectile meets it.
float ProjectileMoveConfigBase::CalculateProjectileMoveDistance(const Vector3& sourceToTargetShipDir,
                                                                const Vector3& shipSpeed, float projectileSpeed) {
    const float straight = glm::length(sourceToTargetShipDir);
    const float atTarget = std::acos(glm::dot(Normalized(sourceToTargetShipDir), Normalized(shipSpeed)));
    const float atShooter = std::asin(glm::length(shipSpeed) / projectileSpeed * std::sin(atTarget));
    const float distance = straight * std::sin(atTarget) / std::sin(3.1415927f - atShooter - atTarget);
    // There is no triangle when the target sails along the line of fire, or outruns the projectile.
    return std::sin(atTarget) > 0.001f && std::isfinite(distance) && distance > 0 ? distance : straight;
}

float ProjectileMoveConfigBase::CalculateProjectileMoveTime(const Vector3& direction, const Vector3& shipSpeed) const {
    return mPredictedMoveTime =
               CalculateProjectileMoveDistance(direction, shipSpeed, ProjectileSpeed) / ProjectileSpeed;
}

float MissileMoveConfig::CalculateProjectileMoveTime(const Vector3& direction, const Vector3& shipSpeed) const {
    const bool isHoming = FlyType == EMissileFlyType::Homing;
    float speed = ProjectileSpeed;
    if (FlyType == EMissileFlyType::StraightForward) speed = (speed + StraightForwardParameter.StartSpeed) / 2;
    if (isHoming) speed = (speed + HomingMoveParameter.StartSpeed) / 2;
    const float time = CalculateProjectileMoveDistance(direction, shipSpeed, speed) / speed;
    return mPredictedMoveTime = isHoming ? time + HomingMoveParameter.ForwardDelayTime : time;
}

float AirPlaneMoveConfig::CalculateProjectileMoveTime(const Vector3& direction, const Vector3& shipSpeed) const {
    const float distance = CalculateProjectileMoveDistance(direction, shipSpeed, PlaneFlySpeed);
    return mPredictedMoveTime = std::max(distance, MIN_DISTANCE) / PlaneFlySpeed;
}

float AirPlaneMoveConfig::PointT(std::ptrdiff_t point) const {
    const std::vector<float>& points = FlyCurveSegmentInfo.ControlPointT;
    return point >= 0 && point < std::ssize(points) ? points[point] : 1;
}

int AirPlaneMoveConfig::CellOf(int number) const {
    const auto found = std::ranges::find(FormationPositions, number);
    return found == FormationPositions.end() || FormationRowCount < 1
               ? -1
               : static_cast<int>(found - FormationPositions.begin());
}

Vector3 AirPlaneMoveConfig::GetPositionByIndex(int index) const {
    const int cell = index < 0 ? -1 : CellOf(index + 1), width = FormationRowCount;
    if (cell < 0) return {};
    const int column = cell % width, row = cell / width;
    return {(column + 0.5f) * PlanePadding.x - PlanePadding.x * width * 0.5f, 0,
            (width - 1 - row + 0.5f) * PlanePadding.y - PlanePadding.y * width * 0.5f};
}

Vector2 AirPlaneMoveConfig::GetInFormationZoffset(int index) const {
    const int cell = CellOf(index + 1);
    return cell < 0 ? Vector2(0) : PlanePadding * Vector2(cell % FormationRowCount, cell / FormationRowCount);
}

int AirPlaneMoveConfig::GetPlanePosition(int number) const { return std::max(0, CellOf(number)); }
