// The lobby's button for the bundles on sale, shown in turn.
#pragma once

#include <optional>

#include "services/activities/activity_service.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_JumpButton;
}

class UIActivityJumpButtonView : public ViewOf<lobby::UI_JumpButton> {
public:
    UIActivityJumpButtonView();

private:
    void Init() override;
    void OnShow() override;
    void Refresh();
    void ShowBundleAt(size_t index);
    void ShowNextBundle();
    void OnTimerUpdate();
    void OpenShop();

    std::vector<ActivityService::BundleConfig> mRechageBundleConfigList;
    size_t mCurrentIndex = 0;
    int64_t mEndTime = 0;  // UTC seconds when the displayed bundle ends
    std::optional<UnlockButtonController> mUnlockButtonController;
};
