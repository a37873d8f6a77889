// Simulates an object in a PhysicsSpace. The object or one of its children must have a collider.
#pragma once

#include "engine/math.h"
#include "engine/scene/component.h"

class RigidBody : public Component {
public:
    float mass = 1;
    bool isKinematic = false;  // moved only by code and clips
    bool isFlat = false;       // moves only in x and y, and rotates only about z
    float drag = 0.05f;        // share of linear and angular speed lost per second
    float friction = 0.6f, bounciness = 0;
    FIELDS(mass, isKinematic, isFlat, drag, friction, bounciness)

    Vector3 velocity{0}, angularVelocity{0};  // units and radians per second

    void AddForce(const Vector3& force) { mForce += force; }  // applied during the next step
    void Rest() { velocity = angularVelocity = mForce = Vector3(0); }

private:
    friend class PhysicsSpace;
    Vector3 mForce{0};
};

// Connects this body to another one like a shoulder or a knee.
class CharacterJoint : public Component {
public:
    Ref<RigidBody> connectedBody;
    Vector3 anchor{0};            // in the object's local space
    float swing = 40;             // maximum rotation about the x and z axes, in degrees; not limited if isFlat is set
    float twist = 20;             // maximum rotation about the y axis, in degrees
    bool usesProjection = false;  // moves the body back to the joint if it was pulled away
    FIELDS(connectedBody, anchor, swing, twist, usesProjection)
};
