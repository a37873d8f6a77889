// Margins of the windows for a notch and rounded corners, in UI units.
#pragma once

#include "base/event.h"
#include "engine/rect.h"
#include "framework/manager_base.h"

class NotchScreenUIAdaptor : public ManagerBase<NotchScreenUIAdaptor> {
public:
    Event<> OnSafeAreaChangedListener;  // also raised once at the start

    // The offsets are added to a window's size, so they are zero or negative.
    int UISafeAreaWidthOffset() const { return static_cast<int>(mUIOffsets.width); }
    int UISafeAreaHeightOffset() const { return static_cast<int>(mUIOffsets.height); }
    int UISafeAreaLeftOffset() const { return static_cast<int>(mUIOffsets.x); }
    int UISafeAreaBottomOffset() const { return static_cast<int>(mUIOffsets.y); }

    void Update() override;

private:
    Rect mSafeArea;
    Vector2 mScreenSize{0};
    Rect mUIOffsets;
};
