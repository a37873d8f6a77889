// Carries data with a finger from one object to another. A drop raises onDrop on the object under the finger, or on the
// nearest parent with a listener.
#pragma once

#include "base/singleton.h"
#include "engine/ui/loader.h"
#include "engine/ui/touch_owner.h"

namespace ui {

class DragDrop final : public Singleton<DragDrop>, public TouchOwner {
public:
    // `icon` is the URL of a picture or component to show under the finger, which must be down.
    void Start(const std::string& icon, std::any data, int touchId);
    void Cancel();
    bool IsDragging() const { return mCarried != nullptr; }
    // The loader that moves with the finger. The caller can change the picture or component in it.
    Loader* Carried() const { return mCarried; }

    void OnTouchMoved(EventContext& context) override;
    void OnTouchReleased(EventContext& context) override;

private:
    Ref<Loader> mCarried;
    std::any mData;
};

}  // namespace ui
