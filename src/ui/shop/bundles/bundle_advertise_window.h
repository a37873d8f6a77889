// The pop-up that advertises a bundle.
#pragma once

#include "services/activities/activity_service.h"
#include "ui/framework/ui_window.h"
#include "ui/pop_window/notification_pop_window_manager.h"

class BundleView;
struct SubViewInfo;

namespace lobby {
class UI_BundleAdvertise_Main;
}

namespace protocol {
class RechargeBundleItemInfo;
}

// Shows a bundle's pop-up. It is smaller for bundles with their own button in the lobby, except chains of bundles.
void ShowBundleWindow(const ActivityService::BundleConfig& config);

// Adds the bundle to the queue of pop-ups. Sold-out bundles are never shown.
void AddByRechargeBundle(NotiPopWindowTriggerType trigger, const ActivityService::BundleConfig& config);

class UIBundleAdvertiseMainWindow : public WindowOf<lobby::UI_BundleAdvertise_Main> {
public:
    UIBundleAdvertiseMainWindow();
    void SetData(std::any data) override;  // an ActivityService::BundleConfig
    void RechargeBundleShopSubViewGoButtonClick();

private:
    enum CloseReason { ClosedByPlayer, GoneToShop, Bought };

    void Init() override;
    void OnShow() override;
    void OnPaid(const protocol::RechargeBundleItemInfo& record);
    void TrackClose(CloseReason reason) const;
    void Close(CloseReason reason);

    ActivityService::BundleConfig mActivityConfig;
    const SubViewInfo* mViewInfo = nullptr;
    Ref<BundleView> mBundleView;
    int64_t mShowTime = 0;
};
