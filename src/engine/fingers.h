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

    // How several fingers have moved since the last frame.
    static Vector2 Center(const std::vector<Finger>& fingers);
    static Vector2 LastCenter(const std::vector<Finger>& fingers);
    static float PinchRatio(const std::vector<Finger>& fingers);    // 1 below two fingers
    static float TwistDegrees(const std::vector<Finger>& fingers);  // counted like a rotation about the world's up

private:
    void EndFrame();

    std::vector<Finger> mFingers;
    bool mEnabled = true;
};
