// Tells that the servers will soon close for maintenance, and counts down to it.
#pragma once

#include "ui/framework/ui_window.h"

class UIServerMaintenanceNtfWindow : public UIWindow {
public:
    using UIWindow::UIWindow;

    void SetData(std::any data) override;  // the player's protocol::MaintenanceInfo*, which is marked as told

private:
    void Init() override;
    void OnHide() override;
    void ShowCountdown(int64_t startTime);

    int mTimer = 0;
};
