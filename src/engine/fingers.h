// The fingers on the screen, and what they do together: move, pinch, twist. Whoever reads the device or plays a script
// reports them here; the UI's stage hears of each first. Positions are pixels from the bottom left.
#pragma once

#include <vector>

#include "base/event.h"
#include "base/singleton.h"
#include "engine/math.h"

struct Finger {
    int id;
    Vector2 position, lastPosition;  // now and in the frame before
    bool isDown = true;              // a finger that was lifted stays for the rest of the frame
    Vector2 startPosition{0};
    float age = 0;               // real seconds since it went down
    bool startedOverUi = false;  // and is the UI's; a drag or a pinch may still become the scene's
    bool mayBeForScene = false;  // it began on what takes only taps, with the scene below
    bool IsOverUi() const;       // now
    int64_t number = 0;          // counts all that ever went down
};

class Fingers : public Singleton<Fingers> {
public:
    Fingers();

    void Down(int id, const Vector2& position);
    void Move(int id, const Vector2& position);
    void Up(int id, const Vector2& position);

    const std::vector<Finger>& All() const { return mFingers; }
    void SetEnabled(bool enabled);  // off: there are none for anybody but the UI

    Event<const Finger&> OnFingerDown, OnFingerUp;
    Event<const Finger&> OnFingerMove;                // once a frame for each that is down, also while it rests
    Event<const Finger&> OnFingerTap, OnFingerSwipe;  // after OnFingerUp of a short touch that stayed, or went far

    // How several fingers have moved since the last frame.
    static Vector2 Center(const std::vector<Finger>& fingers);
    static Vector2 LastCenter(const std::vector<Finger>& fingers);
    static Vector2 ScaledDelta(const std::vector<Finger>& fingers);  // on any screen 1080 units from bottom to top
    static float PinchRatio(const std::vector<Finger>& fingers);  // the spread before by that now; 1 below two fingers
    static float TwistDegrees(const std::vector<Finger>& fingers);  // counted like a rotation about the world's up

private:
    void BeginFrame();
    void EndFrame();
    void GiveDragsToScene();

    std::vector<Finger> mFingers;
    int64_t mLastNumber = 0;
    bool mEnabled = true;
};

// The fingers that are meant for the scene: those that did not begin on the UI.
class FingerFilter {
public:
    const std::vector<Finger>& Passed();  // holds until the next call
    void DropAll();                       // those that are down now pass no more

private:
    std::vector<Finger> mPassed;
    int64_t mLastDropped = 0;
};
