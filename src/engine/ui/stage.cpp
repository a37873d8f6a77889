/*
 * Holds the object tree and runs the UI once per frame: animations, onUpdate listeners and the tap
 * timer come first, and disposed objects are cleared away last. Drawing is separate: Redraw only
 * sets a flag, and the next Draw rebuilds the list from the root. The keyboard methods pass input
 * on to the one focused field, if there is one.
 */
#include "engine/ui/stage.h"

#include <algorithm>

#include "engine/draw/draw_list.h"
#include "engine/frame.h"
#include "engine/ui/animations.h"
#include "engine/ui/tap_rest.h"

namespace ui {

Stage::Stage() : mDrawList(std::make_unique<DrawList>()) {
    auto root = std::make_unique<Component>();
    mRoot = root.get();
    mRoot->SetName("root");
    mRoot->SetSize(kDesignSize);
    Own(std::move(root));
    mRoot->mOnStage = true;
    Frame::Instance().OnAnimate.Add(this, &Stage::Update);
}

Stage::~Stage() = default;

void Stage::Own(std::unique_ptr<Object> object) { mObjects.push_back(std::move(object)); }

void Stage::SetScreenSize(int width, int height) {
    const Vector2 pixels{width, height};
    // The smaller ratio lets the whole design area fit; the root then grows along the other axis.
    // A screen of 2400 x 1080 pixels gives min(1.25, 1) = 1 and a root of 2400 x 1080 units.
    mContentScale = std::min(pixels.x / kDesignSize.x, pixels.y / kDesignSize.y);
    mRoot->SetSize(pixels / mContentScale);
    Redraw();
}

// --- The keyboard

void Stage::SetFocus(Input* input) {
    const Ref<Input> old = std::exchange(mFocused, input);
    if (old && old != input) old->Unfocus();
    // Going from one field straight to another raises nothing, so the keyboard stays open.
    if ((input != nullptr) != (old != nullptr)) onKeyboardNeeded.Raise(input != nullptr);
}

void Stage::Type(const std::string& text) {
    if (mFocused) mFocused->Type(text);
}

void Stage::Press(Key key) {
    if (mFocused) mFocused->Press(key);
}

// --- Frames

void Stage::Update() {
    const Frame& frame = Frame::Instance();
    Animations::Instance().Advance(frame.deltaTime, frame.realDeltaTime);
    onUpdate.Raise();
    TapRest::Instance().Update();
    FreeDisposed();
}

// Frees disposed objects one frame later, because tasks may still use them.
void Stage::FreeDisposed() {
    const auto isDisposed = [](const auto& object) { return object->IsDisposed(); };
    // Takes last frame's batch, which is destroyed when this method returns, even by the early
    // return below.
    const auto old = std::exchange(mDisposed, {});
    if (!std::exchange(mHasDisposed, false)) return;
    // Objects in use keep their order at the front; the returned range is the disposed tail, which
    // waits in mDisposed until the next call.
    const auto disposed = std::ranges::stable_partition(mObjects, std::not_fn(isDisposed));
    std::ranges::move(disposed, std::back_inserter(mDisposed));
    mObjects.erase(disposed.begin(), disposed.end());
}

const DrawList& Stage::Draw() {
    // The flag is cleared before drawing, so a Redraw during the drawing still leads to another
    // rebuild.
    if (!std::exchange(mChanged, false)) return *mDrawList;
    ++mDrawCount;
    mDrawList->Clear();
    mDrawList->state.transform = {mContentScale, 0, 0, mContentScale, 0, 0};
    mRoot->Draw(*mDrawList);
    return *mDrawList;
}

void Stage::PlaySound(const std::string& url, float volume) {
    if (!url.empty() && soundVolume > 0) soundPlayer(url, volume * soundVolume);
}

}  // namespace ui
