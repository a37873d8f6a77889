/*
 * Places the elbow with the law of cosines, then turns the upper part, the lower part and the
 * hand, parents first.
 */
#include "scenes/mini_game/arm_reach.h"

#include <algorithm>
#include <cmath>

namespace {

void PointDownAlong(SceneObject& part, const Vector3& direction) {
    const Vector3 now = -part.Up();
    part.SetRotation(glm::rotation(now, direction) * part.Rotation());
}

}  // namespace

void ReachWithArm(SceneObject& upper, SceneObject& lower, SceneObject& hand, const Vector3& place,
                  const Quaternion& handRotation) {
    const Vector3 shoulder = upper.Position(), way = place - shoulder;
    const float first = glm::distance(shoulder, lower.Position());
    const float second = glm::distance(lower.Position(), hand.Position());
    const Vector3 ahead = Normalized(way);
    if (ahead == Vector3(0) || first <= 0 || second <= 0) return;
    // Keeps the triangle from collapsing and, with equal parts, the divisor below above zero.
    const float reach = std::clamp(glm::length(way), std::abs(first - second) + 1e-3f, first + second - 1e-3f);
    // Parts of 3 and 4 with a reach of 5 give along = (9 - 16 + 25) / 10 = 1.8 and aside = sqrt(9
    // - 3.24) = 2.4.
    const float along = (first * first - second * second + reach * reach) / (2 * reach);
    const float aside = std::sqrt(std::max(first * first - along * along, 0.0f));
    Vector3 sink = Normalized(-kUp - ahead * glm::dot(-kUp, ahead));
    if (sink == Vector3(0)) sink = kForward;
    const Vector3 elbow = shoulder + ahead * along + sink * aside;
    PointDownAlong(upper, Normalized(elbow - shoulder));
    // Reads the elbow's position again, because turning the upper part has moved it.
    PointDownAlong(lower, Normalized(shoulder + ahead * reach - lower.Position()));
    hand.SetRotation(handRotation);
}
