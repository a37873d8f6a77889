#include "engine/ui/stage.h"

#include <algorithm>

#include "base/under_way.h"
#include "engine/draw/draw_list.h"
#include "engine/frame.h"
#include "engine/ui/animations.h"
#include "engine/ui/button.h"
#include "engine/ui/touch_owner.h"

namespace ui {

namespace {

constexpr float kSlipDistance = 50;  // between two parts of what it taps
constexpr double kTimeToLook = 0.33;

bool IsWithin(const Object* object, const Object* ancestor) {
    while (object && object != ancestor) object = object->Parent();
    return object != nullptr;
}

void BeforeClick(Object& object, EventContext& context) {
    RunAndLogErrors([&] {
        object.BeforeClick();
        if (Component* parent = object.Parent()) parent->BeforeChildClick(object, context);
    });
}

// From the object up to the stage, for as long as nobody stops it. Those that die on the way are left out.
template <class OnHeard>
void Bubble(Object* target, TouchEvent Object::*event, const TouchEvent& last, EventContext& context,
            const OnHeard& onHeard) {
    std::vector<Ref<Object>> way;
    for (Object* object = target; object; object = object->Parent()) way.push_back(object);
    context.initiator = target;
    const int64_t newest = lastListener;  // a tip that it opens must not be closed by it
    for (const auto& object : way) {
        if (!object) continue;
        context.sender = object;
        if (event == &Object::onClick) BeforeClick(*object, context);
        if (object) RunAndLogErrors([&] { (object->*event).RaiseUpTo(newest, context); });
        onHeard(object);
        if (!context.propagates) return;
    }
    context.sender = nullptr;
    RunAndLogErrors([&] { last.RaiseUpTo(newest, context); });
}

// The same, and then to those that have captured the touch and have not heard it on the way.
void BubbleAndTell(std::vector<Ref<Object>> captors, Object* target, TouchEvent Object::*event, const TouchEvent& last,
                   EventContext& context) {
    Bubble(target, event, last, context, [&](Object* heard) { std::erase(captors, heard); });
    for (const auto& captor : captors) {
        if (!captor) continue;
        context.sender = captor;
        RunAndLogErrors([&] { (captor->*event).Raise(context); });
    }
}

}  // namespace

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
    mContentScale = std::min(pixels.x / kDesignSize.x, pixels.y / kDesignSize.y);
    mRoot->SetSize(pixels / mContentScale);
    Redraw();
}

// --- Fingers

Stage::Touch* Stage::FindTouch(int id) {
    const auto found = std::ranges::find(mTouches, id, &Touch::id);
    return found == mTouches.end() ? nullptr : &*found;
}

void Stage::TouchBegin(int id, const Vector2& position) {
    if (FindTouch(id) || (!mMultiTouch && !mTouches.empty())) return;
    const bool isSecondTap = glm::distance(position, mTouchPosition) < kSlipDistance;
    mTouchPosition = position;
    Object* target = mRoot->HitTest(position);
    mTouchTarget = target;
    mTouches.push_back({.id = id,
                        .begin = position,
                        .position = position,
                        .target = target,
                        .beganOnObject = target != nullptr,
                        .clicks = !IsNew(target, isSecondTap)});

    if (mFocused && !IsWithin(target, mFocused)) mFocused->Unfocus();
    EventContext context{.position = position, .start = position, .touchId = id};
    std::vector<Ref<Object>> captors;
    Bubble(target, &Object::onTouchBegin, onTouchBegin, context, [&](Object* heard) {
        if (std::exchange(context.captured, false)) captors.push_back(heard);
    });
    if (Touch* touch = FindTouch(id)) touch->captors = std::move(captors);
}

void Stage::TouchMove(int id, const Vector2& position) {
    Touch* touch = FindTouch(id);
    if (!touch || touch->position == position) return;
    touch->position = mTouchPosition = position;
    Object* target = mRoot->HitTest(position);
    mTouchTarget = target;

    EventContext context{.position = position, .start = touch->begin, .touchId = id};
    if (TouchOwner* owner = touch->owner) {
        RunAndLogErrors([&] { owner->OnTouchMoved(context); });
        touch = FindTouch(id);
        if (!touch) return;
    }
    BubbleAndTell(touch->captors, target, &Object::onTouchMove, onTouchMove, context);
    if (!context.defaultPrevented) OfferTouch(id, position);
}

// Once the finger has left its place, the objects under its beginning are asked, the innermost first, whether they want
// to be dragged or to scroll.
void Stage::OfferTouch(int id, const Vector2& position) {
    Touch* touch = FindTouch(id);
    if (!touch || !touch->mayDrag || touch->owner || glm::distance(position, touch->begin) < kDragDistance) return;
    touch->mayDrag = false;
    std::vector<Ref<Object>> way;
    for (Object* object = touch->target; object; object = object->Parent()) way.push_back(object);
    for (const auto& object : way) {
        if (!object) continue;
        EventContext context{
            .sender = object, .initiator = object, .position = position, .start = FindTouch(id)->begin, .touchId = id};
        TouchOwner* owner = nullptr;
        RunAndLogErrors([&] { owner = object->TakeTouch(context); });
        touch = FindTouch(id);  // the one asked may have given it to a drag of its own, or dropped it
        if (!touch || touch->owner) return;
        if (owner) {
            GiveTouchTo(owner, id);
            RunAndLogErrors([&] { owner->OnTouchMoved(context); });
            return;
        }
    }
}

void Stage::TouchEnd(int id, const Vector2& position) {
    Touch* touch = FindTouch(id);
    if (!touch || touch->ending) return;
    touch->ending = true;
    touch->position = mTouchPosition = position;
    // Where the finger is lifted counts, as it was before any listener changed the screen.
    Object* end = mRoot->HitTest(position);
    const Ref<Object> clicked = ClickTarget(*touch, end);
    const bool onNothing = !touch->beganOnObject && !end;
    FinishTouch(*touch, end, false);

    touch = FindTouch(id);  // gone when a listener has reset the input
    if (!touch) return;
    const bool clicks = touch->clicks && !touch->owner && (clicked || onNothing);
    mTouches.erase(mTouches.begin() + (touch - mTouches.data()));
    if (clicks) Click(clicked, position, id);
}

void Stage::FinishTouch(const Touch touch, Object* target, bool cancelled) {
    EventContext context{.position = touch.position, .start = touch.begin, .touchId = touch.id, .cancelled = cancelled};
    const Ref<Object> end = target;
    if (TouchOwner* owner = touch.owner) RunAndLogErrors([&] { owner->OnTouchReleased(context); });
    const TouchEvent nobody;
    BubbleAndTell(touch.captors, end, &Object::onTouchEnd, cancelled ? nobody : onTouchEnd, context);
}

void Stage::ResetInput() {
    for (const Touch& touch : std::exchange(mTouches, {}))
        if (!touch.ending) FinishTouch(touch, nullptr, true);
}

void Stage::CancelClick(int touchId) {
    if (Touch* touch = FindTouch(touchId)) touch->clicks = false;
}

void Stage::GiveTouchTo(TouchOwner* owner, int touchId) {
    if (Touch* touch = FindTouch(touchId)) {
        touch->owner = owner;
        touch->clicks = false;
    }
}

void Stage::DropOwner(const TouchOwner* owner) {
    for (Touch& touch : mTouches)
        if (touch.owner == owner) touch.owner = nullptr;
}

bool Stage::MayClick(int touchId) {
    const Touch* touch = FindTouch(touchId);
    return touch && touch->clicks;
}

// Begin and end need not be on the same part of a button. Between two things far from each other nothing is clicked.
Object* Stage::ClickTarget(const Touch& touch, Object* end) const {
    const bool slipped = glm::distance(touch.begin, touch.position) < kSlipDistance;
    for (Object* object = touch.target; object; object = object->Parent())
        if (IsWithin(end, object))
            return object == touch.target || slipped || dynamic_cast<Button*>(object) ? object : nullptr;
    return nullptr;
}

void Stage::Click(Object* target, const Vector2& position, int touchId) {
    EventContext context{.position = position, .start = position, .touchId = touchId};
    const bool wasClicking = std::exchange(mIsClicking, true);
    Bubble(target, &Object::onClick, onClick, context, [](Object*) {});
    mIsClicking = wasClicking;
}

// --- What has just changed under a finger

void Stage::ShowsAnotherThing(Object& object, Object* around) {
    if (mIsClicking || !object.IsOnStage()) return;
    mChanges.push_back({&object, around, Clock::Instance().real.Now()});
    for (Touch& touch : mTouches)
        if (IsWithin(touch.target, &object)) touch.clicks = false;
}

bool Stage::IsNew(const Object* target, bool isSecondTap) const {
    return std::ranges::any_of(mChanges, [&](const Change& change) {
        const Object* const changed = isSecondTap ? change.around : change.object;
        return changed && IsWithin(target, changed);
    });
}

void Stage::ForgetOldChanges() {
    const double now = Clock::Instance().real.Now();
    std::erase_if(mChanges, [=](const Change& change) { return change.time + kTimeToLook <= now; });
    if (!mChanges.empty()) underWay.motion = true;
}

Object* Stage::TouchTarget() const { return mTouchTarget; }

// --- The keyboard

void Stage::SetFocus(Input* input) {
    const Ref<Input> old = std::exchange(mFocused, input);
    if (old && old != input) old->Unfocus();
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
    ForgetOldChanges();
    FreeDisposed();
}

// Only what was disposed before the last frame's end: tasks that held it are stopped there.
void Stage::FreeDisposed() {
    const auto isDisposed = [](const auto& object) { return object->IsDisposed(); };
    const auto old = std::exchange(mDisposed, {});
    if (!std::exchange(mHasDisposed, false)) return;
    const auto disposed = std::ranges::stable_partition(mObjects, std::not_fn(isDisposed));
    std::ranges::move(disposed, std::back_inserter(mDisposed));
    mObjects.erase(disposed.begin(), disposed.end());
}

const DrawList& Stage::Draw() {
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
