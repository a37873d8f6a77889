// Shows what a bundle gives each day.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_DailyProgression_Main;
}
namespace protocol {
class RechargeBundleShopActivityConfig;
}

class UIDailyProgressionBundlePanelWindow : public WindowOf<lobby::UI_DailyProgression_Main> {
public:
    using UIWindow::SetData;
    // Takes a typed bundle. Without the using line above, this overload would hide the SetData
    // that the base class offers.
    void SetData(const protocol::RechargeBundleShopActivityConfig& bundle);

private:
    void Init() override;
};
