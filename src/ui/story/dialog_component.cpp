/*
 * Plays one line of text at a time or shows a list of choices, and reports through callbacks when
 * the player is done. UpdateDialog advances the line with time and OnClickCallback with taps; both
 * change mContent and then let ShowLine bring the screen up to date and report a finished line.
 * While choices are open, mIsWaitingPlayerSelectOption holds both back. InitDialogComponent should
 * precede the first line, since it sets the rules for taps and automatic progress.
 */
#include "ui/story/dialog_component.h"

#include "config/l_dialog_raw.h"
#include "config/loc.h"
#include "ui/common/UI_DialogOption.h"

void DialogContentController::Start(std::string text, float autoFinishTime) {
    *this = {};
    mText = std::move(text);
    mAutoFinishTime = autoFinishTime;
    mIsStarted = mIsPlaying = true;
}

// Time first reveals the text; later calls add up the pause. With a wait of 2 seconds and steps of
// 0.5, the line finishes on the fourth call after the text ended. A wait of 0 leaves finishing to
// Finish().
void DialogContentController::Update(float deltaTime) {
    if (!IsUnderWay() || !mIsPlaying) return;
    if (!mIsTextEnded) {
        mCurrentTime += deltaTime;
        Reveal();
    } else if (mAutoFinishTime > 0.001f) {
        mCurrentAutoFinishWaitTime += deltaTime;
        mIsFinished = mCurrentAutoFinishWaitTime >= mAutoFinishTime;
    }
}

// While paused, Update returns at once; the added time then takes effect after resuming.
void DialogContentController::SkipToEnd() {
    mCurrentTime += 1000;
    Update(0);
}

// The visible part never ends within a tag or a multi-byte character.
void DialogContentController::Reveal() {
    constexpr double kSpeed = 9'999'999;  // characters per second
    // Counts bytes: a step of 0.01 seconds allows 99,999, so a shorter line appears whole. The
    // loop below moves past UTF-8 continuation bytes and stops at the end at the latest, because
    // mText[size()] is '\0'.
    mCurrentIndex = static_cast<size_t>(std::min<double>(mCurrentTime * kSpeed, mText.size()));
    while ((mText[mCurrentIndex] & 0xc0) == 0x80) ++mCurrentIndex;
    // If the last bracket shown is an opening one, the cut lies within a tag. In "Hi [b]you[/b]"
    // cut at 4, the bracket is at 3 and its end at 5, so the index becomes 6. If the tag is never
    // closed, the min extends the cut to the end of the text.
    if (const size_t bracket = Revealed().find_last_of("[]"); bracket != mText.npos && mText[bracket] == '[') {
        mCurrentIndex = std::min(mText.find(']', bracket), mText.size() - 1) + 1;
        // Sets the clock to match the extended index, so that the next step counts on from behind
        // the tag.
        mCurrentTime = mCurrentIndex / kSpeed;
    }
    mIsTextEnded = mCurrentIndex == mText.size();
}

namespace common {

void UI_DialogComponent::InitDialogComponent(bool canClickToEnd, bool canClickToNext, bool canAutoToNext,
                                             float autoWaitTime) {
    mCanClickToEnd = canClickToEnd;
    mCanClickToNext = canClickToNext;
    mCanAutoToNext = canAutoToNext;
    mAutoWaitTime = autoWaitTime;
    // Set once per dialog, not per line. UpdateDialog counts it down just while a line or a choice
    // awaits the player, so loading doesn't use it up.
    mUntilHeard = 0.5f;
    m_DialogBox->SetVisible(false);
    m_OptionList->SetVisible(false);
    SetVisible(false);
}

void UI_DialogComponent::Clear() {
    ClearOptions();
    mContent = {};
    mOnLineFinished = {};
}

// --- Lines

void UI_DialogComponent::StartDialog(const std::string& dialogStr, float, const std::string& speakerName,
                                     Callback<void()> callback) {
    using Mode = UI_DialogBox::Page_Mode;
    SetVisible(true);
    m_DialogBox->SetVisible(true);
    // Needed by ShowLine, which compares lengths: a new line as long as the old one would
    // otherwise not be displayed.
    m_DialogBox->m_Dialog->SetText("");
    m_DialogBox->m_Mode->SetSelectedPage(speakerName.empty() ? Mode::narrator : Mode::speaker);
    m_DialogBox->m_SpeakerName->SetText(speakerName);
    mOnLineFinished = std::move(callback);
    mContent.Start(dialogStr, mCanAutoToNext ? mAutoWaitTime : 0);
}

void UI_DialogComponent::UpdateDialog(float deltaTime) {
    if (AwaitsPlayer()) mUntilHeard -= deltaTime;
    SetTouchable(mUntilHeard <= 0);
    if (mIsWaitingPlayerSelectOption || !mContent.IsUnderWay()) return;
    mContent.Update(deltaTime);
    ShowLine();
}

void UI_DialogComponent::OnClickCallback() {
    if (mIsWaitingPlayerSelectOption || !mContent.IsUnderWay()) return;
    // This order makes one tap do one thing: a tap on unfinished text reveals it, and a later one
    // finishes the line. The other way round, a single tap could do both.
    if (mContent.IsTextEnded() && mCanClickToNext) mContent.Finish();
    if (!mContent.IsTextEnded() && mCanClickToEnd) mContent.SkipToEnd();
    ShowLine();
}

void UI_DialogComponent::ShowLine() {
    ui::Text& text = *m_DialogBox->m_Dialog;
    // Comparing sizes is enough, as the revealed parts of one line are prefixes of the same text.
    // It avoids setting the same text again in each frame.
    if (text.GetText().size() != mContent.Revealed().size()) text.SetText(std::string(mContent.Revealed()));
    m_DialogBox->m_Next->SetVisible(mCanClickToNext && mContent.IsUnderWay() && Parent()->Touchable());
    // Emptied before the call, since the callback may start the next line and store a callback of
    // its own.
    if (!mContent.IsUnderWay()) std::exchange(mOnLineFinished, {})();
}

// --- Choices

void UI_DialogComponent::ShowDialogOptions(const std::vector<DialogOption>& options, Callback<void(int)> callback) {
    if (options.empty()) return callback(-1);
    mIsWaitingPlayerSelectOption = true;
    if (!Visible()) m_DialogBox->SetVisible(false);  // it still contains the previous line
    SetVisible(true);
    m_OptionList->SetVisible(true);
    const auto fill = Guard(this, [this, callback](UI_DialogOption& row, const DialogOption& option) {
        const bool enters = option.BranchOpType == EBranchOpType::EnterBranch;
        // Without SetBranch the result is -1. With it, EnterBranch and an EnterBranchId of 3 gives
        // 3, while ExitBranch gives 0.
        const int branch = !option.SetBranch ? -1 : enters ? option.EnterBranchId : 0;
        row.SetText(Loc<l_dialog_raw>(option.LocId));
        row.onClick.Set(this, [this, callback, branch](ui::EventContext& context) {
            context.StopPropagation();  // this click must not count as a tap on the next line
            // Close this list before the callback, which may open the next one; clearing
            // afterwards would remove the new rows.
            ClearOptions();
            callback(branch);
        });
    });
    m_OptionList->Fill<UI_DialogOption>(options, fill);
}

void UI_DialogComponent::ClearOptions() {
    // Rows go back to a pool, so drop their handlers, which hold the callback of this choice.
    for (ui::Object* row : m_OptionList->Children()) row->onClick.Clear();
    m_OptionList->RemoveChildrenToPool();
    m_OptionList->SetVisible(false);
    mIsWaitingPlayerSelectOption = false;
}

}  // namespace common
