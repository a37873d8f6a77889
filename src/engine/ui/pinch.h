#pragma once

#include <vector>

#include "engine/ui/object.h"

namespace ui {

class Pinch : public Tracked {
public:
    explicit Pinch(Object& host);

    float Scale() const { return mScale; }  // current distance of the fingers / initial distance
    float delta = 0;                        // change of Scale() since the last event
    Event<> onBegin, onMove, onEnd;

private:
    struct Finger {
        int touchId;
        Vector2 position;
    };

    void OnTouchBegin(EventContext& context);
    void OnTouchMove(const EventContext& context);
    void OnTouchEnd(const EventContext& context);
    float Distance() const { return glm::distance(mFingers[0].position, mFingers[1].position); }

    std::vector<Finger> mFingers;
    float mFirstDistance = 1, mScale = 1;
};

}  // namespace ui
