// Something carried by a finger from one object to another. Where it is let go, the nearest listener of onDrop, from
// the object under the finger upwards, hears of it, and only that one.
#pragma once

#include "base/singleton.h"
#include "engine/ui/loader.h"
#include "engine/ui/touch_owner.h"

namespace ui {

class DragDrop final : public Singleton<DragDrop>, public TouchOwner {
public:
    // The finger must be down. It carries the picture or component of that address.
    void Start(const std::string& icon, std::any data, int touchId);
    void Cancel();
    bool IsDragging() const { return mCarried != nullptr; }
    Loader* Carried() const { return mCarried; }  // to fill the component in it

    void OnTouchMoved(EventContext& context) override;
    void OnTouchReleased(EventContext& context) override;

private:
    Ref<Loader> mCarried;
    std::any mData;
};

}  // namespace ui
