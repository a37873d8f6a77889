// A black screen that fades in and out.
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_Component_ScreenFade;
}

class UICommonScreenFadeWindow : public WindowOf<common::UI_Component_ScreenFade> {
public:
    // A layer below the chat and other windows that can open during a battle.
    static constexpr auto kBelowPopUps = UILayerOrder::RECEIVED_SHIP_INFO;

    static void FadeIn(Callback<void()> callback = {}, UILayerOrder layer = UILayerOrder::MESSAGE_BOX);
    static void FadeInImmediately(Callback<void()> callback = {}, UILayerOrder layer = UILayerOrder::MESSAGE_BOX);
    static void FadeOut(Callback<void()> callback = {});
    static void FadeOutImmediately();

    UICommonScreenFadeWindow();

private:
    enum class EState { FadedOut, FadedIn, FadingOut, FadingIn };

    static void WhenLoaded(Callback<void(UICommonScreenFadeWindow*)> act);
    static bool WasUsed();

    void OnLoaded() override { mComponent->SetVisible(false); }
    void Init() override;
    bool IsFadedIn() const { return mFadeState == EState::FadedIn || mFadeState == EState::FadingIn; }
    void SetBlack(bool black);

    EState mFadeState = EState::FadedOut;
};
