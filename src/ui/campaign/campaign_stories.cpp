#include "ui/campaign/campaign_stories.h"

#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/l_dialog_raw.h"
#include "config/loc.h"
#include "framework/storage/storage_keys.h"
#include "scenes/lobby_scene_view.h"
#include "services/audio/audio_manager.h"
#include "services/story/seen_stories.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Story_Main.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/story/dialog_window.h"
#include "ui/story/story_info_window.h"
#include "ui/tutorial/tutorial_manager.h"

void ShowCampaignDialogCommand::Execute(const Notification& notification) {
    if (TutorialManager::Instance().IsPlayingTutorial()) return;  // it has the word, and the player's finger
    const auto& chapter = *std::any_cast<const campaign_info_raw*>(notification.body);
    if (chapter.begin_dialog.empty() || HasSeenStory(GlobalDefine::CAMPAIGN_DIALOG_CONFIG, chapter.id)) return;
    MarkStorySeen(GlobalDefine::CAMPAIGN_DIALOG_CONFIG, chapter.id);
    UIDialogWindow::ShowDialog(Need(LobbySceneView::Current(), "port").LoadKit(), chapter.begin_dialog, false, {});
}

bool UIStoryWindow::IsNeedPlayStory(const campaign_level_raw& level) {
    return !HasSeenStory(GlobalDefine::CAMPAIGN_BEGIN_STORY_DIALOG_CONFIG, level.campaign);
}

bool UIStoryWindow::TryShowStory(const campaign_info_raw& chapter, Callback<void()> onEnd) {
    if (chapter.begin_story.empty()) return false;
    if (HasSeenStory(GlobalDefine::CAMPAIGN_BEGIN_STORY_DIALOG_CONFIG, chapter.id)) return false;
    const Callback<void()> end = Unguarded([id = chapter.id, onEnd, silence = std::make_shared<MusicSilence>()] {
        MarkStorySeen(GlobalDefine::CAMPAIGN_BEGIN_STORY_DIALOG_CONFIG, id);
        onEnd();
        PopTipsManager::Instance().Resume(true);
    });
    UICommonScreenFadeWindow::FadeOutImmediately();
    PopTipsManager::Instance().Pause();
    UIWindowManager::Instance().ShowWindow<UIStoryWindow>(
        &chapter, Unguarded([end](UIStoryWindow* card) { card->OnStoryEnd = end; }));
    return true;
}

void UIStoryWindow::Init() {
    UIWindow::Init();
    DeviceBackButtonEnabled = false;
    mMain->m_Button_Start->onClick.Add(this, &UIStoryWindow::OnStartButtonClick);
}

void UIStoryWindow::SetData(std::any chapter) {
    mCampaignInfoRaw = std::any_cast<const campaign_info_raw*>(chapter);
    mMain->m_Chapter->SetText(Loc<l_dialog_raw>("LOC_CAMPAIGN_STORY_ID", mCampaignInfoRaw->id));
    mMain->m_Chapter_Title->SetText(mCampaignInfoRaw->LocName());
    mMain->m_Pic->SetUrl(GlobalDefine::UI_SHIP_L_ICON_PATH + mCampaignInfoRaw->boss_icon);
}

void UIStoryWindow::OnStartButtonClick() {
    Hide();
    UIStoryInfoWindow::ShowCampaignBeginDialog(*mCampaignInfoRaw, OnStoryEnd);
}

WINDOW(UIStoryWindow, .fullScreen = true)
