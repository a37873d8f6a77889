// What fingers do, frame by frame and by the road that real ones take. Points are on the stage.
#pragma once

#include <string>

#include "engine/math.h"

// The point that a script means, once there is one: a thing that a finger reaches; "@Lighthouse", an object of the
// scene; or "960,540", which is counted from the middle on screens of other shapes than 1920 x 1080.
Vector2 PointOf(const std::string& place);

Vector2 ToPixels(const Vector2& point);  // as Fingers counts them

void TapAt(const Vector2& point);          // once his finger has rested, where that is needed
void TapOnceMoreAt(const Vector2& point);  // of impatient hands: at once
void HoldAt(const Vector2& point, double seconds);
void DragBetween(const Vector2& from, const Vector2& to, double secondsHeldFirst = 0);  // it rests before it lifts
void PinchAt(const Vector2& center, float factor);                                      // above 1 the fingers spread
