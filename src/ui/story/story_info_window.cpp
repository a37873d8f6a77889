/*
 * Shows the texts of a story in turn, over the picture of a timeline if the config has one.
 * ShowDialog blackens the screen and opens the window, then the config and the voice are loaded,
 * and Play starts the story before the screen is uncovered. With a timeline, its events bring in
 * the texts and its length determines the end; otherwise Play shows the first text directly.
 * Skipping, running out of texts and the timeline's end lead to EndStory, which fades out, hides
 * the window and calls OnDialogEnd. OnHide undoes what playing changed outside the window, such as
 * the clock's speed.
 */
#include "ui/story/story_info_window.h"

#include <filesystem>

#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/l_dialog_raw.h"
#include "config/loc.h"
#include "config/system_config.h"
#include "framework/assets/asset_paths.h"
#include "framework/storage/storage_keys.h"
#include "protocol/player/read_marks.pb.h"
#include "scenes/lobby_scene_view.h"
#include "scenes/story_timeline.h"
#include "services/account/seen_marks.h"
#include "services/analytics/lobby_events.h"
#include "services/audio/audio_manager.h"
#include "services/service_manager.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Story_Info.h"
#include "ui/pop_tips/pop_tips_manager.h"

// Turns a path such as "Voice/story_01.prefab" into "story_01". An empty path gives an empty name,
// which LoadAudio takes as a story without a voice.
std::string StoryInfoDialogConfigAsset::DialogVoiceFileName() const {
    return std::filesystem::path(DialogVoiceFilePath).stem();
}

// --- Opening

void UIStoryInfoWindow::ShowDialog(AssetLoadKit& loader, const std::string& configName, Callback<void()> onDialogEnd,
                                   ShownCallback callback, bool needPressContinue, bool canSkip) {
    // Captures the loader by reference, so it must outlive the opening of the window and the
    // loading that follows.
    const auto play = Unguarded([=, &loader](UIStoryInfoWindow* window) {
        window->OnDialogEnd = onDialogEnd;
        window->NeedPressContinue = needPressContinue;
        window->SetCanSkip(canSkip);
        // The last argument uncovers the screen. It runs after Play has started, or directly if
        // the config is missing, so a failed load doesn't leave the screen black.
        window->LoadConfig(loader, configName, true, [] { UICommonScreenFadeWindow::FadeOut(); });
        callback(window);
    });
    // Black before the window opens, so that the player doesn't see it empty while the story
    // loads.
    UICommonScreenFadeWindow::FadeInImmediately();
    UIWindowManager::Instance().ShowWindow<UIStoryInfoWindow>(play);
}

void UIStoryInfoWindow::ShowDialog(const std::string& configName, Callback<void()> onDialogEnd,
                                   ShownCallback callback) {
    // The kit comes from the lobby scene, so this overload needs that scene to exist. Elsewhere,
    // use the one that takes a loader.
    LobbySceneView& port = Need(SceneViewManager::Instance().GetSceneView<LobbySceneView>(), "the port");
    ShowDialog(port.LoadKit(), configName, std::move(onDialogEnd), std::move(callback), true, true);
}

void UIStoryInfoWindow::ShowCampaignBeginDialog(const campaign_info_raw& campaign, Callback<void()> onDialogEnd,
                                                ShownCallback callback) {
    ShowDialog(campaign.begin_story, std::move(onDialogEnd), std::move(callback));
}

bool UIStoryInfoWindow::TryShowCampaignEndDialog(const campaign_level_raw& level, Callback<void()> onDialogEnd,
                                                 ShownCallback callback) {
    const campaign_info_raw* campaign = campaign_info_raw::GetData(level.campaign);
    // The end story belongs to the last level of a campaign. Returning false means that nothing
    // was shown and onDialogEnd won't be called, so the caller has to carry on by itself.
    if (!campaign || level.id != campaign->last_level || campaign->end_story.empty()) return false;
    if (HasSeen(GlobalDefine::CAMPAIGN_END_STORY_DIALOG_CONFIG, campaign->id)) return false;

    // The shared_ptr keeps one MusicSilence alive as long as a copy of this callback exists.
    // EndStory drops the window's copy after calling it.
    const auto onEnd = Unguarded([=, silence = std::make_shared<MusicSilence>()] {
        // Marked at the end, which includes skipping, so a story that was cut short before that
        // can be shown again.
        MarkSeen(GlobalDefine::CAMPAIGN_END_STORY_DIALOG_CONFIG, campaign->id);
        PopTipsManager::Instance().Resume(false);
        onDialogEnd();  // may start another story, so call it before ShowCacheTips
        PopTipsManager::Instance().ShowCacheTips();
    });
    ShowDialog(campaign->end_story, onEnd, std::move(callback));
    // Paired with the Resume in onEnd: tips are held back while the story plays.
    PopTipsManager::Instance().Pause();
    return true;
}

void UIStoryInfoWindow::Init() {
    UIWindow::Init();
    DeviceBackButtonEnabled = false;
    mMain->m_SkipButton->SetVisible(false);
    mMain->m_Button_Continue->onClick.Add(this, &UIStoryInfoWindow::OnContinueButtonClick);
}

void UIStoryInfoWindow::OnShow() {
    UIWindow::OnShow();
    mMain->m_FadeMask->SetVisible(false);
    mMain->m_asideFrame->SetVisible(false);
    // The old speed is kept for OnHide, which puts it back; without that, the rest of the game
    // would go on at the story's speed.
    mOriginalTimeScale = std::exchange(Clock::Instance().timeScale, SystemConfig::StoryPlayTimeScale);
}

void UIStoryInfoWindow::OnHide() {
    UIWindow::OnHide();
    Clock::Instance().timeScale = mOriginalTimeScale;
    if (mTimeline) mTimeline->Destroy();
    if (mVoice) mVoice->Destroy();
    mMain->m_Pic->SetImage(nullptr);
    // Otherwise the delayed call could still end the story after the window has closed.
    if (mStoryTimelineTween) mStoryTimelineTween->Kill();
}

void UIStoryInfoWindow::SetCanSkip(bool canSkip) {
    mCanSkip = canSkip;
    if (!canSkip) return;
    mMain->m_SkipButton->SetVisible(true);
    mMain->m_SkipButton->onClick.Add(this, &UIStoryInfoWindow::OnSkipDialog);
}

// --- Loading. The kit still exists when it calls back.

void UIStoryInfoWindow::LoadConfig(AssetLoadKit& loader, const std::string& configName, bool autoPlay,
                                   Callback<void()> callback) {
    // LoadAudio calls this whether or not there is a voice, so a missing recording leaves the
    // story silent but doesn't stop it.
    const auto onVoice = Guard(this, [=, this] {
        if (!autoPlay) return;
        RunAndLogErrors([&] { Play(); });  // even after an error, the callback must remove the black screen
        callback();
    });
    const auto onConfig = Guard(this, [=, this, &loader](StoryInfoDialogConfigAsset* config) {
        if (!config) return callback();
        mConfigAsset = config;
        mCurrentDialogIndex = 0;
        LoadAudio(loader, config->DialogVoiceFileName(), onVoice);
    });
    loader.LoadAsync<StoryInfoDialogConfigAsset>(GlobalDefine::DIALOG_STORY_PATH + configName + ".asset", onConfig);
}

void UIStoryInfoWindow::LoadAudio(AssetLoadKit& loader, const std::string& audioName, Callback<void()> callback) {
    if (audioName.empty()) return callback();
    const std::string language = LocalizationManager::Instance().CurrentLanguageStrLower();
    // Each language has its own folder: for "en" and "story_01", the path ends in "en/story_01".
    loader.LoadPrefab(fmt::format("{0}{1}/{2}", GlobalDefine::AUDIO_LOC_PREFAB_PATH, language, audioName),
                      Guard(this, [this, callback](Prefab* voice) {
                          if (voice) mVoice = &SceneObject::Instantiate(*voice->root);
                          callback();
                      }));
}

// --- Playing

void UIStoryInfoWindow::Play() {
    mMain->m_text->SetText("");
    mCurrentDialogIndex = 0;
    // Uses the real clock, because OnShow changes the time scale; the duration sent by EndStory is
    // thus the time the player spent.
    mStartTimestamp = Clock::Instance().real.Now();
    if (mConfigAsset->TimelinePrefab) PlayTimeline();
    else PlayNextText();
    HotfixThinkingAnalyticsHelper::TrackStoryStart(mConfigAsset->name);
}

void UIStoryInfoWindow::PlayTimeline() {
    if (!mConfigAsset->TimelinePrefab) return OnStoryTimelineEnd();
    mTimeline = &SceneObject::Instantiate(*mConfigAsset->TimelinePrefab->root);
    auto& story = Need(mTimeline->GetComponent<StoryTimelineController>(), "the story's controller");
    // Set the size before the texture is handed to the picture below, so that it is rendered at
    // the size at which it is shown.
    story.RenderToTexture().SetSize(static_cast<int>(mMain->m_Pic->Width()), static_cast<int>(mMain->m_Pic->Height()));
    story.OnDialogListener.Add(this, [this](const StoryDialogEventParam& param) {
        // Stored before the text is started, since ShowLine reads it to know how long to wait
        // before fading out.
        mTextDuration = param.textDuration;
        PlayNextText();
    });
    mMain->m_Pic->SetImage(story.RenderToTexture().RenderTexture());
    mMain->m_Button_Continue->SetVisible(false);
    // Kept so that skipping or hiding can cancel the timeline's end.
    mStoryTimelineTween =
        &DelayedCall(static_cast<float>(story.TimelineLength()), Guard(this, &UIStoryInfoWindow::OnStoryTimelineEnd));
}

void UIStoryInfoWindow::PlayNextText() {
    if (!mConfigAsset) return;
    // With three texts, the calls show indices 0 to 2, and a fourth call ends the story.
    if (mCurrentDialogIndex >= mConfigAsset->Dialogs.size()) return EndStory(false);
    if (mLine) mLine->Stop();  // otherwise, the previous task would clear the new text
    mLine = ShowLine(mConfigAsset->Dialogs[mCurrentDialogIndex++].LocId);
}

Task<> UIStoryInfoWindow::ShowLine(std::string key) {
    mMain->m_text->SetText(Loc<l_dialog_raw>(key));
    mMain->m_asideFrame->SetVisible(true);
    // The previous line may have been stopped in the middle of its fade-out, which would go on to
    // hide the new text.
    mMain->m_TextFadeOut->Stop();
    mMain->m_TextFadeIn->Play();
    co_await Seconds(mTextDuration);
    co_await WaitFor([&](auto done) { mMain->m_TextFadeOut->Play(done); });
    mMain->m_text->SetText("");
}

// --- Ending

void UIStoryInfoWindow::OnStoryTimelineEnd() {
    // If a press is required, the story stays open at its end with the continue button in place of
    // the skip button.
    if (!NeedPressContinue) return EndStory(false);
    mMain->m_Button_Continue->SetVisible(true);
    mMain->m_SkipButton->SetVisible(false);
}

void UIStoryInfoWindow::OnSkipDialog() {
    if (!mCanSkip) return;
    // Cancel the timeline's end first; it could otherwise bring up the continue button during the
    // closing fade.
    if (mStoryTimelineTween) mStoryTimelineTween->Kill();
    EndStory(true);
}

void UIStoryInfoWindow::EndStory(bool isSkip) {
    // Several events can end the story, for example a tap on skip during the closing fade. The
    // first one counts, so the fade, the callback and the report happen once.
    if (std::exchange(mIsEnding, true)) return;
    mMain->m_FadeMask->SetVisible(true);
    mMain->m_ScreenFadeOut->Play(Guard(this, [this] {
        Hide();
        // Moves the callback out of the window, so that it is destroyed after the call together
        // with what it holds.
        std::exchange(OnDialogEnd, {})();
    }));
    // Sent as the fade begins, so the fade isn't part of the duration. The name is empty if no
    // config was loaded.
    HotfixThinkingAnalyticsHelper::TrackStoryEnd(mConfigAsset ? mConfigAsset->name : "",
                                                 static_cast<float>(Clock::Instance().real.Now() - mStartTimestamp),
                                                 isSkip);
}

GATHERED(TextTypes& types) { types.AddRecord<StoryInfoDialogConfigAsset>("StoryInfoDialogConfigAsset"); }

WINDOW(UIStoryInfoWindow)
