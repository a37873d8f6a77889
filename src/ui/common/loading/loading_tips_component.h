// A loading spinner in the part of a window that is waiting for data:
//     UILoadingTipsComponent::Instance().ShowLoadingTips(*mMain->m_List, 0.5f);
// There is only one, which moves to the latest caller's window.
#pragma once

#include "base/singleton.h"
#include "base/tracked.h"

namespace ui {
class Component;
}

class UILoadingTipsComponent : public Singleton<UILoadingTipsComponent>, public Tracked {
public:
    // The tips appear after `delayTime` seconds of real time.
    void ShowLoadingTips(ui::Component& anchor, float delayTime = 0);
    void HideLoadingTips();
    bool IsVisible() const { return mAnchor; }  // also true while ShowLoadingTips waits for `delayTime`

private:
    void ShowInAnchor();
    void OnLoaded(ui::Component* loadingTips);

    Ref<ui::Component> mLoadingTips, mAnchor;
    int64_t mDelayedCall = 0;
};
