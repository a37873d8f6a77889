// Looks at the scene and draws it to the screen or into a picture.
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

// Raised before a camera draws. A listener may change it, or have another camera draw a picture first.
struct CameraEvents : Singleton<CameraEvents> {
    Event<Camera&, SceneRenderer&> OnBeginDraw;
};

struct Ray {
    Vector3 origin, direction;
};

class Camera : public Component {
public:
    float fieldOfView = 60;    // from top to bottom, in degrees
    float composedAspect = 0;  // a narrower screen sees as much from side to side, and more above and below
    float nearPlane = 0.3f, farPlane = 5000;
    bool isOrthographic = false;
    float orthographicSize = 5;  // half of the height it sees
    CameraClear clear = CameraClear::Sky;
    Color background{0, 0, 0, 1};
    uint32_t layerMask = 0xFFFFFFFF;  // bit n: layer n
    int depth = 0;                    // cameras draw in this order
    bool rendersShadows = true;
    bool postProcessing = false;   // takes the effects of the volume in force
    Vector4 viewport{0, 0, 1, 1};  // share of the target: left, bottom, width, height
    FIELDS(fieldOfView, composedAspect, nearPlane, farPlane, isOrthographic, orthographicSize, clear, background,
           layerMask, depth, rendersShadows, postProcessing, viewport)

    std::shared_ptr<Image> target;  // an Image::RenderTarget; none: the screen
    bool invertsCulling = false;    // for mirrored views
    bool drawsDepthOnly = false;    // of solid things; materials find it in the target's red, 0 near and 1 far

    // The active one that is tagged "MainCamera", or null.
    static Camera* Main();
    static const std::vector<Camera*>& All();  // active and switched on

    Vector2 TargetSize() const;  // in pixels
    float Aspect() const;
    float FieldOfViewOnScreen() const;  // more than `fieldOfView` where the screen is too narrow
    Matrix ViewMatrix() const;
    Matrix ProjectionMatrix() const;
    // Put in place of those that follow from the object's place and the fields above.
    void SetViewMatrix(const Matrix& matrix) { mView = matrix; }
    void SetProjectionMatrix(const Matrix& matrix) { mProjection = matrix; }
    // Its projection with another near plane, given as the camera sees it: normal and distance. It cuts off what lies
    // behind a mirror.
    Matrix ObliqueProjection(const Vector4& plane) const;
    void CopyFrom(const Camera& other);  // all settings and the place

    // Screen points are pixels from the bottom left, with the distance in front of the camera as z.
    Vector3 WorldToScreen(const Vector3& point) const;
    Vector3 ScreenToWorld(const Vector3& point) const;
    Ray ScreenToRay(const Vector2& point) const;
    // In the world: bottom left, top left, top right, bottom right.
    std::array<Vector3, 4> ViewCornersAt(float distance) const;

    void OnEnable() override;
    void OnDisable() override;

private:
    std::optional<Matrix> mView, mProjection;
};
