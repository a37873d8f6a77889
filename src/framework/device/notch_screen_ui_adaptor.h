// How much room windows leave for a notch and round corners, in units of the UI.
#pragma once

#include "base/event.h"
#include "engine/rect.h"
#include "framework/manager_base.h"

class NotchScreenUIAdaptor : public ManagerBase<NotchScreenUIAdaptor> {
public:
    Event<> OnSafeAreaChangedListener;  // the values below are new; comes once at the start

    // What is to be added to the size of a window, so zero or less.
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
