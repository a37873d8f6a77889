// Shows a finger that points at an object and follows it. Can also block touches everywhere else.
#pragma once

#include <vector>

#include "ui/framework/ui_window.h"
#include "ui/tutorial/tutorial_config.h"

class Camera;

namespace common {
class UI_Guide_Finger_Main;
}

class UIGuideFingerWindow : public WindowOf<common::UI_Guide_Finger_Main> {
public:
    using ShownCallback = Callback<void(UIGuideFingerWindow*)>;

    // Points at an object, at a rectangle of the window, or at a rectangle whose top left corner is at a world
    // position.
    static void ShowFinger(ui::Object* target, int direction, FingerMaskType maskType, bool force, bool showAperture,
                           ShownCallback onShown, Callback<void()> onGuideEnd);
    static void ShowFinger(const Vector2& position, const Vector2& size, int direction, bool force,
                           ShownCallback onShown, Callback<void()> onGuideEnd);
    static void ShowFinger(const Vector3& worldPoint, const Vector2& size, int direction, bool force, Camera* camera,
                           ShownCallback onShown, Callback<void()> onGuideEnd);

    // --- Position
    void SetFingerTarget(ui::Object* target);
    void UpdateFingerTargetRect();
    void SetStopUpdateFingerRect(bool stop) { mStopUpdateFingerRect = stop; }
    Rect GetFingerRect() const;
    void SetFingerRect(const Rect& rect) { SetFingerTargetRect(rect); }
    void SetFingerTargetRect(const Rect& rect);
    void SetFingerPosition(const Vector3& worldPoint, const Vector2& size, const Camera* camera = nullptr);
    void SetSize(const Vector2& size);

    // --- Appearance
    void SetMaskType(FingerMaskType type);
    void SetForce(bool force);  // whether the player can only tap the target
    void SetDims(bool dims);    // whether SetForce also darkens the rest of the screen
    void SetFingerDirection(int degrees);
    void SetShowAperture(bool show);
    void SetFingerVisible(bool visible);
    void SetListItemScrollEnable(const ui::Object& target, bool enabled);  // affects all lists that contain the target

    bool IsClickOnUIObject() const { return mUseTargetClickListener; }
    Callback<void()> OnUnForceStopCallback;  // called instead of onGuideEnd if an unforced guide loses its target

private:
    static void Open(Callback<void()> onGuideEnd, ShownCallback setUp);
    static bool IsCanUseTargetClickListener(const ui::Object* target);

    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnUpdate();
    void OnClick(ui::EventContext& context);
    void OnTargetObjectClick();
    void ForgetTarget();
    void LeaveVeil();
    void CutHole();
    void PointFinger();

    Ref<ui::Object> mCurrentTargetObject, mCurrentMask;
    std::vector<Ref<ui::Component>> mHeldLists;
    Callback<void()> mOnGuideEndCallback;
    float mBusyTimer = 0;
    bool mIsForce = true, mFingerVisible = false, mStopUpdateFingerRect = false, mUseTargetClickListener = false;
    float mFingerDirection = 0;  // in degrees
    bool mCanClick = false, mIsClosing = false;
};
