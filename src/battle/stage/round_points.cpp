/*
 * Computes how far each fleet still glides at the start of a battle, and keeps the camera's root
 * equal to the root from which both teams' positions are measured.
 */
#include "battle/stage/round_points.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

Vector3 BattleGroupsPosition::GetInitOffsetWithDeltaTime(float deltaTime, bool isPlayer) const {
    // Clamped at zero, so the offset stays zero after the duration: of 3 s, 2 are left after 1 s.
    const float left = (isPlayer ? PlayerInitDuration : EnemyInitDuration) - deltaTime;
    return (isPlayer ? PlayerInitSpeed : EnemyInitSpeed) * std::max(0.0f, left);
}

void BattleGroupsPosition::SetStartRootPosition(Vector3 position) {
    mStartRootPosition = position;
    SetCurrentRootPosition(position);
}

void BattleGroupsPosition::SetCurrentRootPosition(Vector3 position) {
    mCurrentRootPosition = CameraPosition.CameraRootPosition = position;
}

GATHERED(TextTypes& types) { types.AddComponent<RoundPoints>("RoundPoints"); }
