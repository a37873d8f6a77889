/*
 * Guides the player's finger to one place on the screen. The ShowFinger variants go through Open,
 * which stores the end callback and sets up the window once it is shown. Every new rectangle
 * passes through SetFingerTargetRect, which places the masks and the finger, turns the hand and
 * cuts the hole; OnUpdate repeats this while a target moves. A tap on the target ends in
 * TransitionHide, either through the target's own click event or through the screen-wide one.
 * OnHide then releases the target and calls the end callback.
 */
#include "ui/tutorial/guide_finger_window.h"

#include <numbers>

#include "base/clock.h"
#include "engine/render/camera.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"
#include "framework/time_manager.h"
#include "ui/common/UI_Guide_Finger_Main.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/framework/world_to_ui.h"

namespace {

// Seconds between the calls that hide the busy indicator, which would block taps on the target.
constexpr float kCloseUILoadingTime = 1.2f;

}  // namespace

// --- Opening

// If the previous guide's window is still closing, waits until it is gone.
void UIGuideFingerWindow::Open(Callback<void()> onGuideEnd, ShownCallback setUp) {
    UIWindowManager& windows = UIWindowManager::Instance();
    if (const auto* last = windows.GetWindow<UIGuideFingerWindow>(); last && last->mIsClosing) {
        // mIsClosing is not reset anywhere, so this repeats each frame until GetWindow stops
        // returning the closing window.
        Clock::Instance().frames.After(1, Unguarded([=] { Open(onGuideEnd, setUp); }));
        return;
    }
    const auto setUpWindow = [=](UIGuideFingerWindow* window) {
        window->mOnGuideEndCallback = onGuideEnd;
        // Comes before setUp, so that the caller's onShown can still hide the finger.
        window->SetFingerVisible(true);
        setUp(window);
    };
    windows.ShowWindow<UIGuideFingerWindow>(Unguarded(setUpWindow));
}

void UIGuideFingerWindow::ShowFinger(ui::Object* target, int direction, FingerMaskType maskType, bool force,
                                     bool showAperture, ShownCallback onShown, Callback<void()> onGuideEnd) {
    // The window may be shown later than this call, so the target is held in a Ref.
    // SetFingerTarget also accepts null.
    Open(onGuideEnd, Unguarded([=, target = Ref(target)](UIGuideFingerWindow* window) {
             window->SetMaskType(maskType);
             // Must come before SetFingerTarget, which reads mIsForce to decide whether to listen
             // to the target and lock its lists.
             window->SetForce(force);
             window->SetFingerTarget(target);
             window->SetFingerDirection(direction);
             window->SetShowAperture(showAperture);
             onShown(window);
         }));
}

void UIGuideFingerWindow::ShowFinger(const Vector2& position, const Vector2& size, int direction, bool force,
                                     ShownCallback onShown, Callback<void()> onGuideEnd) {
    Open(onGuideEnd, Unguarded([=](UIGuideFingerWindow* window) {
             window->SetMaskType(FingerMaskType::RECTANGLE);
             window->SetForce(force);
             // Stops following an earlier target, which would otherwise overwrite the fixed
             // rectangle in OnUpdate. It also empties the rectangle, so it has to come before
             // SetFingerTargetRect.
             window->SetFingerTarget(nullptr);
             window->SetFingerDirection(direction);
             window->SetFingerTargetRect({position.x, position.y, size.x, size.y});
             onShown(window);
         }));
}

void UIGuideFingerWindow::ShowFinger(const Vector3& worldPoint, const Vector2& size, int direction, bool force,
                                     Camera* camera, ShownCallback onShown, Callback<void()> onGuideEnd) {
    // The world point is projected once, when the window is shown. The finger does not follow
    // later camera movements, because OnUpdate does nothing without a target.
    const auto place = Unguarded([=, camera = Ref(camera)](UIGuideFingerWindow* window) {
        window->SetFingerPosition(worldPoint, size, camera);
        onShown(window);
    });
    // The position here is a placeholder. The callback moves the rectangle to the projected point
    // before the caller's onShown runs.
    ShowFinger(Vector2(0), size, direction, force, place, onGuideEnd);
}

void UIGuideFingerWindow::Init() {
    UIWindow::Init();
    // CutHole needs a mask even if SetMaskType has not been called.
    mCurrentMask = mMain->m_TargetRect;
    DeviceBackButtonEnabled = false;
}

void UIGuideFingerWindow::OnShow() {
    UIWindow::OnShow();
    // The timer starts at 1.1 of 1.2 seconds, so the busy indicator is first hidden after about
    // 0.1 seconds and then every 1.2 seconds.
    mBusyTimer = kCloseUILoadingTime - 0.1f;
    Listen(ui::Stage::Instance().onUpdate, &UIGuideFingerWindow::OnUpdate);
    mCanClick = true;
}

void UIGuideFingerWindow::OnHide() {
    UIWindow::OnHide();
    // Must be set before the end callback runs. That callback may open the next guide, and Open
    // has to see that this window is closing.
    mIsClosing = true;
    ForgetTarget();
    // The target is gone by now, so this empties the rectangle and closes the hole before the
    // overlay fades out.
    UpdateFingerTargetRect();
    LeaveVeil();
    // The member is emptied before the call, so the callback cannot run a second time. It may
    // already be empty here, if OnUpdate has cleared it.
    std::exchange(mOnGuideEndCallback, {})();
    OnUnForceStopCallback = {};
    UILoading::Hide();
}

void UIGuideFingerWindow::OnUpdate() {
    mBusyTimer += static_cast<float>(TimeManager::DeltaTime());
    if (mBusyTimer >= kCloseUILoadingTime) {
        mBusyTimer = 0;
        UILoading::Hide();
    }
    if (!mCurrentTargetObject || !mFingerVisible || mStopUpdateFingerRect) return;
    if (mCurrentTargetObject->IsActiveInHierarchy()) return UpdateFingerTargetRect();
    // A forced guide waits for its target to become active again, and then goes on following it.
    if (mIsForce) return;
    // Hide leads to OnHide, which would report a normal end if this callback were still set.
    mOnGuideEndCallback = {};
    // Has to be called before Hide, because OnHide clears it.
    OnUnForceStopCallback();
    Hide();
}

// Fades out the dark overlay after the window has closed. If it disappeared at once, the screen would flash before the
// next step shows its own overlay.
void UIGuideFingerWindow::LeaveVeil() {
    common::UI_Guide_Veil* veil = mMain->m_Veil;
    ui::Component* layer = UILayerManager::Instance().GetLayer(LayerOrder());
    // Only a forced guide shows the overlay, so otherwise there is nothing to fade.
    if (!mIsForce || !layer) return;
    // As a child of the layer, the overlay outlives the window. It lets touches through from now
    // on and disposes of itself after the fade.
    layer->AddChild(veil);
    veil->SetTouchable(false);
    veil->m_Dim->PlayReversed(1, 0.1f, Guard(veil, [veil] { veil->Dispose(); }));
}

// --- Position

bool UIGuideFingerWindow::IsCanUseTargetClickListener(const ui::Object* target) {
    // Plain images and texts are not listened to. OnClick closes the guide for them by comparing
    // the tap with the rectangle.
    return target && !dynamic_cast<const ui::Image*>(target) && !dynamic_cast<const ui::Text*>(target);
}

void UIGuideFingerWindow::SetFingerTarget(ui::Object* target) {
    // Unlocks the previous target's lists and removes its click listener before the new target
    // takes its place.
    ForgetTarget();
    mCurrentTargetObject = mMain->m_Finger->Target = target;
    mUseTargetClickListener = mIsForce && IsCanUseTargetClickListener(target);
    if (mUseTargetClickListener) target->onClick.Add(this, &UIGuideFingerWindow::OnTargetObjectClick);
    if (target && mIsForce) SetListItemScrollEnable(*target, false);
    Listen(ui::Touches::Instance().onClick, &UIGuideFingerWindow::OnClick);
    mStopUpdateFingerRect = false;
    UpdateFingerTargetRect();
}

void UIGuideFingerWindow::ForgetTarget() {
    ui::Object* target = std::exchange(mCurrentTargetObject, {});
    mMain->m_Finger->Target = nullptr;
    // Works from the stored lists and not from the target's parents, so they are unlocked even if
    // the target is gone. A list may itself be gone, hence the check.
    for (const auto& list : std::exchange(mHeldLists, {}))
        if (list) list->GetScrollPane()->touchable = true;
    if (target) target->onClick.Remove(this);
}

// Locks or unlocks scrolling, which could move the target off the screen. Stores the locked lists, because the target
// may be removed from them later.
void UIGuideFingerWindow::SetListItemScrollEnable(const ui::Object& target, bool enabled) {
    // Goes up through all parents, because lists can be nested and each of them could move the
    // target.
    for (ui::Component* around = target.Parent(); around; around = around->Parent()) {
        if (!around->GetScrollPane()) continue;
        around->GetScrollPane()->touchable = enabled;
        if (!enabled) mHeldLists.push_back(around);
    }
}

void UIGuideFingerWindow::UpdateFingerTargetRect() {
    const ui::Object* target = mCurrentTargetObject;
    // Converts the target's bounds to this window's coordinates. Without a target the rectangle is
    // empty, which also removes the hole.
    const Rect rect = target ? target->TransformRect(target->Bounds(), *mMain) : Rect();
    // Runs every frame for a followed target, so an unchanged rectangle is not laid out again.
    if (rect != GetFingerRect()) SetFingerTargetRect(rect);
}

Rect UIGuideFingerWindow::GetFingerRect() const { return mMain->m_TargetRect->Place(); }

void UIGuideFingerWindow::SetFingerTargetRect(const Rect& rect) {
    // The circle around the target passes through the corners of its rectangle.
    const Vector2 around = Vector2(rect.width, rect.height) * std::numbers::sqrt2_v<float>;
    mMain->m_TargetRect->SetSize(rect.width, rect.height);
    mMain->m_TargetRect->SetPosition(rect.x, rect.y);
    // A target of 100 x 50 at (0, 0) gets a shape of about 141 x 71 at (-21, -10), with the same
    // centre.
    mMain->m_CircleRect->SetSize(around);
    mMain->m_CircleRect->SetPosition(rect.Center() - around / 2.0f);
    mMain->m_Finger->SetPosition(rect.Center());
    // PointFinger reads the finger's new position and CutHole the new rectangle, so both come
    // last.
    PointFinger();
    CutHole();
}

// Turns the hand to the opposite side if it would be outside the screen.
void UIGuideFingerWindow::PointFinger() {
    constexpr float kReach = 130;
    // 0 degrees is up and angles grow clockwise. With the finger at x = 60 and a direction of 270,
    // the hand would be at x = -70, outside the window, so it is turned by 180 degrees to the
    // right side.
    const float angle = glm::radians(mFingerDirection);
    const Vector2 hand = mMain->m_Finger->Position() + kReach * Vector2(std::sin(angle), -std::cos(angle));
    const bool hasRoom = Rect{0, 0, mMain->Size().x, mMain->Size().y}.Contains(hand);
    // mFingerDirection keeps the wanted angle, so the hand turns back when the target has room
    // again.
    mMain->m_Finger->SetRotation(mFingerDirection + (hasRoom ? 0.0f : 180.0f));
}

void UIGuideFingerWindow::SetFingerPosition(const Vector3& worldPoint, const Vector2& size, const Camera* camera) {
    const Vector2 corner = Utils::WorldToUIPosition(*mMain, worldPoint, camera).position;
    // The projected point becomes the top left corner, not the centre.
    SetFingerTargetRect({corner.x, corner.y, size.x, size.y});
}

void UIGuideFingerWindow::SetSize(const Vector2& size) {
    const Rect rect = GetFingerRect();
    SetFingerTargetRect({rect.x, rect.y, size.x, size.y});
}

// --- Appearance

void UIGuideFingerWindow::SetMaskType(FingerMaskType type) {
    // Only chooses the shape. It takes effect at the next CutHole, and other types keep the
    // current shape.
    if (type == FingerMaskType::CIRCLE) mCurrentMask = mMain->m_CircleRect;
    if (type == FingerMaskType::RECTANGLE) mCurrentMask = mMain->m_TargetRect;
}

void UIGuideFingerWindow::SetForce(bool force) {
    mIsForce = force;
    CutHole();
}

// Changes only the opacity: 1 or 0. Whether the guide is forced stays as it was.
void UIGuideFingerWindow::SetDims(bool dims) { mMain->m_Veil->SetAlpha(dims); }

// Cuts a hole for the target into the dark overlay.
void UIGuideFingerWindow::CutHole() {
    mMain->m_Veil->SetVisible(mIsForce);
    // An empty rectangle means no mask, so the overlay then covers the whole screen without a
    // hole.
    mMain->m_Veil->SetMask(GetFingerRect().IsEmpty() ? nullptr : &*mCurrentMask, true);
    // Lets the finger's HitTest accept taps on the whole lit shape, which can be larger than the
    // ring. An unforced guide lights nothing, so only the ring counts.
    mMain->m_Finger->Light = mIsForce ? mCurrentMask : nullptr;
}

void UIGuideFingerWindow::SetFingerDirection(int degrees) {
    mFingerDirection = static_cast<float>(degrees);
    PointFinger();
    mMain->m_Finger->m_MG->Play(ui::Transition::kForever, 0.1f);
}

void UIGuideFingerWindow::SetShowAperture(bool show) { mMain->m_Finger->m_c1->SetSelectedIndex(show); }

void UIGuideFingerWindow::SetFingerVisible(bool visible) {
    mFingerVisible = visible;
    mMain->m_Finger->SetVisible(visible);
    // OnUpdate pauses while the finger is hidden, so the rectangle stays empty. Once visible
    // again, a followed target restores it, but a fixed rectangle must be set anew.
    if (!visible) SetFingerTargetRect({});
}

// --- Taps

void UIGuideFingerWindow::OnTargetObjectClick() {
    if (std::exchange(mCanClick, false)) TransitionHide();  // ignore further clicks during the fade-out
}

void UIGuideFingerWindow::OnClick(ui::EventContext& context) {
    // Taps while the window loads or the busy indicator is shown count neither as right nor as
    // wrong.
    if (!IsLoaded() || UILoading::IsShown()) return;
    if (!mMain->m_TargetRect->Contains(context.position) && !mMain->m_Finger->HitTest(context.position)) {
        // An unforced guide ignores taps elsewhere and stays open.
        if (mIsForce) mMain->m_Finger->m_WrongTap_2->Play();
    } else if (!mUseTargetClickListener || !mCurrentTargetObject) {
        // If the window listens to the target itself, OnTargetObjectClick closes it instead, so
        // that the guide ends only when the target really gets the click.
        TransitionHide();
    }
}

WINDOW(UIGuideFingerWindow, .layer = UILayerOrder::TUTORIAL)
