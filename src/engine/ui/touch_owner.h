// Takes a touch exclusively, as a scrolling pane or a slider's grip does. No click follows.
#pragma once

#include "engine/ui/event_context.h"

namespace ui {

class TouchOwner : public Tracked {
public:
    virtual void OnTouchMoved(EventContext& context) = 0;
    virtual void OnTouchReleased(EventContext& context) = 0;  // also called for cancelled touches

protected:
    ~TouchOwner() = default;
};

}  // namespace ui
