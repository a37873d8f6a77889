// Draws the scene to the screen or into an image.
#pragma once

#include <array>
#include <optional>

#include "base/event.h"
#include "base/names.h"
#include "base/singleton.h"
#include "engine/draw/image.h"
#include "engine/rect.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

ENUM(CameraClear, Sky, SolidColor, DepthOnly, Nothing)

class Camera;
class SceneRenderer;

// Raised before a camera draws. Listeners may change the camera or draw with another one.
struct CameraEvents : Singleton<CameraEvents> {
    Event<Camera&, SceneRenderer&> OnBeginDraw;
};

struct Ray {
    Vector3 origin, direction;
};

class Camera : public Component {
public:
    float fieldOfView = 60;  // vertical, in degrees
    // Width divided by height of the screen for which the view was designed. Narrower screens show the same width, and
    // more above and below. 0: all screens use `fieldOfView`.
    float composedAspect = 0;
    float nearPlane = 0.3f, farPlane = 5000;
    bool isOrthographic = false;
    float orthographicSize = 5;  // half of the visible height, in world units
    CameraClear clear = CameraClear::Sky;
    Color background{0, 0, 0, 1};
    uint32_t layerMask = 0xFFFFFFFF;  // bit n: draws layer n
    int depth = 0;                    // lower ones draw first
    bool rendersShadows = true;
    bool postProcessing = false;   // applies the active EffectVolume
    Vector4 viewport{0, 0, 1, 1};  // share of the target: left, bottom, width, height
    FIELDS(fieldOfView, composedAspect, nearPlane, farPlane, isOrthographic, orthographicSize, clear, background,
           layerMask, depth, rendersShadows, postProcessing, viewport)

    std::shared_ptr<Image> target;  // an Image::RenderTarget; null: the screen
    bool invertsCulling = false;    // for mirrored views, which reverse the winding order of triangles
    bool drawsDepthOnly = false;    // draws the depth of opaque objects into the target's red channel: 0 near, 1 far

    // The active camera tagged "MainCamera", or null.
    static Camera* Main();
    static const std::vector<Camera*>& All();  // all active and enabled cameras

    Vector2 TargetSize() const;  // in pixels
    float Aspect() const;
    float FieldOfViewOnScreen() const;  // larger than `fieldOfView` if the screen is too narrow
    Matrix ViewMatrix() const;
    Matrix ProjectionMatrix() const;
    // Override the matrices calculated from the object's place and the camera's settings.
    void SetViewMatrix(const Matrix& matrix) { mView = matrix; }
    void SetProjectionMatrix(const Matrix& matrix) { mProjection = matrix; }
    // Returns the projection with another near plane. `plane` is its normal and distance in view space.
    Matrix ObliqueProjection(const Vector4& plane) const;
    void CopyFrom(const Camera& other);

    // Screen points are in pixels from the bottom left; z is the distance in front of the camera.
    Vector3 WorldToScreen(const Vector3& point) const;
    Vector3 ScreenToWorld(const Vector3& point) const;
    Ray ScreenToRay(const Vector2& point) const;
    // World-space corners at this distance: bottom left, top left, top right, bottom right.
    std::array<Vector3, 4> ViewCornersAt(float distance) const;

    void OnEnable() override;
    void OnDisable() override;

private:
    std::optional<Matrix> mView, mProjection;
};
