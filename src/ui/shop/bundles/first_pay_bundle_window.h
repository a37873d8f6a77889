// A special offer with its own button in the lobby.
#pragma once

#include "base/task.h"
#include "services/activities/activity_service.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_FirstPayBundle_Main;
}

namespace protocol {
class RechargeSuccessNtfMsg;
}

class UIFirstPayBundleWindow : public WindowOf<lobby::UI_FirstPayBundle_Main> {
public:
    // The type must match exactly, otherwise std::any_cast throws.
    void SetData(std::any data) override;  // an ActivityService::BundleConfig

private:
    void Init() override;
    void OnShow() override;
    Task<> Buy();
    void OnTimerUpdate();
    void OnRechargeSuccess(const protocol::RechargeSuccessNtfMsg& notice);

    // Empty until SetData runs.
    ActivityService::BundleConfig mActivityConfig;
    // Found in SetData by the config's activity id. While it is null, the timer neither updates
    // the countdown nor closes the window.
    Ref<ActivityInfo> mActivityInfo;
};
