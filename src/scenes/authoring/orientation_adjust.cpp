/*
 * Copies the device's orientation to the screen in each update if the supported list contains it,
 * so an empty list changes nothing. A second instance destroys its own component, not its object.
 */
#include "scenes/authoring/orientation_adjust.h"

#include <algorithm>

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scene_object.h"

void OrientationAdjust::Awake() {
    if (sInstance) {
        SetEnabled(false);
        return Owner().DestroyComponent(*this);
    }
    sInstance = this;
    Owner().KeepOnLoad();
}

void OrientationAdjust::Update() {
    Screen& screen = Screen::Instance();
    if (std::ranges::count(_supportedOrientations, screen.deviceOrientation) > 0)
        screen.orientation = screen.deviceOrientation;
}

GATHERED(TextTypes& types) { types.AddComponent<OrientationAdjust>("OrientationAdjust"); }
