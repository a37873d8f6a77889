// Describes a touch, click, drag or drop to a listener.
#pragma once

#include <any>

#include "base/event.h"
#include "engine/math.h"

namespace ui {

class Object;

struct EventContext {
    Object* sender = nullptr;     // object whose listener is running
    Object* initiator = nullptr;  // object where the event began, before it bubbled up to the sender
    std::any data;                // depends on the event, such as the dragged data for onDrop
    Vector2 position{0, 0};       // of the finger, in stage units
    Vector2 start{0, 0};
    int touchId = 0;
    bool cancelled = false;  // true if the touch ended without lifting the finger, as after Touches::Reset

    void StopPropagation() { propagates = false; }
    void PreventDefault() { defaultPrevented = true; }  // prevents the UI's own reaction, such as a drag
    // For onTouchBegin: the sender then gets all moves and the end of this touch.
    void CaptureTouch() { captured = true; }

    bool propagates = true;
    bool defaultPrevented = false;
    bool captured = false;
};

using TouchEvent = Event<EventContext&>;

}  // namespace ui
