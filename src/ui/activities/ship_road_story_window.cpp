/*
 * Plays a story as a sequence of pictures, each with its own number of text lines. SetData loads
 * the config and starts the first line; after that, taps on the picture drive everything through
 * GoOn. A line is typed by a task that runs over many frames, and mIsTyping links the two: a tap
 * clears it to complete the line, and the next tap moves on.
 */
#include "ui/activities/ship_road_story_window.h"

#include <algorithm>

#include "base/text.h"
#include "framework/time_manager.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/lang_backstage_data.h"
#include "ui/activities/numbered_pictures.h"
#include "ui/common/widgets/image_loader_from_network.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Story_Main_New.h"

namespace {

constexpr float kTextSpeed = 40;  // characters per second

// Returns the first `length` characters without splitting a tag.
std::string_view StartOf(const std::string& line, int length) {
    const std::string_view start = Utf16Start(line, length);
    // If the cut falls inside a tag, the text is extended to the end of that tag: 4 characters of
    // "Hi [b]you" give "Hi [b]". A bracket that is not closed anywhere in the line counts as plain
    // text.
    const size_t tag = start.rfind('[');
    if (tag == start.npos || start.find(']', tag) != start.npos) return start;
    const size_t end = line.find(']', tag);
    return end == line.npos ? start : std::string_view(line).substr(0, end + 1);
}

}  // namespace

void UIShipRoadStoryWindow::Init() {
    UIWindow::Init();
    DeviceBackButtonEnabled = false;
    HideOnClick({mMain->m_Button_Skip});
    mMain->m_Picture->onClick.Add(this, &UIShipRoadStoryWindow::GoOn);
}

void UIShipRoadStoryWindow::SetData(std::any activityId) {
    mActivityConfig = ActivityService::GetShipRoadActivityInfoConfig(std::any_cast<int>(activityId));
    if (!mActivityConfig) return;
    mBgList = NumberedPictures(mActivityConfig->story_bg());
    if (HasLine(1, 1)) ShowView(1, 1);
}

// Needs a loaded config. The bounds are tested first, because the last test reads the line count
// at background - 1. With two pictures and the counts 2 and 3, (1, 3) is false and (2, 1) is true.
bool UIShipRoadStoryWindow::HasLine(int background, int line) const {
    return background <= std::ssize(mBgList) && background <= mActivityConfig->story_text_num_size() &&
           std::cmp_less_equal(line, mActivityConfig->story_text_num(background - 1));
}

void UIShipRoadStoryWindow::ShowView(int background, int line) {
    mCurBgIndex = background;
    mCurTextIndex = line;
    mMain->m_Picture->SetUrl(mBgList[background - 1]);
    TypeLine(GetBackendLocalizedString(fmt::format("SHIP_ROAD_{}_{}_{}", mActivityConfig->id(), background, line)));
}

void UIShipRoadStoryWindow::GoOn() {
    // A background of 0 means that no line has been shown, so there is nothing to continue.
    if (!mActivityConfig || mCurBgIndex == 0) return Hide();
    if (mIsTyping) mIsTyping = false;
    else if (HasLine(mCurBgIndex, mCurTextIndex + 1)) ShowView(mCurBgIndex, mCurTextIndex + 1);
    else if (HasLine(mCurBgIndex + 1, 1)) ShowView(mCurBgIndex + 1, 1);
    else Hide();
}

Task<> UIShipRoadStoryWindow::TypeLine(std::string line) {
    const int typing = ++mLastTyping;
    mIsTyping = true;
    mMain->m_Content->SetText("");
    float time = 0;
    size_t shown = 0;
    while (mIsTyping && shown < line.size()) {
        co_await NextFrame();
        // Another line may have started during the wait. Without this check, the old task would
        // write its text over the new line.
        if (typing != mLastTyping) co_return;
        time += TimeManager::Instance().DeltaTime();
        std::string_view start = StartOf(line, static_cast<int>(time * kTextSpeed));
        // Moves the clock past a tag that StartOf added whole. Otherwise the text would stand
        // still for as long as the tag's characters take.
        time = std::max(time, static_cast<float>(Utf16Length(start)) / kTextSpeed);
        shown = start.size();
        mMain->m_Content->SetText(std::string(start));
    }
    // Also completes the line when a tap has ended the loop early.
    mMain->m_Content->SetText(line);
    mIsTyping = false;
}

WINDOW(UIShipRoadStoryWindow, .layer = UILayerOrder::POP, .blurred = true)
