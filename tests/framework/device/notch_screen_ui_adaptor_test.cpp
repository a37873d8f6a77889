/*
 * Checks that the adaptor turns the screen's safe area into offsets in UI units and reports it
 * once per change.
 */
#include "framework/device/notch_screen_ui_adaptor.h"

#include <gtest/gtest.h>

#include "engine/screen.h"
#include "engine/ui/stage.h"

TEST(NotchScreenUIAdaptor, ReportsChangesOfTheSafeArea) {
    Screen& screen = Screen::Instance();
    NotchScreenUIAdaptor& adaptor = NotchScreenUIAdaptor::Instance();
    Tracked listener;
    int changes = 0;
    adaptor.OnSafeAreaChangedListener.Add(&listener, [&] { ++changes; });
    const auto setScreen = [&](int width, int height) {
        screen.width = width;
        screen.height = height;
        ui::Stage::Instance().SetScreenSize(width, height);
        adaptor.Update();
        // The second update sees the same screen and must not report again.
        adaptor.Update();
    };

    setScreen(1920, 1080);
    // The first update reports even though the offsets are zero.
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(adaptor.UISafeAreaWidthOffset(), 0);

    screen.safeArea = {88, 0, 4000, 2160};
    setScreen(4176, 2160);  // two pixels per UI unit
    EXPECT_EQ(changes, 2);
    // The area is 4176 - 4000 = 176 pixels narrower than the screen, which is 88 units; the 88
    // pixels on the left are 44 units.
    EXPECT_EQ(adaptor.UISafeAreaWidthOffset(), -88);
    EXPECT_EQ(adaptor.UISafeAreaLeftOffset(), 44);
    EXPECT_EQ(adaptor.UISafeAreaHeightOffset(), 0);
    EXPECT_EQ(adaptor.UISafeAreaBottomOffset(), 0);
    DestroySingletons();
}
