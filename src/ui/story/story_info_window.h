// A short story that plays automatically: an animated scene with the lines of a narrator.
#pragma once

#include <optional>

#include "base/task.h"
#include "framework/assets/asset_load_kit.h"
#include "ui/framework/ui_window.h"

class Tween;
struct campaign_info_raw;
struct campaign_level_raw;

namespace lobby {
class UI_Story_Info;
}

struct OneStoryDialog {
    std::string LocId;  // key of a text in the table l_dialog
    FIELDS(LocId)
};

// content/assets/Prefab/Dialog/Story/<name>.asset
struct StoryInfoDialogConfigAsset : DataAsset {
    // Must contain a StoryTimelineController.
    std::shared_ptr<Prefab> TimelinePrefab;
    std::vector<OneStoryDialog> Dialogs;
    std::string DialogVoiceFilePath;
    FIELDS(TimelinePrefab, Dialogs, DialogVoiceFilePath)

    std::string DialogVoiceFileName() const;  // the same in all languages
};

class UIStoryInfoWindow : public WindowOf<lobby::UI_Story_Info> {
public:
    using ShownCallback = Callback<void(UIStoryInfoWindow*)>;

    // The loader must exist until the window is shown.
    static void ShowDialog(AssetLoadKit& loader, const std::string& configName, Callback<void()> onDialogEnd,
                           ShownCallback callback, bool needPressContinue, bool canSkip);
    static void ShowDialog(const std::string& configName, Callback<void()> onDialogEnd, ShownCallback callback = {});
    static void ShowCampaignBeginDialog(const campaign_info_raw& campaign, Callback<void()> onDialogEnd,
                                        ShownCallback callback = {});
    // Shows a campaign's final story once, after its last level. Returns false if there is nothing to show.
    static bool TryShowCampaignEndDialog(const campaign_level_raw& level, Callback<void()> onDialogEnd,
                                         ShownCallback callback = {});

    void SetCanSkip(bool canSkip);
    void LoadConfig(AssetLoadKit& loader, const std::string& configName, bool autoPlay, Callback<void()> callback);
    void LoadAudio(AssetLoadKit& loader, const std::string& audioName, Callback<void()> callback);
    void Play();
    void PlayNextText();
    void PlayTimeline();
    void OnStoryTimelineEnd();
    void OnSkipDialog();
    void OnContinueButtonClick() { EndStory(false); }
    void EndStory(bool isSkip);

    Callback<void()> OnDialogEnd;
    bool NeedPressContinue = true;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    Task<> ShowLine(std::string key);

    Ref<StoryInfoDialogConfigAsset> mConfigAsset;
    Ref<SceneObject> mTimeline, mVoice;
    Ref<Tween> mStoryTimelineTween;
    std::optional<Task<>> mLine;
    size_t mCurrentDialogIndex = 0;
    float mTextDuration = 1;
    double mOriginalTimeScale = 1, mStartTimestamp = 0;
    bool mCanSkip = false, mIsEnding = false;
};
