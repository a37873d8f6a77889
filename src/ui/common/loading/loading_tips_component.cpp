#include "ui/common/loading/loading_tips_component.h"

#include "base/clock.h"
#include "ui/common/UI_LoadingTips.h"

void UILoadingTipsComponent::ShowLoadingTips(ui::Component& anchor, float delayTime) {
    Timeline& time = Clock::Instance().real;
    time.Cancel(mDelayedCall);
    mIsVisible = true;
    if (delayTime <= 0) return ShowIn(anchor);
    mDelayedCall = time.After(delayTime, Guard(this, [this, anchor = Ref<ui::Component>(&anchor)] {
        if (anchor) ShowIn(*anchor);
    }));
}

void UILoadingTipsComponent::ShowIn(ui::Component& anchor) {
    if (!mLoadingTips) mLoadingTips = common::UI_LoadingTips::CreateInstance();
    mLoadingTips->SetPosition(0, 0);
    mLoadingTips->SetSize(anchor.Size());
    anchor.AddChild(mLoadingTips);
}

void UILoadingTipsComponent::HideLoadingTips() {
    Clock::Instance().real.Cancel(mDelayedCall);
    mIsVisible = false;
    if (mLoadingTips && mLoadingTips->Parent()) mLoadingTips->Parent()->RemoveChild(mLoadingTips);
}
