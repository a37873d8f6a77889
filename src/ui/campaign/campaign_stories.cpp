/*
 * Plays a chapter's opening, a full-screen title card followed by the begin dialog, and marks it
 * as seen when the dialog ends. TellStoriesBefore chains the previous chapter's ending and this
 * opening, and finishes after both. ShowCampaignDialog handles another dialog, which has a mark of
 * its own. Both paths pause the pop-up tips, so their end callbacks must resume them.
 */
#include "ui/campaign/campaign_stories.h"

#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/l_dialog_raw.h"
#include "config/loc.h"
#include "framework/storage/storage_keys.h"
#include "scenes/lobby_scene_view.h"
#include "services/account/seen_marks.h"
#include "services/audio/audio_manager.h"
#include "services/campaign/campaign_service.h"
#include "services/service_manager.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Story_Main.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/story/dialog_window.h"
#include "ui/story/story_info_window.h"
#include "ui/tutorial/tutorial_manager.h"

Task<> TellStoriesBefore(int chapterId) {
    if (TutorialManager::Instance().IsPlayingTutorial()) co_return;
    // The first chapter has no predecessor, so a null here just skips the ending.
    const campaign_info_raw* last = campaign_info_raw::GetData(chapterId - 1);
    const CampaignLevel* boss =
        last ? Service<CampaignService>().CampaignData().GetCampaignLevel(last->last_level) : nullptr;
    // A boss level without stars isn't beaten yet, so its ending must not be told.
    if (boss && boss->StatisticsInfo.star() > 0)
        co_await WaitFor([&](auto done) {
            // Here and below, a result of false means that nothing was shown and nobody will call
            // done. It is called here instead, or the coroutine would wait forever.
            if (!UIStoryInfoWindow::TryShowCampaignEndDialog(*boss->CampaignLevelRaw, done)) done();
        });
    if (const campaign_info_raw* chapter = campaign_info_raw::GetData(chapterId))
        co_await WaitFor([&](auto done) {
            if (!UIStoryWindow::TryShowStory(*chapter, done)) done();
        });
}

void ShowCampaignDialog(const campaign_info_raw& chapter, Callback<void()> onEnd) {
    if (chapter.begin_dialog.empty() || HasSeen(GlobalDefine::CAMPAIGN_DIALOG_CONFIG, chapter.id)) return;
    // Marked before the check for a tutorial, so that a dialog already told by the tutorial
    // doesn't appear again later.
    MarkSeen(GlobalDefine::CAMPAIGN_DIALOG_CONFIG, chapter.id);
    if (TutorialManager::Instance().IsPlayingTutorial()) return;  // the first level's tutorial includes this dialog
    PopTipsManager::Instance().Pause();
    UIDialogWindow::ShowDialog(Need(LobbySceneView::Current(), "port").LoadKit(), chapter.begin_dialog, false,
                               Unguarded([onEnd] {
                                   // The tips resume before onEnd runs, so a pause that onEnd
                                   // starts is not undone.
                                   PopTipsManager::Instance().Resume(true);
                                   onEnd();
                               }));
}

bool UIStoryWindow::IsNeedPlayStory(const campaign_level_raw& level) {
    // The mark is stored by chapter, so all levels of a chapter get the same answer.
    return !HasSeen(GlobalDefine::CAMPAIGN_BEGIN_STORY_DIALOG_CONFIG, level.campaign);
}

bool UIStoryWindow::TryShowStory(const campaign_info_raw& chapter, Callback<void()> onEnd) {
    if (chapter.begin_story.empty()) return false;
    if (HasSeen(GlobalDefine::CAMPAIGN_BEGIN_STORY_DIALOG_CONFIG, chapter.id)) return false;
    UICommonScreenFadeWindow::FadeOutImmediately();
    // Pause the lobby's banners now, so that none appears while the window loads.
    PopTipsManager::Instance().Pause();
    // OnShow sets OnStoryEnd to its own default, so the caller's onEnd is put in place by this
    // callback, once the window exists.
    UIWindowManager::Instance().ShowWindow<UIStoryWindow>(
        &chapter, Unguarded([onEnd](UIStoryWindow* card) { card->OnStoryEnd = onEnd; }));
    return true;
}

void UIStoryWindow::Init() {
    UIWindow::Init();
    // The start button is the way out, because its handler leads to the mark and to the end of the
    // pause.
    DeviceBackButtonEnabled = false;
    mMain->m_Button_Start->onClick.Add(this, &UIStoryWindow::OnStartButtonClick);
}

// Starts with the first chapter's story. SetData may then select another one.
void UIStoryWindow::OnShow() {
    UIWindow::OnShow();
    PopTipsManager::Instance().Pause();
    mSilence = std::make_shared<MusicSilence>();
    // Serves a window that was opened without TryShowStory.
    OnStoryEnd = [] { TutorialManager::Instance().TryContinuePlayStep(); };
    const campaign_info_raw* first = campaign_info_raw::GetDataList().front();
    SetData(first);
}

void UIStoryWindow::SetData(std::any chapter) {
    // The cast needs exactly this pointer type. A pointer to a non-const row would throw
    // std::bad_any_cast.
    mCampaignInfoRaw = std::any_cast<const campaign_info_raw*>(chapter);
    mMain->m_Chapter->SetText(Loc<l_dialog_raw>("LOC_CAMPAIGN_STORY_ID", mCampaignInfoRaw->id));
    mMain->m_Chapter_Title->SetText(mCampaignInfoRaw->LocName());
    mMain->m_Pic->SetUrl(GlobalDefine::UI_SHIP_L_ICON_PATH + mCampaignInfoRaw->boss_icon);
}

void UIStoryWindow::OnStartButtonClick() {
    // Captures copies of what the end needs, because the window is hidden before the dialog ends.
    // Moving mSilence into the callback keeps the music silent for as long as the callback lives.
    // The mark is set only at the end, so an interrupted story is told again.
    const auto end = Unguarded([id = mCampaignInfoRaw->id, onEnd = OnStoryEnd, silence = std::move(mSilence)] {
        MarkSeen(GlobalDefine::CAMPAIGN_BEGIN_STORY_DIALOG_CONFIG, id);
        PopTipsManager::Instance().Resume(false);
        onEnd();  // must run before ShowCacheTips, because it may start a dialog, which pauses the tips
        PopTipsManager::Instance().ShowCacheTips();
    });
    Hide();
    UIStoryInfoWindow::ShowCampaignBeginDialog(*mCampaignInfoRaw, end);
}

WINDOW(UIStoryWindow, .fullScreen = true)
