#include "battle/camera/battle_input.h"

#include "base/gathered.h"
#include "battle/camera/camera_rig.h"
#include "engine/scene/prefab.h"
#include "ui/tutorial/tutorial_manager.h"

void TouchBase::PassOn(Event<const Finger&>& event, void (TouchBase::*handler)(const Finger&)) {
    event.Add(this, [this, handler](const Finger& finger) {
        if (!BlockByUi || !finger.startedOverUi) (this->*handler)(finger);
    });
}

void TouchBase::OnEnable() {
    Fingers& fingers = Fingers::Instance();
    PassOn(fingers.OnFingerDown, &TouchBase::OnFingerDown);
    PassOn(fingers.OnFingerUp, &TouchBase::OnFingerUp);
    PassOn(fingers.OnFingerTap, &TouchBase::OnFingerTap);
    PassOn(fingers.OnFingerSwipe, &TouchBase::OnFingerSwipe);
}

void TouchBase::OnDisable() {
    Fingers& fingers = Fingers::Instance();
    for (auto* event : {&fingers.OnFingerDown, &fingers.OnFingerUp, &fingers.OnFingerTap, &fingers.OnFingerSwipe})
        event->Remove(this);
}

void BattleInputManager::Initialize(BattleCameraRigController* cameraController) {
    mCameraController = cameraController;
}

void BattleInputManager::Update() {
    if (!AcceptUserInput || !mCameraController) return;
    if (TutorialManager::Instance().IsPlayingTutorial(protocol::TutorialNewPlayerBattle)) return;
    UpdateTouchAndMove();
    UpdatePinch();
}

void BattleInputManager::UpdateTouchAndMove() {
    const Vector2 delta = Fingers::ScaledDelta(mFilter.Passed());
    if (glm::dot(delta, delta) >= 1e-10f) mCameraController->UpdateUserRotationAndPitch(delta);
}

void BattleInputManager::UpdatePinch() {
    const float shrinking = Fingers::PinchRatio(mFilter.Passed());
    if (shrinking > 0 && shrinking != 1) mCameraController->UpdateUserZoom((1 - 1 / shrinking) * 100);
}

GATHERED(TextTypes& types) { types.AddComponent<BattleInputManager>("BattleInputManager"); }
