/*
 * Keeps one hidden sign on the message box layer and blinks it after a warning. Visibility doubles
 * as the sign that blinking is under way, and each finished animation decides whether another one
 * follows.
 */
#include "ui/common/notices/wifi_warning_effect.h"

#include "base/clock.h"
#include "engine/ui/transition.h"
#include "ui/common/UI_WifiBad.h"
#include "ui/framework/ui_layers.h"

void UIWifiWarningEffect::Initialize() {
    if (mWarningEffect) return;
    mWarningEffect = common::UI_WifiBad::CreateInstance();
    mWarningEffect->SetTouchable(false);
    mWarningEffect->SetVisible(false);
    ui::Component& layer = *UILayerManager::Instance().GetLayer(UILayerOrder::MESSAGE_BOX);
    mWarningEffect->SetSize(layer.Size());
    mWarningEffect->AddRelation(&layer, ui::Relation::Size);
    layer.AddChild(mWarningEffect);
}

void UIWifiWarningEffect::ShowWifiWarning() { Instance().ShowWarning(); }

void UIWifiWarningEffect::ShowWarning() {
    if (!mWarningEffect) return;
    // A repeated warning only moves the start time, and the running blink picks it up: warnings at
    // 0 and 2 seconds keep it going until at least 5.
    mStartTime = Clock::Instance().real.Now();
    if (mWarningEffect->Visible()) return;
    mWarningEffect->SetVisible(true);
    Blink();
}

void UIWifiWarningEffect::StopWarning() {
    if (mWarningEffect) mWarningEffect->SetVisible(false);
}

void UIWifiWarningEffect::Blink() {
    mWarningEffect->m_WarningAnim->Play(Guard(this, [this] {
        // The time is checked only between animations, so the last one plays to its end.
        if (mWarningEffect->Visible() && Clock::Instance().real.Now() - mStartTime < AUTO_HIDE_DELAY) Blink();
        else StopWarning();
    }));
}
