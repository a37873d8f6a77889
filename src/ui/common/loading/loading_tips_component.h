// A turning wheel in the part of a window that still waits for its data:
//     UILoadingTipsComponent::Instance().ShowLoadingTips(*mMain->m_List, 0.5f);
// There is one: it moves to who asked last.
#pragma once

#include "base/singleton.h"
#include "base/tracked.h"

namespace ui {
class Component;
}

class UILoadingTipsComponent : public Singleton<UILoadingTipsComponent>, public Tracked {
public:
    void ShowLoadingTips(ui::Component& anchor,
                         float delayTime = 0);  // real seconds, in which HideLoadingTips can still come
    void HideLoadingTips();
    bool IsVisible() const { return mAnchor; }  // wanted, at least

private:
    void ShowInAnchor();
    void OnLoaded(ui::Component* loadingTips);

    Ref<ui::Component> mLoadingTips, mAnchor;
    int64_t mDelayedCall = 0;
};
