#include "engine/render/camera.h"

#include <gtest/gtest.h>

#include "engine/render/frustum.h"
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

    ExpectNear(camera.WorldToScreen({20, 5, 0}), {400, 200, 10});
    ExpectNear(camera.WorldToScreen({20, 10, -5}), {500, 300, 10});  // from the bottom left
    ExpectNear(camera.ScreenToWorld({500, 300, 10}), {20, 10, -5});
    const Ray ray = camera.ScreenToRay({400, 0});
    ExpectNear(ray.direction, Normalized({1, -1, 0}));

    camera.viewport = {0.5f, 0, 0.5f, 1};
    ExpectNear(camera.WorldToScreen({20, 5, 0}), {600, 200, 10});
    ExpectNear(camera.ScreenToWorld({600, 200, 10}), {20, 5, 0});
    camera.isOrthographic = true;
    ExpectNear(camera.ScreenToWorld(camera.WorldToScreen({30, 7, 2})), {30, 7, 2});

    EXPECT_EQ(Camera::Main(), nullptr);
    object.tag = "MainCamera";
    EXPECT_EQ(Camera::Main(), &camera);
    object.SetActive(false);
    EXPECT_EQ(Camera::Main(), nullptr);
    DestroySingletons();
}

TEST(Frustum, SeesWhatIsInFrontOfTheCamera) {
    Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    const Frustum frustum(camera.ProjectionMatrix() * camera.ViewMatrix());
    const auto sees = [&](const Vector3& center) { return frustum.Sees({center - 1.0f, center + 1.0f}); };
    EXPECT_TRUE(sees({0, 0, 10}));
    EXPECT_FALSE(sees({0, 0, -10}));
    EXPECT_FALSE(sees({0, 0, 6000}));
    EXPECT_FALSE(sees({30, 0, 10}));
    EXPECT_TRUE(frustum.Sees({Vector3(-100), Vector3(100)}));
    DestroySingletons();
}

}  // namespace
