// Takes a touch exclusively: a scrolling pane, a dragged object, the grip of a slider. No click follows.
#pragma once

#include "engine/ui/event_context.h"

namespace ui {

class TouchOwner : public Tracked {
public:
    virtual void OnTouchMoved(EventContext& context) = 0;
    virtual void OnTouchReleased(EventContext& context) = 0;  // context.cancelled: the touch was taken away

protected:
    ~TouchOwner() = default;
};

}  // namespace ui
