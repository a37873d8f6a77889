// The steps of a tutorial that play in a scene: they move the port's camera, lead into another scene, or put an object
// into this one.
#pragma once

#include <memory>

#include "engine/scene/component.h"
#include "ui/tutorial/tutorial_step_controller.h"

class AssetLoadKit;
class SceneObject;

// --- The port's camera. What it cannot look at drops the tutorial.

class TutorialCameraFocusBuildingStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};

class TutorialCameraFocusPositionStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};

class TutorialResetLobbyCameraStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};

// --- Scenes and objects

// The scene's window goes on from here: the step should pause.
class TutorialLoadSelectShipSceneStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};

// Beside a timeline that a tutorial plays: its cameras, which must let go of the view when it is over.
class TutorialVCamController : public Component {
public:
    std::vector<Ref<SceneObject>> VCameras;
    bool DisableVCamerasOnTutorialStepEnd = false;
    FIELDS(VCameras, DisableVCamerasOnTutorialStepEnd)

    void DisableAllVirtualCameras() const;
};

// Puts an object into the scene and plays its timeline. The step ends as soon as the object is there; with AutoRelease
// it goes a while after that, and takes nothing with it that a later such step plays.
class TutorialLoadPrefabAndPlayStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
    void Complete() override;

private:
    void OnLoaded(SceneObject* object);

    std::shared_ptr<AssetLoadKit> mKit;  // while it loads what it will release
};
