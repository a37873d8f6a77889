// Tests gestures on the siege's map and the look of its routes, without the window above it.
#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/physics/physics_space.h"
#include "engine/screen.h"
#include "scenes/siege/fleet_siege_scene.h"

namespace {

// Frame takes this same step each time, so the positions and colours expected below do not depend
// on how fast the machine runs.
constexpr float kFrame = 0.05f;

struct SiegeMap : testing::Test {
    SiegeMap() {
        // On a square screen of 1000 the tap at (500, 500) in the tower test hits the exact
        // centre.
        Screen::Instance().width = 1000, Screen::Instance().height = 1000;
        scene.fleetSiegeCamera = &rig;
        rig.virtualCamera = &SceneObject::Create("View", &rig.Owner()).AddComponent<VirtualCamera>();
        // The offset has the length 100, as 80² + 60² = 100², and so agrees with startDistance. At
        // distance 25 it shrinks to a quarter, (0, 20, 15), which the zoom test expects.
        rig.startPosition = {0, 80, 60};
        rig.startDistance = 100;
        rig.minDistance = 25;
        rig.SetDistance(100);
    }
    ~SiegeMap() override { DestroySingletons(); }

    static void Step(int frames = 1) {
        for (; frames > 0; --frames) Frame::Instance().Step(kFrame);
    }

    // These initializers run before the constructor's body, which can therefore already link the
    // two components.
    FleetSiegeScene& scene = SceneObject::Create("Map").AddComponent<FleetSiegeScene>();
    FleetSiegeCamera& rig = SceneObject::Create("Rig").AddComponent<FleetSiegeCamera>();
};

TEST_F(SiegeMap, MovesAndZoomsWithinItsLimits) {
    auto& bound = SceneObject::Create("Bound").AddComponent<BoxCollider>();
    bound.size = {20, 1, 8};
    rig.bound = &bound;
    Step();
    // No frame runs between the drags, so they must not add up: the rig ends where a single drag
    // of 40 would bring it.
    for (int i = 0; i < 3; ++i) scene.HandleDragMapEvent({40, 0});  // each relative to the rig's current position
    Step(3);
    EXPECT_NEAR(rig.Position().x, 40 / 60.0f * scene.dragCameraSmoothness, 1e-4f);  // the same at a low frame rate
    // The box is 20 wide around the origin, so x stops at 10. The small part of the drag in y
    // stays within the limits and arrives in full.
    scene.HandleDragMapEvent({4000, -40});
    Step();
    EXPECT_EQ(rig.Position().x, 10);
    EXPECT_NEAR(rig.Position().y, -40 / 60.0f * scene.dragCameraSmoothness, 1e-4f);

    scene.HandlePinchMapEvent(50);
    Step();
    EXPECT_EQ(rig.Distance(), 25);
    EXPECT_EQ(rig.virtualCamera->Owner().LocalPosition(), Vector3(0, 20, 15));
    scene.HandlePinchMapEvent(-50);
    Step();
    EXPECT_EQ(rig.Distance(), 100);
    // With the start distance below the minimum the two limits contradict each other. The second
    // pass shows that the distance stays at 25 instead of jumping between them from frame to
    // frame.
    rig.startDistance = 10;  // below the minimum
    for (int i = 0; i < 2; ++i) {
        Step();
        EXPECT_EQ(rig.Distance(), 25);
    }
}

TEST_F(SiegeMap, ATapReachesTheNearestTowerOfItsLayers) {
    auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    SceneObject::Create("Space").AddComponent<PhysicsSpace>();
    scene.uiCamera = &camera;
    // The mask has one bit for each layer, so this one admits layer 13 and not layer 0.
    scene.towerLayerMask = 1 << 13;
    int tapped = 0;
    const Tracked listener;
    for (const auto& [id, layer] : {std::pair(1, 0), std::pair(2, 13), std::pair(3, 13)}) {  // one behind the other
        SceneObject& object = SceneObject::Create("Tower");
        // The towers stand at z = 10, 20 and 30, so one ray through the centre of the screen meets
        // all three.
        object.SetPosition({0, 0, 10.0f * static_cast<float>(id)});
        object.layer = layer;
        object.AddComponent<BoxCollider>().size = Vector3(2);
        auto& tower = object.AddComponent<FleetSiegeTower>();
        tower.id = id;
        tower.OnTowerClick = Guard(&listener, [&](int towerCid) { tapped = towerCid; });
    }
    Step();
    // A tap near the corner passes all towers and must leave the number at 0.
    scene.HandleClickTowerEvent({10, 10, 0});
    EXPECT_EQ(tapped, 0);
    // Tower 1 is nearest but on layer 0, so the mask skips it. Of the remaining two, tower 2 is in
    // front of tower 3.
    scene.HandleClickTowerEvent({500, 500, 0});
    EXPECT_EQ(tapped, 2);
}

TEST_F(SiegeMap, ARefreshStopsTheAnimationOfARoute) {
    const auto material = std::make_shared<Material>();
    material->Set("_main_color", Color{0.5f, 2, 1, 0.8f});
    scene.normalRouteMat = scene.allyRouteMat = scene.opponentRouteMat = material;
    SceneObject& object = SceneObject::Create("Route");
    auto& line = object.AddComponent<MeshRenderer>();
    auto& route = object.AddComponent<FleetSiegeRoute>();
    // Reads the colour from the material that the renderer uses at the moment, since the animation
    // must not change the one that all routes share.
    const auto shown = [&] { return line.SharedMaterial()->GetColor(ShaderPropertyId("_main_color")); };
    Step();
    route.PlayAnim(true);
    Step(2);
    EXPECT_NEAR(shown().g, 1, 1e-3f);
    route.PlayAnim(false);  // while the previous animation runs
    Step();
    EXPECT_NEAR(shown().g, 0.5f, 1e-3f);
    // Four more frames would let an animation that still runs change the colour again, so green
    // back at 2 shows that it has stopped.
    route.Refresh({3, 7}, false);
    Step(4);
    EXPECT_NEAR(shown().g, 2, 1e-3f);
    EXPECT_NEAR(shown().a, 0.8f, 1e-3f);
    EXPECT_EQ(material->GetColor(ShaderPropertyId("_main_color")).g, 2);  // the shared material is unchanged

    using Key = FleetSiegeSceneModel::RouteKey;
    // A route has no direction: both orders of its ends give the same key, and a route from a
    // place to itself is refused.
    EXPECT_EQ(Key(7, 3), Key(3, 7));
    EXPECT_THROW(Key(3, 3), std::invalid_argument);
}

}  // namespace
