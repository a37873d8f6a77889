// Plays the guide to a task. Closes after the last step, or when the player taps outside the highlighted element.
#pragma once

#include "framework/assets/asset_load_kit.h"
#include "ui/framework/ui_window.h"
#include "ui/tasks/window_guide_op.h"

namespace common {
class UI_Task_Target_Guide_Main;
}

class UITaskTargetGuideWindow : public WindowOf<common::UI_Task_Target_Guide_Main> {
public:
    void StartGuide(const std::string& guidePath, Callback<void(TaskTargetGuideConfigData*)> onLoaded,
                    Callback<void()> onGuideCompleted);
    void Hide() override;
    void OnClickDeviceBackButton() override;

private:
    void OnShow() override;
    void PlayNextStep();
    void OnStepCompleted();
    void OnTargetClick();
    void ForgetTarget();
    void UpdateFingerPos();
    static bool IsCovered(const ui::Object& target);
    void OnTouchScreen(ui::EventContext& context);

    AssetLoadKit mAssetLoadKit;
    Callback<void()> mOnGuideCompleted;
    TaskTargetGuideConfigData* mTaskTargetGuideConfigData = nullptr;  // owned by mAssetLoadKit
    size_t mStepIndex = 0;
    WindowGuideOp mWindowGuide;
    Ref<ui::Object> mCurrentGo;  // the element that the finger points at
};
