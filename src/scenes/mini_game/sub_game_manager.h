// The levels of the sailing puzzle, its result and its camera.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

struct Finger;

class SubGameManager : public Component {
public:
    enum class SubGameState { Prepare, Start, Victory, Fail, End };

    static inline Ref<SubGameManager> insctance;

    SubGameState subGameState = SubGameState::Prepare;
    bool AreShipsUnderWay() const {
        return subGameState == SubGameState::Start || subGameState == SubGameState::Victory;
    }

    void Awake() override;
    void Start() override;
    void Update() override;

    void RefreshGame();  // starts another level
    void RetryGame();    // restarts the same level
    static void RandomLevel();

private:
    static void OnFingerDown(const Finger& finger);
};

class SailCameraController : public Component {
public:
    float rotSpeed = 5;
    FIELDS(rotSpeed)
    void Update() override;
};
