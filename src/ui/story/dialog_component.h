// The texts of a story dialog: the line with its speaker, and the choices. Handles all taps on the screen.
#pragma once

#include "ui/common/UI_DialogComponent_Layout.h"
#include "ui/story/dialog_config.h"

// Reveals the text of one line of dialogue. The line is over after a tap or a pause.
class DialogContentController {
public:
    void Start(std::string text, float autoFinishTime);
    void Update(float deltaTime);
    void SkipToEnd();
    void Finish() { mIsFinished = true; }
    void SetPlaying(bool playing) { mIsPlaying = playing && mIsStarted; }

    std::string_view Revealed() const { return std::string_view(mText).substr(0, mCurrentIndex); }
    bool IsUnderWay() const { return mIsStarted && !mIsFinished; }
    bool IsTextEnded() const { return mIsTextEnded; }

private:
    void Reveal();

    std::string mText;
    size_t mCurrentIndex = 0;
    double mCurrentTime = 0;
    float mAutoFinishTime = 0, mCurrentAutoFinishWaitTime = 0;
    bool mIsStarted = false, mIsPlaying = false, mIsTextEnded = false, mIsFinished = false;
};

namespace common {

class UI_DialogComponent : public UI_DialogComponent_Layout {
public:
    void InitDialogComponent(bool canClickToEnd, bool canClickToNext, bool canAutoToNext, float autoWaitTime);
    // Lines appear immediately; textSpeed has no effect. An empty speakerName means the narrator.
    void StartDialog(const std::string& dialogStr, float textSpeed, const std::string& speakerName,
                     Callback<void()> callback);
    // Calls back with the id of the branch to enter, 0 to leave the current branch, or -1 to stay in it.
    void ShowDialogOptions(const std::vector<DialogOption>& options, Callback<void(int)> callback);
    void HideDialog() { SetVisible(false); }
    void UpdateDialog(float deltaTime);
    void PauseDialog() { mContent.SetPlaying(false); }
    void UnpauseDialog() { mContent.SetPlaying(true); }
    void OnClickCallback();
    void Clear();
    bool AwaitsPlayer() const { return mIsWaitingPlayerSelectOption || mContent.IsUnderWay(); }

private:
    void ShowLine();
    void ClearOptions();

    DialogContentController mContent;
    Callback<void()> mOnLineFinished;
    float mAutoWaitTime = 0;
    float mUntilHeard = 0;  // seconds until taps work; earlier taps were meant for the previous screen
    bool mCanClickToEnd = false, mCanClickToNext = false, mCanAutoToNext = false;
    bool mIsWaitingPlayerSelectOption = false;
};

}  // namespace common
