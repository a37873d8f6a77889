// What a listener learns about a touch, a click, a drag or a drop, and what it can do about it.
#pragma once

#include <any>

#include "base/event.h"
#include "engine/math.h"

namespace ui {

class Object;

struct EventContext {
    Object* sender = nullptr;     // whose listener runs now
    Object* initiator = nullptr;  // where it began; the listeners of its parents hear it too, the stage comes last
    std::any data;                // of a drop: what was dragged; of an item click: the item, an Object*
    Vector2 position{0, 0};       // on the stage
    Vector2 start{0, 0};          // where the touch began
    int touchId = 0;
    bool cancelled = false;  // of a touch end: the touch was taken away, no finger was lifted

    void StopPropagation() { propagates = false; }
    void PreventDefault() { defaultPrevented = true; }  // what the toolkit would do next, such as a drag
    void CaptureTouch() { captured = true; }  // in a touch begin: the sender hears its moves and end wherever it goes

    bool propagates = true;
    bool defaultPrevented = false;
    bool captured = false;
};

using TouchEvent = Event<EventContext&>;

}  // namespace ui
