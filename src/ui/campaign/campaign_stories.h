// What is told once at the beginning of a chapter: its dialog, and its story behind a title card. The server remembers
// which the player has seen.
#pragma once

#include "ui/framework/ui_window.h"

struct campaign_info_raw;
struct campaign_level_raw;

namespace lobby {
class UI_Story_Main;
}

// Its body is the chapter, a const campaign_info_raw*.
class ShowCampaignDialogCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};

class UIStoryWindow : public WindowOf<lobby::UI_Story_Main> {
public:
    static bool IsNeedPlayStory(const campaign_level_raw& level);
    static bool TryShowStory(const campaign_info_raw& chapter,
                             Callback<void()> onEnd = {});  // false: there is none that he has not seen

    void SetData(std::any chapter) override;
    void OnStartButtonClick();

    Callback<void()> OnStoryEnd;

private:
    void Init() override;

    const campaign_info_raw* mCampaignInfoRaw = nullptr;
};
