/*
 * Fills the controls from the stored settings and passes each change on at once, so the player
 * notices it while the page is open. Saving is put off: a change only sets mIsSystemConfigDirty,
 * and OnHide saves once for all of them.
 */
#include "ui/settings/user_setting_view.h"

#include "services/audio/audio_manager.h"
#include "services/settings/quality_setting_manager.h"
#include "services/settings/system_config_manager.h"
#include "ui/lobby/UI_Setting_Main.h"

void UIUserSettingView::Init() {
    BindVolume(*mMain->m_MusicVolume, &AudioManager::ChangeMusicVolume);
    BindVolume(*mMain->m_SfxVolume, &AudioManager::ChangeSfxVolume);
    mMain->m_list->onItemClick.Add(this, &UIUserSettingView::OnFrameClick);
    mMain->m_quality->onItemClick.Add(this, &UIUserSettingView::OnQualityClick);
}

void UIUserSettingView::OnShow() {
    SystemConfigManager& settings = SystemConfigManager::Instance();
    // Volumes are stored from 0 to 1 and shown from 0 to 100, so 0.5 puts the slider at 50.
    mMain->m_MusicVolume->m_Slider->SetValue(settings.AudioSetting()->MusicVolume * 100);
    mMain->m_SfxVolume->m_Slider->SetValue(settings.AudioSetting()->SfxVolume * 100);
    mMain->m_list->SetSelectedIndex(static_cast<int>(settings.FrameSetting().FrameType));
    if (const CustomQualitySaveData* quality = settings.QualitySetting())
        mMain->m_quality->SetSelectedIndex(static_cast<int>(quality->QualityType));
    // Cleared after the controls are filled, so that an event raised by filling them doesn't count
    // as a change.
    mIsSystemConfigDirty = false;
}

void UIUserSettingView::OnHide() {
    // Reading the flag also clears it, so hiding again without a new change saves nothing.
    if (std::exchange(mIsSystemConfigDirty, false)) SystemConfigManager::Instance().SaveSystemConfigToSaveData();
}

// The handlers keep a reference to the item, so it must live as long as they can be called.
void UIUserSettingView::BindVolume(lobby::UI_VolumeItem& item, void (AudioManager::*change)(float)) {
    const auto setTo = [this, &item, change](float value) {
        // Moves the slider when the minimum or maximum button is used; for the slider's own event
        // the value is already there.
        item.m_Slider->SetValue(value);
        (AudioManager::Instance().*change)(value * 0.01f);
        mIsSystemConfigDirty = true;
    };
    item.m_Slider->onChanged.Add(this, [setTo, &item] { setTo(item.m_Slider->Value()); });
    item.m_Button_Min->onClick.Add(this, [setTo] { setTo(0); });
    item.m_Button_Max->onClick.Add(this, [setTo] { setTo(100); });
}

void UIUserSettingView::OnFrameClick() {
    SystemConfigManager::Instance().ChangeFrame(static_cast<FrameTypeEnum>(mMain->m_list->SelectedIndex()));
    mIsSystemConfigDirty = true;
}

void UIUserSettingView::OnQualityClick() {
    const auto tier = static_cast<QualityTypeEnum>(mMain->m_quality->SelectedIndex());
    QualitySettingManager::Instance().ChangeQualitySetting(tier, false);
    mIsSystemConfigDirty = true;
}
