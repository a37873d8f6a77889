// What is told once at the beginning of a chapter: its story behind a title card, and at the first team what the crew
// says. The server remembers what the player has seen.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

struct campaign_info_raw;
struct campaign_level_raw;
struct MusicSilence;

namespace lobby {
class UI_Story_Main;
}

// Every way into a chapter waits for this. It also tells how the last one ended, if the game was killed before that.
// The guide to the first level tells the opening itself.
Task<> TellStoriesBefore(int chapterId);

// What the crew says, the first time only.
void ShowCampaignDialog(const campaign_info_raw& chapter, Callback<void()> onEnd = {});

class UIStoryWindow : public WindowOf<lobby::UI_Story_Main> {
public:
    static bool IsNeedPlayStory(const campaign_level_raw& level);
    static bool TryShowStory(const campaign_info_raw& chapter,
                             Callback<void()> onEnd = {});  // false: there is none that he has not seen

    void SetData(std::any chapter) override;  // a const campaign_info_raw*
    void OnStartButtonClick();

    Callback<void()> OnStoryEnd;

private:
    void Init() override;
    void OnShow() override;

    const campaign_info_raw* mCampaignInfoRaw = nullptr;
    std::shared_ptr<MusicSilence> mSilence;  // from the card to the end of the story
};
