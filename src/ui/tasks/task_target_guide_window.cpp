/*
 * Leads the player through the steps of a loaded guide, with a finger over the element to tap.
 * StartGuide loads the steps, PlayNextStep hands one to mWindowGuide, and OnStepCompleted either
 * goes on at once or waits for a tap on the element found. Every stage update moves the finger or
 * hides it. Hide ends the guide, whether the steps ran out or the player left, and reports
 * completion.
 */
#include "ui/tasks/task_target_guide_window.h"

#include "engine/ui/stage.h"
#include "engine/ui/touches.h"
#include "ui/common/UI_Task_Target_Guide_Main.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// Climbs until the grandparent is the root: in root, layer, window, button, a button gives its
// window. Null gives null, and a layer gives itself.
const ui::Object* WindowAround(const ui::Object* object) {
    const ui::Object* root = &ui::Stage::Instance().Root();
    while (object && object->Parent() && object->Parent()->Parent() != root) object = object->Parent();
    return object;
}

}  // namespace

void UITaskTargetGuideWindow::OnShow() {
    UIWindow::OnShow();
    Listen(ui::Stage::Instance().onUpdate, &UITaskTargetGuideWindow::UpdateFingerPos);
    Listen(ui::Touches::Instance().onBegin, &UITaskTargetGuideWindow::OnTouchScreen);
    mMain->m_Finger->m_MG->Play(-1, 0);
}

void UITaskTargetGuideWindow::StartGuide(const std::string& guidePath,
                                         Callback<void(TaskTargetGuideConfigData*)> onLoaded,
                                         Callback<void()> onGuideCompleted) {
    // Detaches the click handler of an earlier guide, whose element could otherwise advance the
    // new one.
    ForgetTarget();
    mOnGuideCompleted = std::move(onGuideCompleted);
    mStepIndex = 0;
    const auto start = [this, onLoaded](TaskTargetGuideConfigData* guide) {
        mTaskTargetGuideConfigData = guide;
        onLoaded(guide);
        PlayNextStep();
    };
    mAssetLoadKit.LoadAsync<TaskTargetGuideConfigData>(guidePath, Guard(this, start));
}

void UITaskTargetGuideWindow::PlayNextStep() {
    // Also ends the guide if loading gave no data. With two steps, the third call finds index 2
    // and hides the window.
    if (!mTaskTargetGuideConfigData || mStepIndex >= mTaskTargetGuideConfigData->Ops.size()) return Hide();
    mWindowGuide.IsShowFinger = mTaskTargetGuideConfigData->ShowFinger;
    // The index moves on before the step starts, so a completion that calls PlayNextStep gets the
    // following step.
    mWindowGuide.Start(mTaskTargetGuideConfigData->Ops[mStepIndex++], Guard(this, [this] { OnStepCompleted(); }));
}

void UITaskTargetGuideWindow::OnStepCompleted() {
    if (!mWindowGuide.IsShowFinger) return PlayNextStep();
    mCurrentGo = mMain->m_Finger->Target = mWindowGuide.GuideGObject();
    if (mCurrentGo) mCurrentGo->onClick.Add(this, &UITaskTargetGuideWindow::OnTargetClick);
}

void UITaskTargetGuideWindow::OnTargetClick() {
    // Must come before PlayNextStep, which may set a new target that would otherwise be cleared
    // here.
    ForgetTarget();
    PlayNextStep();
}

void UITaskTargetGuideWindow::ForgetTarget() {
    if (mCurrentGo) mCurrentGo->onClick.Remove(this);
    mCurrentGo = mMain->m_Finger->Target = nullptr;
}

void UITaskTargetGuideWindow::UpdateFingerPos() {
    const ui::Object* target = mCurrentGo;
    mMain->m_Finger->SetVisible(false);  // the finger itself must not count as covering the target
    const bool isSeen = target && target->IsActiveInHierarchy() && !IsCovered(*target);
    mMain->m_Finger->SetVisible(isSeen);
    if (!isSeen) return;
    // Converts the bounds into the coordinates of mMain, where the finger is placed. With x 100
    // and width 40, the finger goes to x 120.
    const Rect place = target->TransformRect(target->Bounds(), *mMain);
    mMain->m_Finger->SetPosition(place.x + place.width / 2, place.y + place.height / 2);
}

// Returns whether another window covers the target.
bool UITaskTargetGuideWindow::IsCovered(const ui::Object& target) {
    // Only the centre is tested, so a target covered just at its edge still counts as seen.
    const Vector2 center = target.LocalToStage(target.Size() / 2.0f);
    const ui::Object* top = ui::Stage::Instance().Root().HitTest(center);
    return top && WindowAround(top) != WindowAround(&target);
}

void UITaskTargetGuideWindow::OnTouchScreen(ui::EventContext& context) {
    const bool isInRing = mMain->m_Finger->HitTest(context.position);
    // Without a current target, as during loading, a tap outside does not close the guide.
    if (mCurrentGo && !isInRing && !mCurrentGo->Contains(context.position)) Hide();
}

void UITaskTargetGuideWindow::OnClickDeviceBackButton() {
    if (!CanUseDeviceBackButton()) return;
    // Read before Hide, which clears the target. If no finger was visible, the player saw no
    // guide, so the press is passed on to the window manager.
    const bool isSeen = mMain->m_Finger->Visible();
    Hide();
    if (!isSeen) UIWindowManager::Instance().OnClickDeviceBackButton();
}

void UITaskTargetGuideWindow::Hide() {
    UIWindow::Hide();
    mWindowGuide.Stop();
    ForgetTarget();
    // The member is emptied before the callback runs, so a guide started by the callback keeps its
    // own completion handler.
    std::exchange(mOnGuideCompleted, {})();
}

WINDOW(UITaskTargetGuideWindow, .layer = UILayerOrder::TUTORIAL)
