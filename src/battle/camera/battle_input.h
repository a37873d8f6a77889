// Rotates, tilts and zooms the battle's camera when the player drags or pinches.
#pragma once

#include "engine/fingers.h"
#include "engine/scene/component.h"

class BattleCameraRigController;

class TouchBase : public Component {
public:
    bool BlockByUi = true;  // if true, touches on the UI are ignored
    FIELDS(BlockByUi)

    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual void OnFingerDown(const Finger&) {}
    virtual void OnFingerUp(const Finger&) {}
    virtual void OnFingerTap(const Finger&) {}
    virtual void OnFingerSwipe(const Finger&) {}

private:
    void PassOn(Event<const Finger&>& event, void (TouchBase::*handler)(const Finger&));
};

class BattleInputManager : public TouchBase {
public:
    bool AcceptUserInput = false;
    FIELDS_AND_BASE(TouchBase, AcceptUserInput)

    void Initialize(BattleCameraRigController* cameraController);
    void Update() override;

private:
    void UpdateTouchAndMove();
    void UpdatePinch();

    FingerFilter mFilter;
    Ref<BattleCameraRigController> mCameraController;
};
