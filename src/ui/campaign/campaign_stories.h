// Stories shown once at the beginning of a chapter. The server stores which ones the player has seen.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

struct campaign_info_raw;
struct campaign_level_raw;
struct MusicSilence;

namespace lobby {
class UI_Story_Main;
}

// Await this before entering a chapter. Also shows the previous chapter's end if the player missed it. Does nothing
// during a tutorial, because the first level's tutorial includes the opening.
Task<> TellStoriesBefore(int chapterId);

// If the player has already seen the dialog, does nothing, and does not call onEnd.
void ShowCampaignDialog(const campaign_info_raw& chapter, Callback<void()> onEnd = {});

class UIStoryWindow : public WindowOf<lobby::UI_Story_Main> {
public:
    static bool IsNeedPlayStory(const campaign_level_raw& level);
    // Returns false if the chapter has no story, or the player has seen it.
    static bool TryShowStory(const campaign_info_raw& chapter, Callback<void()> onEnd = {});

    void SetData(std::any chapter) override;  // a const campaign_info_raw*
    void OnStartButtonClick();

    Callback<void()> OnStoryEnd;

private:
    void Init() override;
    void OnShow() override;

    const campaign_info_raw* mCampaignInfoRaw = nullptr;
    std::shared_ptr<MusicSilence> mSilence;  // silences the music from the title card to the end of the story
};
