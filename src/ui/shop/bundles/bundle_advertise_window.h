// The pop-up that advertises a bundle, with the bundle's own view in it; and when the lobby opens it by itself.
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

// Opens the window in which an offer stands alone: one with a button of its own on the lobby has a smaller one, unless
// it is a chain.
void ShowBundleWindow(const ActivityService::BundleConfig& config);

// Into the queue of pop-ups. A sold-out one never comes.
void AddByRechargeBundle(NotiPopWindowTriggerType trigger, const ActivityService::BundleConfig& config);

class UIBundleAdvertiseMainWindow : public WindowOf<lobby::UI_BundleAdvertise_Main> {
public:
    UIBundleAdvertiseMainWindow();
    void SetData(std::any data) override;           // an ActivityService::BundleConfig
    void RechargeBundleShopSubViewGoButtonClick();  // he goes on to the shop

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
