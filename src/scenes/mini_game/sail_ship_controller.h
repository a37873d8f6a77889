// A ship of the sailing puzzle. Once moving, it can't be stopped.
#pragma once

#include "engine/render/material.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

class SailShipController : public Component {
public:
    float Speed = 1;                    // cells per second
    Ref<SceneObject> Ship, WaveEffect;  // hull, and wake while moving
    FIELDS(Speed, Ship, WaveEffect)

    bool moving = false;
    bool outer = false;  // true once the ship circles at the edge of the grid

    void Start() override;
    void LateUpdate() override;

    void Move();  // no effect if already moving
    void Paint(const std::shared_ptr<Material>& material) const;

private:
    struct Turn {
        int border;
        Vector3 pivot;
        float baseAngle;
        Quaternion from;
        float degrees = 0;
    };

    void GoAhead(float seconds);
    void BeginTurn(int border);
    void GoOnTurning(float seconds);

    std::optional<Turn> mTurn;
    glm::ivec2 LatePos{0, 0};  // last cell that the ship entered
    int LateBorder = -1;
};
