/*
 * Recomputes the window margins when the safe area or the screen size changes, then tells
 * listeners. The margins are stored first because handlers may read them.
 */
#include "framework/device/notch_screen_ui_adaptor.h"

#include "engine/screen.h"
#include "engine/ui/stage.h"

void NotchScreenUIAdaptor::Update() {
    const Screen& screen = Screen::Instance();
    const Vector2 size(screen.width, screen.height);
    // Without a reported safe area the whole screen counts as safe, so all four offsets become
    // zero.
    const Rect safeArea = screen.safeArea.value_or(Rect{0, 0, size.x, size.y});
    if (safeArea == mSafeArea && size == mScreenSize) return;
    mSafeArea = safeArea;
    mScreenSize = size;
    const float scale = 1 / ui::Stage::Instance().ContentScale();
    mUIOffsets = {safeArea.x * scale, safeArea.y * scale, (safeArea.width - size.x) * scale,
                  (safeArea.height - size.y) * scale};
    OnSafeAreaChangedListener.Raise();
}
