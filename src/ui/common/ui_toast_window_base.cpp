/*
 * Closes small windows at the next touch by listening to touches on the whole stage while they are
 * shown. Touches and the back button both end in OnBlankClicked, which a subclass overrides to
 * spare some touches.
 */
#include "ui/common/ui_toast_window_base.h"

#include "engine/ui/tap_rest.h"
#include "engine/ui/touches.h"

void UIToastWindowBase::OnShow() {
    UIWindow::OnShow();
    RegisterBlankClick();
}

void UIToastWindowBase::OnHide() {
    UIWindow::OnHide();
    UnregisterBlankClick();
}

// Ignores touches on objects that have just appeared, because the player did not mean them.
void UIToastWindowBase::RegisterBlankClick() {
    ui::Touches::Instance().onBegin.Add(this, [this](ui::EventContext& context) {
        if (ui::TapRest::Instance().HasRested(context.position)) OnBlankClicked(context);
    });
}

void UIToastWindowBase::UnregisterBlankClick() { ui::Touches::Instance().onBegin.Remove(this); }

void UIToastWindowBase::OnBlankClicked(ui::EventContext&) { Hide(); }

void UIToastWindowBase::OnClickDeviceBackButton() {
    // A position outside the stage, so that an override which spares touches on its panel still
    // closes the window.
    ui::EventContext nowhere{.position{-1, -1}, .touchId = -1};
    if (CanUseDeviceBackButton()) OnBlankClicked(nowhere);
}

void UIPlacedTipWindow::SetPosition(const ui::Object& target, const Vector2& horizontalAlign,
                                    const Vector2& verticalAlign) {
    constexpr float kGap = 25;  // distance between target and window
    // Example with (0.5, 0.5) and (1, 0): a target of 200 x 80 at (400, 100) gives the anchor
    // (500, 180), its bottom centre. A panel 300 wide then goes to (350, 205).
    const Vector2 anchor =
        mComponent->StageToLocal(target.LocalToStage(Vector2(horizontalAlign.x, verticalAlign.x) * target.Size()));
    const Vector2 place =
        anchor + Vector2(0, kGap) - Vector2(horizontalAlign.y, verticalAlign.y) * mPlacedPanel->Size();
    // With a width of 1000 and a panel of 300, x stays between 0 and 700. The outer max makes a
    // panel wider than the screen start at 0.
    mPlacedPanel->SetPosition(std::max(0.0f, std::min(place.x, mComponent->Width() - mPlacedPanel->Width())), place.y);
}

void UIPlacedTipWindow::OnBlankClicked(ui::EventContext& context) {
    if (!mPlacedPanel->Contains(context.position)) Hide();
}
