#include "client/script/hands.h"

#include <cstdio>

#include "client/script/things.h"
#include "client/script/waiting.h"
#include "engine/fingers.h"
#include "engine/render/camera.h"
#include "engine/scene/scene_object.h"
#include "engine/screen.h"
#include "engine/ui/stage.h"
#include "engine/ui/tap_rest.h"

namespace {

constexpr int kFramesOfAMove = 20;

Vector2 PointInScene(const std::string& name) {
    WaitUntil([&] { return SceneObject::Find(name) && Camera::Main(); }, name + " is not in the scene");
    const Vector3 pixels = Camera::Main()->WorldToScreen(SceneObject::Find(name)->Position());
    ui::Stage& stage = ui::Stage::Instance();
    const Vector2 point = stage.FromPixels({pixels.x, static_cast<float>(Screen::Instance().height) - pixels.y});
    if (pixels.z <= 0 || !stage.Root().Contains(point)) throw std::runtime_error(name + " is off the screen");
    return point;
}

}  // namespace

Vector2 PointOf(const std::string& place) {
    if (place.starts_with('@')) return PointInScene(place.substr(1));
    Vector2 point;
    if (std::sscanf(place.c_str(), "%f,%f", &point.x, &point.y) == 2)
        return point + (ui::Stage::Instance().Root().Size() - ui::Stage::kDesignSize) * 0.5f;
    return TouchPoint(Thing(place).WaitUntilTouchable()).value();
}

Vector2 ToPixels(const Vector2& point) {
    const Vector2 pixels = point * ui::Stage::Instance().ContentScale();
    return {pixels.x, static_cast<float>(Screen::Instance().height) - pixels.y};
}

void TapAt(const Vector2& point) {
    while (!ui::TapRest::Instance().HasRested(point)) StepFrames(0.05);
    TapOnceMoreAt(point);
}

void TapOnceMoreAt(const Vector2& point) { HoldAt(point, 0.03); }

void HoldAt(const Vector2& point, double seconds) {
    Fingers::Instance().Down(0, ToPixels(point));
    StepFrames(seconds);
    Fingers::Instance().Up(0, ToPixels(point));
    StepFrames(0.03);
}

void DragBetween(const Vector2& from, const Vector2& to, double secondsHeldFirst) {
    Fingers& fingers = Fingers::Instance();
    fingers.Down(0, ToPixels(from));
    StepFrames(secondsHeldFirst);
    for (int frame = 1; frame <= kFramesOfAMove; ++frame) {
        StepFrames(0.01);
        fingers.Move(0, ToPixels(glm::mix(from, to, static_cast<float>(frame) / kFramesOfAMove)));
    }
    StepFrames(0.2);
    fingers.Up(0, ToPixels(to));
    StepFrames(0.3);
}

void PinchAt(const Vector2& center, float factor) {
    // Initial distance of each finger from the centre. The largest distance is 100.
    const float first = factor > 1 ? 100 / factor : 100;
    const auto both = [&](void (Fingers::*act)(int, const Vector2&), float share) {
        const Vector2 reach(glm::mix(first, first * factor, share), 0);
        (Fingers::Instance().*act)(0, ToPixels(center - reach));
        (Fingers::Instance().*act)(1, ToPixels(center + reach));
        StepFrames(0.01);
    };
    both(&Fingers::Down, 0);
    for (int frame = 1; frame <= kFramesOfAMove; ++frame)
        both(&Fingers::Move, static_cast<float>(frame) / kFramesOfAMove);
    both(&Fingers::Up, 1);
}
