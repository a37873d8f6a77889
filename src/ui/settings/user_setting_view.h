// The profile's page for the device's settings, which are saved when the page closes.
#pragma once

#include "ui/framework/ui_view.h"

class AudioManager;

namespace lobby {
class UI_Setting_Main;
class UI_VolumeItem;
}  // namespace lobby

class UIUserSettingView : public ViewOf<lobby::UI_Setting_Main> {
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void BindVolume(lobby::UI_VolumeItem& item, void (AudioManager::*change)(float));
    void OnFrameClick();
    void OnQualityClick();

    bool mIsSystemConfigDirty = false;
};
