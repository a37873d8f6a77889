// The fingers on the screen and their gestures. The UI handles each event first. Positions are in pixels from the
// bottom left.
#pragma once

#include <vector>

#include "base/event.h"
#include "base/singleton.h"
#include "engine/math.h"

struct Finger {
    int id;
    Vector2 position, lastPosition;  // now and in the previous frame
    bool isDown = true;              // a lifted finger stays in the list until the end of the frame
    Vector2 startPosition{0};
    float age = 0;  // real seconds since the touch began
    // True if the touch began on the UI and has not passed to the scene (see mayBeForScene).
    bool startedOverUi = false;
    bool mayBeForScene = false;  // the touch passes from the UI to the scene if it becomes a drag or pinch
    bool IsOverUi() const;       // whether it is over the UI now, wherever the touch began
    int64_t number = 0;
};

class Fingers : public Singleton<Fingers> {
public:
    Fingers();

    void Down(int id, const Vector2& position);
    void Move(int id, const Vector2& position);
    void Up(int id, const Vector2& position);

    const std::vector<Finger>& All() const { return mFingers; }
    void SetEnabled(bool enabled);  // if disabled, only the UI receives touches

    Event<const Finger&> OnFingerDown, OnFingerUp;
    Event<const Finger&> OnFingerMove;  // once per frame for each finger, even if it does not move
    // Raised after OnFingerUp for a short touch: a tap has hardly moved, a swipe has moved far.
    Event<const Finger&> OnFingerTap, OnFingerSwipe;

    static Vector2 Center(const std::vector<Finger>& fingers);
    static Vector2 LastCenter(const std::vector<Finger>& fingers);
    static Vector2 ScaledDelta(const std::vector<Finger>& fingers);  // in units of 1/1080 of the screen height
    // The previous distance between the fingers divided by the current one; 1 for a single finger.
    static float PinchRatio(const std::vector<Finger>& fingers);
    static float TwistDegrees(const std::vector<Finger>& fingers);  // positive counterclockwise

private:
    void BeginFrame();
    void EndFrame();
    void GiveDragsToScene();

    std::vector<Finger> mFingers;
    int64_t mLastNumber = 0;
    bool mEnabled = true;
};

// Selects the fingers that did not begin on the UI.
class FingerFilter {
public:
    const std::vector<Finger>& Passed();  // the reference is valid until the next call
    void DropAll();                       // ignores the current fingers until they are lifted

private:
    std::vector<Finger> mPassed;
    int64_t mLastDropped = 0;
};
