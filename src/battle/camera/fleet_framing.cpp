/*
 * Solves the horizontal and the vertical view separately, then uses the smaller depth, which is
 * further back, so that both fit. The axis with room to spare is centred. At least one point is
 * needed.
 */
#include "battle/camera/fleet_framing.h"

#include <algorithm>
#include <limits>

namespace {

// Finds the camera position on one axis from which all added points are visible.
struct AxisLimits {
    float low, high;
    float leastLow = std::numeric_limits<float>::max();
    float mostHigh = std::numeric_limits<float>::lowest();

    void Add(float place, float depth) {
        leastLow = std::min(leastLow, place - low * depth);
        mostHigh = std::max(mostHigh, place - high * depth);
    }
    // Beyond this depth, the two limits for the camera's place would cross. Points at -10 and 10
    // with depth 0 and slopes of -0.5 and 0.5 give (-10 - 10) / 1 = -20, so 20 units back.
    float NearestDepth() const { return (leastLow - mostHigh) / (high - low); }
    float MiddleAt(float depth) const { return (leastLow + low * depth + mostHigh + high * depth) / 2; }
};

}  // namespace

Vector3 NearestViewOf(const std::vector<Vector3>& points, const Quaternion& rotation, float verticalFov, float aspect,
                      const PictureFrame& frame) {
    const float up = std::tan(glm::radians(verticalFov) / 2), across = up * aspect;
    AxisLimits x{frame.bottomLeft.x * across, frame.topRight.x * across};
    AxisLimits y{frame.bottomLeft.y * up, frame.topRight.y * up};
    for (const Vector3& point : points) {
        const Vector3 seen = glm::inverse(rotation) * point;
        x.Add(seen.x, seen.z);
        y.Add(seen.y, seen.z);
    }
    const float depth = std::min(x.NearestDepth(), y.NearestDepth());
    return rotation * Vector3(x.MiddleAt(depth), y.MiddleAt(depth), depth);
}
