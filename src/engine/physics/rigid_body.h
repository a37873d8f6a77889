// What falls, collides and is pushed in a PhysicsSpace: an object with all colliders on and below it, but for those of
// another body. It takes part while one of them is on.
#pragma once

#include "engine/math.h"
#include "engine/scene/component.h"

class RigidBody : public Component {
public:
    float mass = 1;
    bool isKinematic = false;  // only code and clips move it
    bool isFlat = false;       // it stays at its depth, and turns about the z axis alone
    float drag = 0.05f;        // share of all speeds lost every second
    float friction = 0.6f, bounciness = 0;
    FIELDS(mass, isKinematic, isFlat, drag, friction, bounciness)

    Vector3 velocity{0}, angularVelocity{0};  // units and radians a second

    void AddForce(const Vector3& force) { mForce += force; }  // during the next step
    void Rest() { velocity = angularVelocity = mForce = Vector3(0); }

private:
    friend class PhysicsSpace;
    Vector3 mForce{0};
};

// Holds this body at another one, from where they are when both first take part: a shoulder, a knee.
class CharacterJoint : public Component {
public:
    Ref<RigidBody> connectedBody;
    Vector3 anchor{0};            // in its object's space
    float swing = 40;             // degrees to all sides; a flat body turns freely
    float twist = 20;             // about the y axis
    bool usesProjection = false;  // puts the body back when it has been torn off
    FIELDS(connectedBody, anchor, swing, twist, usesProjection)
};
