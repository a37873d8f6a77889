/*
 * Creates a component from its UI package and, in each late update, moves and scales it so that it
 * seems to stand at a place in the scene.
 */
#include "ui/framework/ui_panel.h"

#include "base/gathered.h"
#include "engine/render/camera.h"
#include "engine/scene/prefab.h"
#include "engine/ui/packages.h"
#include "engine/ui/stage.h"
#include "ui/framework/world_to_ui.h"

ui::Component* UIPanel::UI() {
    // LateUpdate asks again each frame, so a panel whose package arrives late still appears.
    if (mUI || !ui::Packages::Instance().Get(packageName)) return mUI;
    mUI = ui::CreateAs<ui::Component>(fmt::format("ui://{}/{}", packageName, componentName));
    if (!mUI) return nullptr;
    mUI->SetName(Owner().Name());
    mUI->SetTouchable(false);
    mUI->SetPivot(0.5f, 1, true);
    mUI->SetVisible(false);  // hidden until the panel has its position
    // Index 0 puts the panel behind the root's other children, the window layers included.
    ui::Stage::Instance().Root().AddChildAt(mUI, 0);
    return mUI;
}

void UIPanel::OnEnable() { UI(); }

void UIPanel::OnDisable() {
    if (mUI) mUI->SetVisible(false);
}

void UIPanel::OnDestroy() {
    if (mUI) mUI->Dispose();
}

void UIPanel::LateUpdate() {
    ui::Component* panel = UI();
    if (!panel) return;
    const Camera* camera = Camera::Main();
    const Vector3 place = Owner().Position() + offset;
    const float distance = camera ? camera->WorldToScreen(place).z : 0;
    panel->SetVisible(camera && distance > camera->nearPlane);
    if (!panel->Visible()) return;
    const auto corners = camera->ViewCornersAt(distance);
    const float heightSeen = glm::distance(corners[0], corners[1]);
    // With unitSize 0.1, a root 1000 high and 20 world units in view, the scale is 0.1 * 1000 / 20
    // = 5, and one unit of the component covers 0.1 world units.
    panel->SetScale(unitSize * ui::Stage::Instance().Root().Height() / heightSeen);
    panel->SetPosition(Utils::WorldToUIPosition(*panel->Parent(), place, camera).position);
}

GATHERED(TextTypes& types) { types.AddComponent<UIPanel>("UIPanel"); }
