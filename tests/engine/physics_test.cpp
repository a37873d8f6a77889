/*
 * Lets bodies fall, collide, hang on a joint and take a push above a fixed floor, and checks
 * positions, collision notices and ray hits. The fixture creates the PhysicsSpace and the floor;
 * each test adds objects from texts and advances the simulation in steps of 0.02 seconds. Results
 * are then read from the scene objects, to which the bodies pass their movement.
 */
#include "engine/asset_types.h"
#include "engine/box_collider.h"
#include "engine/physics/physics_space.h"
#include "engine/physics/rigid_body.h"
#include "engine/round_colliders.h"
#include "engine/text_scene.h"

namespace {

struct Witness : Component, CollisionReceiver {
    void OnCollisionEnter(const Collision& collision) override { met.push_back(collision); }
    std::vector<Collision> met;
};

struct Physics : TextScene {
    Physics() {
        AddAssetTypes();
        space = &SceneObject::Create("Space").AddComponent<PhysicsSpace>();
        // The box is 2 high around y = -1, so the surface lies at y = 0.
        floor = &Make(R"(object "Floor" { position = (0, -1, 0), BoxCollider { size = (40, 2, 10) } })");
    }

    PhysicsSpace* space;
    SceneObject* floor;
};

TEST_F(Physics, AFallingBodyReportsItsCollisionOnceToBothObjects) {
    SceneObject& crate =
        Make(R"(object "Crate" { position = (3, 4, 0), scale = (2, 2, 2), RigidBody { }, BoxCollider { } })");
    auto& ofCrate = crate.AddComponent<Witness>();
    auto& ofFloor = floor->AddComponent<Witness>();
    // Three seconds include a long rest on the floor, during which no further collision may be
    // reported. Scaled by 2, the crate rests with its centre at y = 1.
    Step(0.02, 150);
    EXPECT_NEAR(crate.Position().y, 1, 0.05);
    ASSERT_EQ(ofCrate.met.size(), 1u);
    EXPECT_EQ(ofCrate.met[0].other, floor);
    EXPECT_GT(ofCrate.met[0].normal.y, 0.9f) << "away from the floor";
    ASSERT_EQ(ofFloor.met.size(), 1u);
    // Each side gets the normal that points towards itself, so the two are opposite.
    EXPECT_LT(ofFloor.met[0].normal.y, -0.9f);
}

TEST_F(Physics, InactiveMovedAndKinematicBodies) {
    SceneObject& crate =
        Make(R"(object "Crate" { position = (0, 4, 0), RigidBody { isKinematic = true }, BoxCollider { } })");
    Step(0.02, 50);
    EXPECT_AT(crate.Position(), 0, 4, 0);
    crate.GetComponent<RigidBody>()->isKinematic = false;
    // A position set from outside must reach the simulation; otherwise the next step would put the
    // crate back to x = 0.
    crate.SetPosition({5, 8, 0});
    Step(0.02, 5);
    EXPECT_NEAR(crate.Position().x, 5, 0.01);
    EXPECT_GT(crate.Position().y, 7.5f) << "it has only begun to fall";
    crate.GetComponent<BoxCollider>()->SetEnabled(false);
    const Vector3 place = crate.Position();
    Step(0.02, 50);
    EXPECT_AT(crate.Position(), place) << "without a shape it takes no part";
    crate.GetComponent<BoxCollider>()->SetEnabled(true);
    // Switching the floor off has to take its shape out of the space too, so the crate falls
    // through.
    floor->SetActive(false);
    Step(0.02, 150);
    EXPECT_LT(crate.Position().y, -5);
}

TEST_F(Physics, ARayHitsEachObjectOnceExceptTheOneItStartsFrom) {
    Make(R"(object "Wall" { position = (6, 1, 0), BoxCollider { size = (2, 4, 2) } })");
    Make(R"(object "Ball" { position = (-4, 1, 0), SphereCollider { radius = 1 } })");
    const auto right = space->RayCastAll({0, 1, 0}, kRight, 20);
    // The wall spans x from 5 to 7. The ray enters and leaves it, yet it is reported once, at the
    // entry.
    ASSERT_EQ(right.size(), 1u);
    EXPECT_EQ(right[0].object->Name(), "Wall");
    EXPECT_AT(right[0].point, 5, 1, 0);
    EXPECT_AT(right[0].normal, -1, 0, 0);
    // This ray starts on the wall's surface and leaves it. The ball's surface at x = -3 is 8 away,
    // beyond the range of 4.
    EXPECT_TRUE(space->RayCastAll(right[0].point, -kRight, 4).empty()) << "a bullet that has bounced";
    EXPECT_TRUE(space->RayCastAll({0, 1, 0}, kRight, 4.5f).empty());
    ASSERT_EQ(space->RayCastAll({0, 1, 0}, -kRight, 20).size(), 1u);
    // The ball reaches from x = -5 to -3, so the ray from 0 meets it after 3.
    EXPECT_NEAR(space->RayCastAll({0, 1, 0}, -kRight, 20)[0].distance, 3, 0.01);
}

TEST_F(Physics, AJointHoldsAnArmAtItsShoulder) {
    SceneObject& man = Make(R"(object "Man" {
        object "Body" { position = (0, 6, 0), RigidBody { isFlat = true }, BoxCollider { size = (0.6, 1, 0.4) }
            object "Arm" { position = (0.4, 0.4, 0), RigidBody { isFlat = true, mass = 0.3 }, CapsuleCollider { center = (0, -0.4, 0), radius = 0.1, height = 0.8 }
                CharacterJoint { connectedBody = @Body, usesProjection = true } } } })");
    SceneObject& body = *man.FindChild("Body");
    SceneObject& arm = *body.FindChild("Arm");
    // Checked after each step, because the joint could be torn apart on landing and close again by
    // the end.
    for (int i = 0; i < 200; ++i) {
        Step(0.02);
        // The arm's origin is its shoulder. It must stay near the point (0.4, 0.4, 0) of the body,
        // however the body turns.
        ASSERT_LT(glm::distance(arm.Position(), body.PointToWorld({0.4f, 0.4f, 0})), 0.15f) << i;
    }
    EXPECT_LT(body.Position().y, 1.2f);
    EXPECT_GT(body.Position().y, 0);
    EXPECT_NEAR(arm.Position().z, 0, 0.001) << "flat";
}

TEST_F(Physics, TheSameForceAlwaysGivesTheSameMovement) {
    const auto run = [&] {
        SceneObject& ball =
            Make(R"(object "Ball" { position = (0, 0.5, 0), RigidBody { mass = 2 }, SphereCollider { } })");
        Step(0.02, 10);
        ball.GetComponent<RigidBody>()->AddForce({200, 300, 0});
        Step(0.02, 60);
        const Vector3 end = ball.Position();
        // The first ball has to be gone before the second run, so that both start with the same
        // space.
        ball.DestroyNow();
        return end;
    };
    const Vector3 end = run();
    EXPECT_GT(end.x, 1);
    // Compared exactly: any state left over from the first run could show in the last digits.
    EXPECT_EQ(run(), end);
}

}  // namespace
