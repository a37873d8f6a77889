// What has taken a touch for itself: a scrolling pane, a dragged object, the grip of a slider. No click follows then.
#pragma once

#include "engine/ui/event_context.h"

namespace ui {

class TouchOwner : public Tracked {
public:
    virtual void OnTouchMoved(EventContext& context) = 0;
    virtual void OnTouchReleased(EventContext& context) = 0;  // context.cancelled: it was taken away

protected:
    ~TouchOwner() = default;
};

}  // namespace ui
