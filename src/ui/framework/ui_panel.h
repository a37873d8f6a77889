// A UI component in the scene. It faces the camera, is behind all windows and ignores touches; to receive taps, add a
// collider to the object.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/late_order.h"
#include "engine/scene/scene_object.h"

namespace ui {
class Component;
}

class UIPanel : public Component {
public:
    static constexpr int kOrder = LateOrder::kCameraFollowers;

    std::string packageName, componentName;
    Vector3 offset{0};  // from the object to the centre of the panel's lower edge
    float unitSize = 0.1f;
    FIELDS(packageName, componentName, offset, unitSize)

    ui::Component* UI();  // null if the UI package is not loaded

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void LateUpdate() override;

private:
    Ref<ui::Component> mUI;
};
