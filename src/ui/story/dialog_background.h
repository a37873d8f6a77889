// The picture behind a story dialog. It has two layers, so that a new picture can appear over the old one.
#pragma once

#include "base/task.h"
#include "ui/story/dialog_config.h"

class AssetLoadKit;
class Image;

namespace ui {
class Component;
}

namespace common {
class UI_DialogBackground;
}

class DialogBackgroundController : public Tracked {
public:
    void Initialize(ui::Component& root);
    // If there is no picture at this path, calls back without a change.
    void SetBackground(AssetLoadKit& loader, const std::string& path, BackgroundAppearType appearType,
                       Callback<void()> onComplete, Callback<void()> onBlackScreenFadeIn = {});
    bool Visible() const;
    void SetVisible(bool visible);
    void Dispose();

private:
    Task<> BringIn(std::shared_ptr<Image> picture, BackgroundAppearType appearType, Callback<void()> onComplete,
                   Callback<void()> onBlackScreenFadeIn);

    Ref<ui::Component> mRoot;
    Ref<common::UI_DialogBackground> mTop, mBelow;
    bool mHasCoveredScreen = false;
};
