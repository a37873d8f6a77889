/*
 * Loads one spinner on first use and moves it between anchors. The anchor records whether the
 * spinner is wanted: showing sets it, hiding clears it, and ShowInAnchor checks it after each
 * wait.
 */
#include "ui/common/loading/loading_tips_component.h"

#include "base/clock.h"
#include "ui/common/UI_LoadingTips.h"

void UILoadingTipsComponent::ShowLoadingTips(ui::Component& anchor, float delayTime) {
    Timeline& time = Clock::Instance().real;
    // Drops the delay of an earlier call, which would otherwise show the spinner too early for
    // this one.
    time.Cancel(mDelayedCall);
    mAnchor = &anchor;
    if (delayTime > 0) mDelayedCall = time.After(delayTime, Guard(this, &UILoadingTipsComponent::ShowInAnchor));
    else ShowInAnchor();
}

void UILoadingTipsComponent::ShowInAnchor() {
    // The anchor may have been cleared during the loading.
    if (!mAnchor) return;
    if (!mLoadingTips)
        return common::UI_LoadingTips::CreateInstanceFromAB(Guard(this, &UILoadingTipsComponent::OnLoaded));
    mLoadingTips->SetPosition(0, 0);
    mLoadingTips->SetSize(mAnchor->Size());
    mAnchor->AddChild(mLoadingTips);
}

void UILoadingTipsComponent::OnLoaded(ui::Component* loadingTips) {
    if (!loadingTips) return;
    if (mLoadingTips) loadingTips->Dispose();  // another call has already loaded a spinner
    else mLoadingTips = loadingTips;
    ShowInAnchor();
}

void UILoadingTipsComponent::HideLoadingTips() {
    Clock::Instance().real.Cancel(mDelayedCall);
    mAnchor = nullptr;
    if (mLoadingTips && mLoadingTips->Parent()) mLoadingTips->Parent()->RemoveChild(mLoadingTips);
}
