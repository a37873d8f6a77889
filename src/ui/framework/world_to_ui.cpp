/*
 * Converts world points to a UI object's coordinates and measures how far a label must move to
 * clear another rectangle.
 */
#include "ui/framework/world_to_ui.h"

#include "engine/render/camera.h"
#include "engine/screen.h"
#include "engine/ui/stage.h"

namespace {

// Scales a push by the horizontal overlap, so a label slides instead of jumping: 15 units of
// overlap give 0.5, 30 or more give 1, none gives 0.
float MeetingSideways(const Rect& a, const Rect& b) {
    constexpr float kSlide = 30;
    return std::clamp((std::min(a.Right(), b.Right()) - std::max(a.x, b.x)) / kSlide, 0.0f, 1.0f);
}

}  // namespace

Utils::UIPosition Utils::WorldToUIPosition(const ui::Object& object, const Vector3& worldPosition,
                                           const Camera* camera) {
    const Vector3 point = Need(camera ? camera : Camera::Main(), "main camera").WorldToScreen(worldPosition);
    const auto width = static_cast<float>(Screen::Instance().width),
               height = static_cast<float>(Screen::Instance().height);
    // The y axis is flipped here: on a screen 1080 high, y 1000 becomes 80.
    const Vector2 onStage = ui::Stage::Instance().FromPixels({point.x, height - point.y});
    return {object.StageToLocal(onStage), point.z <= 0 || !Rect{0, 0, width, height}.Contains({point.x, point.y})};
}

float Utils::WayBelow(const Rect& other, const Rect& label) {
    return std::max(0.0f, other.Bottom() - label.y) * MeetingSideways(other, label);
}

float Utils::WayAbove(const Rect& other, const Rect& label) {
    return std::max(0.0f, label.Bottom() - other.y) * MeetingSideways(other, label);
}
