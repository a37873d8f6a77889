#pragma once

#include <memory>

#include "engine/scene/component.h"
#include "ui/tutorial/tutorial_step_controller.h"

class AssetLoadKit;
class SceneObject;

// --- The port's camera. An invalid target drops the tutorial.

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

// Opens the scene in which a new player selects a ship. The step must have IsPauseNextStep set, because the scene's
// window continues the tutorial.
class TutorialLoadSelectShipSceneStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};

// Lists the cameras of a tutorial's timeline. They must be switched off when the timeline ends.
class TutorialVCamController : public Component {
public:
    std::vector<Ref<SceneObject>> VCameras;
    bool DisableVCamerasOnTutorialStepEnd = false;
    FIELDS(VCameras, DisableVCamerasOnTutorialStepEnd)

    void DisableAllVirtualCameras() const;
};

// Adds an object to the scene, and plays its timeline. The step ends when the object is loaded. With AutoRelease, the
// object is removed after a delay.
class TutorialLoadPrefabAndPlayStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
    void Complete() override;

private:
    void OnLoaded(SceneObject* object);

    std::shared_ptr<AssetLoadKit> mKit;
};
