// Simulated touches, which are processed like real ones. Points are in units of the UI; ToPixels converts them.
#pragma once

#include <string>

#include "engine/math.h"

// Waits for a place and returns its point. A place is an object that can be touched, an object of the scene
// ("@Lighthouse"), or a point on a screen of 1920 x 1080 ("960,540"), which is converted for other shapes.
Vector2 PointOf(const std::string& place);

Vector2 ToPixels(const Vector2& point);

void TapAt(const Vector2& point);  // waits first, if the game requires a pause between taps
void TapOnceMoreAt(const Vector2& point);
void HoldAt(const Vector2& point, double seconds);
void DragBetween(const Vector2& from, const Vector2& to, double secondsHeldFirst = 0);
void PinchAt(const Vector2& center, float factor);  // above 1: spreads the fingers
