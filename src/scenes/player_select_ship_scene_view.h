// The view of the scene in which a new player chooses the first ship.
#pragma once

#include "ui/framework/scene_view.h"

class PlayerSelectShipSceneView : public SceneView {
    void BeginInit() override;
    void BeginExit() override;
};
