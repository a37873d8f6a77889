/*
 * Loads a picture, then hands it to a coroutine that swaps the two layers, puts the picture on the
 * upper one and plays its entrance. Initialize must run before a picture is set, because it
 * provides the root and the layers. An empty path or a failed load still reports completion, so a
 * caller can wait for onComplete. Dispose stops a running entrance, and with it that report.
 */
#include "ui/story/dialog_background.h"

#include "engine/assets/assets.h"
#include "engine/ui/packages.h"
#include "framework/assets/asset_load_kit.h"
#include "ui/common/UI_DialogBackground.h"
#include "ui/common/ui_common_screen_fade_window.h"

namespace {

// Returns null for None and also for BlackFadeOutFadeIn, which BringIn handles with the
// full-screen fade instead of a transition of the layer.
ui::Transition* EntranceOf(const common::UI_DialogBackground& layer, BackgroundAppearType type) {
    switch (type) {
        case BackgroundAppearType::LeftIn: return layer.m_LeftIn;
        case BackgroundAppearType::RightIn: return layer.m_RightIn;
        case BackgroundAppearType::TopIn: return layer.m_TopIn;
        case BackgroundAppearType::BottomIn: return layer.m_BottomIn;
        case BackgroundAppearType::FadeIn: return layer.m_FadeIn;
        default: return nullptr;
    }
}

}  // namespace

void DialogBackgroundController::Initialize(ui::Component& root) {
    mRoot = &root;
    // The order matters: mBelow is added first, so mTop starts out above it. A layer that already
    // exists is kept, not added twice.
    for (Ref<common::UI_DialogBackground>* layer : {&mBelow, &mTop}) {
        if (*layer) continue;
        *layer = ui::CreateAs<common::UI_DialogBackground>(common::UI_DialogBackground::kUrl);
        root.AddChild(*layer);
        (*layer)->SetSize(root.Size());
        (*layer)->AddRelation(&root, ui::Relation::Size);
    }
}

void DialogBackgroundController::Dispose() {
    // Stop the tasks before the layers go, since a suspended BringIn would go on to use mTop.
    Tasks::Instance().StopAllOf(*this);
    // If BringIn was stopped while the screen was covered, nothing else here would uncover it. The
    // exchange keeps a second Dispose from fading again.
    if (std::exchange(mHasCoveredScreen, false)) UICommonScreenFadeWindow::FadeOut();
    if (mTop) mTop->Dispose();
    if (mBelow) mBelow->Dispose();
}

bool DialogBackgroundController::Visible() const { return mRoot->Visible(); }

void DialogBackgroundController::SetVisible(bool visible) { mRoot->SetVisible(visible); }

void DialogBackgroundController::SetBackground(AssetLoadKit& loader, const std::string& path,
                                               BackgroundAppearType appearType, Callback<void()> onComplete,
                                               Callback<void()> onBlackScreenFadeIn) {
    if (path.empty()) return onComplete();
    loader.LoadAsync<Image>(path, Guard(this, [=, this](Image* loaded) {
                                if (!loaded) return onComplete();
                                // The raw pointer just shows that loading succeeded. BringIn takes
                                // a shared_ptr by value, which holds the picture during its waits.
                                BringIn(Assets::Instance().Load<Image>(path), appearType, onComplete,
                                        onBlackScreenFadeIn);
                            }));
}

Task<> DialogBackgroundController::BringIn(std::shared_ptr<Image> picture, BackgroundAppearType appearType,
                                           Callback<void()> onComplete, Callback<void()> onBlackScreenFadeIn) {
    co_await RealSeconds(0.01f);
    // With picture A on the top layer, the swap makes A's layer mBelow and the other one mTop.
    // That one gets the new picture and is raised by AddChild, so A stays visible beneath it
    // during the entrance.
    std::swap(mTop, mBelow);
    // Set before the fade starts, so that Dispose can also uncover the screen if it comes during
    // the wait.
    mHasCoveredScreen = appearType == BackgroundAppearType::BlackFadeOutFadeIn;
    if (mHasCoveredScreen) co_await WaitFor([](auto done) { UICommonScreenFadeWindow::FadeIn(done); });
    // Set after the screen is covered, which hides the change, and before the layer is raised, so
    // that its older picture doesn't show on top.
    mTop->m_Background->SetImage(picture);
    mRoot->AddChild(mTop);
    // Clears the flag first, because the fade-out now follows here and Dispose must not start
    // another. The callback runs while the screen is still black.
    if (std::exchange(mHasCoveredScreen, false)) {
        onBlackScreenFadeIn();
        co_await WaitFor([](auto done) { UICommonScreenFadeWindow::FadeOut(done); });
    } else if (ui::Transition* entrance = EntranceOf(*mTop, appearType)) {
        co_await WaitFor([&](auto done) { entrance->Play(done); });
    }
    onComplete();
}
