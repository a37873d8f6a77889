// Shows a ring of light where a finger touches the screen.
#pragma once

#include "base/singleton.h"
#include "base/tracked.h"
#include "engine/ui/object_pool.h"

namespace ui {
struct EventContext;
}

class UITopFingerClickEffect : public Singleton<UITopFingerClickEffect>, public Tracked {
public:
    void Initialize();  // call once, after the package Common is loaded

private:
    void OnTouchBegin(ui::EventContext& context);

    ui::ObjectPool mEffectPool;
};
