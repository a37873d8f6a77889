/*
 * Turns its object about the y axis as fingers move sideways, measured from the rotation it had in
 * Start.
 */
#include "scenes/ships/turned_by_finger.h"

#include <algorithm>

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/ui/touches.h"
#include "scenes/ships/lobby_ship_camera_controller.h"

void TurnedByFinger::Start() { mStart = Owner().LocalEulerAngles(); }

void TurnedByFinger::Update() {
    const std::vector<Finger>& fingers = mUse.Passed();
    const auto* stage = LobbyShipCameraController::Instance();
    if (!stage || !stage->EnableInteraction) mTurned = 0;
    else if (!ui::Touches::Instance().Target())
        mTurned = std::clamp(mTurned + Fingers::ScaledDelta(fingers).x * Speed * 360, Range.x, Range.y);
    // The sum is added to the initial rotation, so Range limits the total turn. At Speed 0.5, a
    // delta of 0.1 adds 18 degrees.
    Owner().SetLocalEulerAngles(mStart + Vector3(0, mTurned, 0));
}

GATHERED(TextTypes& types) { types.AddComponent<TurnedByFinger>("TurnedByFinger"); }
