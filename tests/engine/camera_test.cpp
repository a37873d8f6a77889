/*
 * Checks the conversions between world points, pixels and rays, the choice of the main camera, and
 * a projection with a tilted near plane. Expected values follow from simple angles and distances.
 * Each test makes its own camera in the shared scene and clears that scene at the end, so that no
 * camera is left for the next test to find.
 */
#include "engine/render/camera.h"

#include <gtest/gtest.h>

#include "engine/screen.h"

namespace {

void ExpectNear(const Vector3& a, const Vector3& b) {
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(a[i], b[i], 0.01f) << i;
}

TEST(Camera, ConvertsBetweenTheWorldAndTheScreen) {
    Screen::Instance().width = 800;
    Screen::Instance().height = 400;
    SceneObject& object = SceneObject::Create("Camera");
    object.SetPosition({10, 5, 0});
    object.SetEulerAngles({0, 90, 0});  // looks along x; its right is -z
    Camera& camera = object.AddComponent<Camera>();
    camera.fieldOfView = 90;

    // At a distance of 10 and an angle of 90 degrees, half the height of 200 pixels covers 10
    // units, so one unit is 20 pixels. The third number is the depth in world units, which
    // ScreenToWorld needs to find the point again.
    ExpectNear(camera.WorldToScreen({20, 5, 0}), {400, 200, 10});
    ExpectNear(camera.WorldToScreen({20, 10, -5}), {500, 300, 10});  // from the bottom left
    ExpectNear(camera.ScreenToWorld({500, 300, 10}), {20, 10, -5});
    const Ray ray = camera.ScreenToRay({400, 0});
    ExpectNear(ray.direction, Normalized({1, -1, 0}));

    camera.viewport = {0.5f, 0, 0.5f, 1};
    // The viewport is the right half, from 400 to 800, so its middle is at 600.
    ExpectNear(camera.WorldToScreen({20, 5, 0}), {600, 200, 10});
    ExpectNear(camera.ScreenToWorld({600, 200, 10}), {20, 5, 0});
    camera.isOrthographic = true;
    ExpectNear(camera.ScreenToWorld(camera.WorldToScreen({30, 7, 2})), {30, 7, 2});

    // A camera counts as the main one only while its object has the tag and is active.
    EXPECT_EQ(Camera::Main(), nullptr);
    object.tag = "MainCamera";
    EXPECT_EQ(Camera::Main(), &camera);
    object.SetActive(false);
    EXPECT_EQ(Camera::Main(), nullptr);
    DestroySingletons();
}

TEST(Camera, AnObliqueNearPlaneCutsTheViewWithoutMovingIt) {
    const Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    const Matrix oblique = camera.ObliqueProjection({0, 1, 0, -2});  // keeps what is higher than 2
    const auto onScreen = [](const Matrix& projection, const Vector3& point) {
        const Vector4 clip = projection * Vector4(point, 1);
        return Vector3(clip) / clip.w;
    };
    // Points on the given plane land on the near limit of -1, and lower ones fall below it and are
    // cut.
    EXPECT_NEAR(onScreen(oblique, {1, 2, 10}).z, -1, 1e-4);
    EXPECT_LT(onScreen(oblique, {1, 1.9f, 10}).z, -1);
    EXPECT_LT(std::abs(onScreen(oblique, {1, 50, 1000}).z), 1);
    // Only the depth differs between the two projections, so x and y must match exactly.
    EXPECT_EQ(Vector2(onScreen(oblique, {1, 3, 10})), Vector2(onScreen(camera.ProjectionMatrix(), {1, 3, 10})));

    const Vector3 topLeft = camera.ViewCornersAt(10)[1];  // 60 degrees, 16 to 9
    // The height is 10 * tan(30 degrees) = 5.7735, and the width is that times 16 / 9.
    EXPECT_NEAR(glm::distance(topLeft, Vector3(-10.264f, 5.7735f, 10)), 0, 0.02);
    DestroySingletons();
}

}  // namespace
