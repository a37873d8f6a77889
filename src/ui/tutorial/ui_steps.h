#pragma once

#include "base/task.h"
#include "framework/assets/asset_load_kit.h"
#include "ui/tutorial/tutorial_step_controller.h"

class UIDialogWindow;
class UIGuideFingerWindow;
class UIWindow;

namespace ui {
class Component;
class Object;
}  // namespace ui

// Base of the steps in which a finger points at a target. Without the target, the tutorial ends.
class TutorialPointingStepController : public TutorialStepController {
public:
    void SetVisible(bool visible) override;
    void Stop() override;

protected:
    void PointAt(const FingerStep& finger);
    virtual void OnFingerShown(UIGuideFingerWindow& window) = 0;
    virtual void OnGuideEnd() = 0;  // called after a tap on the target

    Ref<UIGuideFingerWindow> mGuideFingerWindow;

private:
    void ShowFinger(ui::Object& target, const FingerStep& finger);
    Task<> LetPlayerTap();
};

class TutorialFingerStepController : public TutorialPointingStepController {
public:
    // Waits until the target at the end of the path is visible, and passes it to onObject; null if it does not appear
    // within 15 seconds.
    static Task<> FindTargetObject(std::string url, std::vector<GuideUIPath> childPath,
                                   Callback<void(UIWindow*)> onWindow, Callback<void(ui::Object*)> onObject);

    void Start(Callback<void()> onCompleted) override;

private:
    void OnFingerShown(UIGuideFingerWindow& window) override;
    void OnGuideEnd() override;
};

class TutorialDialogStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
    void End() override;

private:
    AssetLoadKit mAssetLoadKit;
};

// A dialog with a finger, a highlight, or both. Ends with the dialog, or after a tap on the finger's target.
class TutorialAdvanceDialogStepController : public TutorialPointingStepController {
public:
    void Start(Callback<void()> onCompleted) override;
    void End() override;
    void Stop() override;

private:
    void OnDialogShown(UIDialogWindow* window);
    void OnDialogEnd();
    void OnFingerShown(UIGuideFingerWindow& window) override;
    void OnGuideEnd() override;
    void SetHighlight(bool on);

    AssetLoadKit mAssetLoadKit;
    Ref<UIDialogWindow> mDialogWindow;
    Ref<ui::Component> mTransitionObject;
    bool mHasEnded = false;
};

class TutorialClickNextStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
    void End() override;
};

class TutorialOpenPageStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
    void End() override;

private:
    void OpenPage(const std::string& url);

    bool mShownScreenFade = false;
};

class TutorialSetLobbyUIVisibilityStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};
