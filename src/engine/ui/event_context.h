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
    std::any data;                // drop: the dragged data; item click: the item, an Object*
    Vector2 position{0, 0};       // of the finger, in stage units
    Vector2 start{0, 0};
    int touchId = 0;
    bool cancelled = false;  // in a touch end: the touch was taken away, no finger was lifted

    void StopPropagation() { propagates = false; }
    void PreventDefault() { defaultPrevented = true; }  // prevents the toolkit's next step, such as a drag
    void CaptureTouch() { captured = true; }  // in a touch begin: the sender gets all moves and the end of this touch

    bool propagates = true;
    bool defaultPrevented = false;
    bool captured = false;
};

using TouchEvent = Event<EventContext&>;

}  // namespace ui
