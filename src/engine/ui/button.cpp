#include "engine/ui/button.h"

#include "engine/ui/animations.h"
#include "engine/ui/controller.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"

namespace ui {

namespace {

constexpr float kLookSeconds = 0.1f;

}  // namespace

Button::Button() {
    SetCatchesTouches(true);
    onTouchBegin.Add(this, &Button::OnTouchBegin);
    onTouchMove.Add(this, &Button::OnTouchMove);
    onTouchEnd.Add(this, [this] { SetDown(false); });
}

void Button::BindMembers() { mStates = GetController("button"); }

Button* Button::Around(Object* part) {
    while (part && !dynamic_cast<Button*>(part)) part = part->Parent();
    return static_cast<Button*>(part);
}

// --- Looks

void Button::ShowState() {
    if (mStates) mStates->SetSelectedIndex((Grayed() ? 2 : 0) + (mSelected || (mDown && !Grayed())));
}

void Button::SetDown(bool down) {
    if (down == mDown) return;
    mDown = down;
    ShowState();
}

void Button::SetGrayed(bool grayed) {
    if (grayed == Grayed()) return;
    Component::SetGrayed(grayed);
    ShowState();
}

void Button::OnTouchBegin(EventContext& context) {
    context.CaptureTouch();
    SetDown(Touches::Instance().MayClick(context.touchId));
}

void Button::OnTouchMove(EventContext& context) {
    // The finger scrolls or drags, so it will not click.
    if (!Touches::Instance().MayClick(context.touchId)) SetDown(false);
}

// --- Selection

void Button::Select(bool selected) {
    if (selected == mSelected) return;
    mSelected = selected;
    ShowState();
}

void Button::SetSelected(bool selected) {
    if (selected == mSelected) return;
    Select(selected);
    if (mController && selected) mController->SetSelectedIndex(mPage);
}

void Button::TieToPage(Controller* controller, int page) {
    mController = controller;
    mPage = page;
    Select(controller->SelectedIndex() == page);
    controller->onApplied.Add(this, &Button::FollowPage);
}

void Button::FollowPage() {
    const bool selected = mController->SelectedIndex() == mPage;
    if (selected == mSelected) return;
    Select(selected);
    if (!selected) onChanged.Raise();
}

void Button::BeforeClick() {
    if (kind == ButtonKind::Check || (kind == ButtonKind::Radio && !mSelected)) {
        SetSelected(!mSelected);
        onChanged.Raise();
    }
    Stage& stage = Stage::Instance();
    stage.PlaySound(sound.empty() ? stage.defaultClickSound : sound);
}

void Button::FireClick(bool withLook) {
    if (withLook) {
        SetDown(true);
        DelayedCall(kLookSeconds, Guard(this, [this] { SetDown(false); })).SetRealTime();
    }
    Component::FireClick();
}

// --- Title and icon

const std::string& Button::GetText() const {
    const Object* title = GetChild("title");
    return title ? title->GetText() : Component::GetText();
}

void Button::SetText(const std::string& text) {
    if (Object* title = GetChild("title")) title->SetText(text);
}

const std::string& Button::GetIcon() const {
    const Object* icon = GetChild("icon");
    return icon ? icon->GetIcon() : Component::GetIcon();
}

void Button::SetIcon(const std::string& url) {
    if (Object* icon = GetChild("icon")) icon->SetIcon(url);
}

Color Button::GetColor() const {
    const Object* title = GetChild("title");
    return title ? title->GetColor() : Color{};
}

void Button::SetColor(const Color& color) {
    if (Object* title = GetChild("title")) title->SetColor(color);
}

}  // namespace ui
