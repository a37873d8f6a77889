/*
 * Checks which shapes a view volume holds, touches or misses, and that it gives the same answers
 * when built from a camera, from loose values or from a matrix. The fixture sets up the screen and
 * the camera before the first Update, because the volume is computed from them at that call. A
 * test that changes the camera has to call Update again. The scene is shared, so the fixture
 * clears it after each test.
 */
#include "engine/render/bounding_frustum.h"

#include <gtest/gtest.h>

#include "engine/render/camera.h"
#include "engine/screen.h"

namespace {

// A camera at (10, 0, 0) that looks along x, with 90 degrees in both directions and a depth from 1 to 100.
struct FrustumTest : testing::Test {
    FrustumTest() {
        // A square screen makes the horizontal angle equal to the vertical one, so at depth d the
        // view reaches d to each side.
        Screen::Instance().width = Screen::Instance().height = 100;
        camera.Owner().SetPosition({10, 0, 0});
        camera.Owner().SetEulerAngles({0, 90, 0});
        camera.fieldOfView = 90, camera.nearPlane = 1, camera.farPlane = 100;
        frustum.Update(camera);
    }
    ~FrustumTest() override { DestroySingletons(); }

    Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    BoundingFrustum frustum;
};

TEST_F(FrustumTest, ShapesAreFoundOutsideCrossingOrInside) {
    BoundingFrustum ofValues, ofMatrix;
    ofValues.Update({10, 0, 0}, FromEuler({0, 90, 0}), 90, 1, 100, 1);
    ofMatrix.Update(camera.ProjectionMatrix() * camera.ViewMatrix());
    // The results are 0 for outside, 1 for crossing and 2 for inside. At x = 30 the depth is 20,
    // so z = 20 lies on a side plane. At z = 23 the distance to it is 3 / sqrt(2) = 2.12, which a
    // radius of 0.5 reaches only with the padding of 2.
    const struct {
        Vector3 center;
        float padding;
        int expected;
    } cases[] = {{{30, 0, 0}, 0, 2},  {{11, 0, 0}, 0, 1},   {{5, 0, 0}, 0, 0},   {{110, 0, 0}, 0, 1},
                 {{112, 0, 0}, 0, 0}, {{30, 0, 20}, 0, 1},  {{30, 0, 23}, 0, 0}, {{30, 0, -23}, 0, 0},
                 {{30, 23, 0}, 0, 0}, {{30, -23, 0}, 0, 0}, {{30, 0, 23}, 2, 1}};
    for (const BoundingFrustum& one : {frustum, ofValues, ofMatrix})
        for (const auto& [center, padding, expected] : cases) {
            SCOPED_TRACE(fmt::format("{} {} {}", center.x, center.y, center.z));
            const Bounds box{center - 0.5f, center + 0.5f};
            EXPECT_EQ(one.GetBoxIntersection(box, padding), expected);
            EXPECT_EQ(one.GetSphereIntersection({center, 0.5f}, padding), expected);
            EXPECT_EQ(one.IntersectsBox(box, padding), expected != 0);
            BoundingFrustum::CullingBox boxes[2] = {{center, Vector3(0.5f)}, {{30, 0, 0}, Vector3(1)}};
            // The count of 1 leaves the second box untouched, although it lies in view. This call
            // takes no padding, so padded cases count as outside.
            one.CullBoxes(boxes, 1);
            EXPECT_EQ(boxes[0].IsInFrustum, expected != 0 && padding == 0);
            EXPECT_FALSE(boxes[1].IsInFrustum);
        }

    // Behind the camera; after rotation, it reaches into the view.
    const Bounds pole{{0, -0.1f, -20}, {0.2f, 0.1f, 20}};
    EXPECT_FALSE(frustum.IntersectsOrientedBox(pole, kRight, kUp, kForward));
    // The long side now runs along x to about 20, beyond the near plane at 11.
    EXPECT_TRUE(frustum.IntersectsOrientedBox(pole, kForward, kUp, kRight));
}

TEST_F(FrustumTest, ANearerFarPlaneDoesNotMoveTheCorners) {
    // The override puts the far plane at x = 60, while the corners still use the camera's own 100.
    frustum.Update(camera, 50);
    EXPECT_TRUE(frustum.Contains({59, 0, 0}));
    EXPECT_FALSE(frustum.Contains({61, 0, 0}));
    Vector3 corners[8];
    frustum.GetCorners(corners);
    EXPECT_NEAR(glm::distance(corners[1], Vector3(110, 100, 100)), 0, 0.01);  // far, top left
    EXPECT_THROW(frustum.GetCorners(std::span(corners).first(7)), std::logic_error);

    camera.isOrthographic = true;
    frustum.Update(camera);
    // An orthographic view reaches 5 to each side at any depth. In perspective, this point at
    // depth 2 would be outside and the next, at depth 80, inside.
    EXPECT_TRUE(frustum.Contains({12, 4.9f, -4.9f}));
    EXPECT_FALSE(frustum.Contains({90, 5.1f, 0}));
}

}  // namespace
