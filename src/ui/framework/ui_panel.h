// A component of the UI that stands in the scene: it hangs above its object, faces the viewer and grows as he comes
// closer. It lies behind all windows and takes no touches; who wants taps gives the object a collider.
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
    Vector3 offset{0};      // from its object to the middle of its lower edge
    float unitSize = 0.1f;  // of a UI unit, in the scene
    FIELDS(packageName, componentName, offset, unitSize)

    ui::Component* UI();  // null when its package is not loaded

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void LateUpdate() override;

private:
    Ref<ui::Component> mUI;
};
