/*
 * Follows fingers from press to lift and turns them into begin, move, end and click events, which
 * rise from the object under the finger to the listeners of Touches itself. A touch starts without
 * an owner; a drag, a gliding pane or a caller of GiveTo can hand it to a TouchOwner, which then
 * hears the movements and the release, and the click is lost. Listeners may remove touches or
 * destroy objects while an event runs, so touches are looked up again by id after such calls, and
 * objects are held by Ref.
 */
#include "engine/ui/touches.h"

#include <algorithm>

#include "engine/ui/button.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/stage.h"
#include "engine/ui/tap_rest.h"

namespace ui {

namespace {

// An object counts as within itself. A null object or a null ancestor gives false, because the
// walk then ends at null.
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

// Calls the listeners from the object up to the stage, until one stops the event.
template <class OnHeard>
void Bubble(Object* target, TouchEvent Object::*event, const TouchEvent& last, EventContext& context,
            const OnHeard& onHeard) {
    // The path is fixed before the first listener runs, so moving an object to another parent does
    // not change who hears the event. Without a target it is empty, and only the listeners in
    // `last` are called.
    std::vector<Ref<Object>> way;
    for (Object* object = target; object; object = object->Parent()) way.push_back(object);
    context.initiator = target;
    // Skips listeners added during this event.
    const int64_t newest = lastListener;
    for (const auto& object : way) {
        if (!object) continue;
        context.sender = object;
        if (event == &Object::onClick) BeforeClick(*object, context);
        // Checks again, because the hooks in BeforeClick may have destroyed the object.
        if (object) RunAndLogErrors([&] { (object->*event).RaiseUpTo(newest, context); });
        // Comes before the check for a stopped event, so the object that stops it still counts as
        // having heard it.
        onHeard(object);
        if (!context.propagates) return;
    }
    context.sender = nullptr;
    RunAndLogErrors([&] { last.RaiseUpTo(newest, context); });
}

// Like Bubble, but always reaches the objects that have called CaptureTouch.
void BubbleAndTell(std::vector<Ref<Object>> captors, Object* target, TouchEvent Object::*event, const TouchEvent& last,
                   EventContext& context) {
    // Captors that hear the event on the way up are struck off, so that they do not get it twice.
    // The rest get it directly, even if a listener has stopped it.
    Bubble(target, event, last, context, [&](Object* heard) { std::erase(captors, heard); });
    for (const auto& captor : captors) {
        if (!captor) continue;
        context.sender = captor;
        RunAndLogErrors([&] { (captor->*event).Raise(context); });
    }
}

}  // namespace

Object* Touches::FindDragged(Object* target, const Vector2& position) {
    Object* above = target;
    while (above && !above->takesOnlyTaps) above = above->Parent();
    // An object that is already untouchable must not be switched, since it would be touchable
    // afterwards. The check also ends the recursion if the hit test returns the same object again.
    if (!above || !above->Touchable()) return target;
    above->SetTouchable(false);
    // Searches with this object hidden. If the next hit also takes only taps, the recursion hides
    // that one too, and each is restored only after the deeper search is done.
    Object* const below = FindDragged(Stage::Instance().Root().HitTest(position), position);
    above->SetTouchable(true);
    return below;
}

// The pointer leads into mTouches and is invalid once a touch is added or removed.
Touches::Touch* Touches::Find(int id) {
    const auto found = std::ranges::find(mTouches, id, &Touch::id);
    return found == mTouches.end() ? nullptr : &*found;
}

void Touches::Begin(int id, const Vector2& position) {
    if (Find(id)) return;
    // Notes where the other fingers stand when a new one arrives, even if that one is refused
    // below. Move measures from there.
    for (Touch& touch : mTouches) touch.stood = touch.position;
    if (!mSeveral && !mTouches.empty()) return;
    mLastPosition = position;
    Object* target = Stage::Instance().Root().HitTest(position);
    mLastTarget = target;
    Object* dragged = FindDragged(target, position);
    // The touch must be in the list before anything is called, because GiveTo, CancelClick and
    // MayClick find it by id.
    mTouches.push_back({.id = id,
                        .begin = position,
                        .position = position,
                        .target = target,
                        .dragged = dragged,
                        .beganOnObject = target != nullptr});
    if (mTouches.size() > 1) mTouches.back().stood = position;

    if (Input* focused = Stage::Instance().Focused(); focused && !IsWithin(target, focused)) focused->Unfocus();
    EventContext context{.position = position, .start = position, .touchId = id};
    StopGliding(context, dragged);
    std::vector<Ref<Object>> captors;
    Bubble(target, &Object::onTouchBegin, onBegin, context, [&](Object* heard) {
        // Resets the flag after each object, so that the next one on the way up is a captor only
        // if it asks itself.
        if (std::exchange(context.captured, false)) captors.push_back(heard);
    });
    if (Touch* touch = Find(id)) touch->captors = std::move(captors);
}

// Stops a gliding list without a click, because the player did not aim at the item that just passed.
void Touches::StopGliding(EventContext& context, Object* target) {
    for (; target; target = target->Parent()) {
        const auto* component = dynamic_cast<Component*>(target);
        ScrollPane* pane = component ? component->GetScrollPane() : nullptr;
        if (!pane || !pane->IsGliding()) continue;
        // GiveTo also rules out a click and a later drag. The pane then hears of the touch at
        // once, not only with the first movement.
        GiveTo(pane, context.touchId);
        return pane->OnTouchMoved(context);
    }
}

void Touches::Move(int id, const Vector2& position) {
    Touch* touch = Find(id);
    if (!touch || touch->position == position) return;
    touch->position = mLastPosition = position;
    Object* target = Stage::Instance().Root().HitTest(position);
    mLastTarget = target;
    // Once fingers have been down together, moving one of them by 12 units from where it stood
    // cancels the clicks of all. A finger that has been alone throughout has no such place and may
    // move up to kTapDistance.
    if (touch->stood && glm::distance(*touch->stood, position) >= kDragDistance)
        for (Touch& pinching : mTouches) pinching.clicks = false;

    EventContext context{.position = position, .start = touch->begin, .touchId = id};
    if (TouchOwner* owner = touch->owner) {
        RunAndLogErrors([&] { owner->OnTouchMoved(context); });
        touch = Find(id);
        if (!touch) return;
    }
    BubbleAndTell(touch->captors, target, &Object::onTouchMove, onMove, context);
    // A listener that prevents the default keeps the touch from becoming a drag. An existing owner
    // has already had the movement by then.
    if (!context.defaultPrevented) Offer(id, position);
}

// Asks the objects where the touch began, innermost first, whether they drag or scroll.
void Touches::Offer(int id, const Vector2& position) {
    Touch* touch = Find(id);
    // Measures from the beginning of the touch, not from the last event, so slow movements add up:
    // 11 units ask nobody, 12 do. If nobody takes the touch, the next movement asks again.
    if (!touch || !touch->mayDrag || glm::distance(position, touch->begin) < kDragDistance) return;
    std::vector<Ref<Object>> way;
    for (Object* object = touch->dragged; object; object = object->Parent()) way.push_back(object);
    for (const auto& object : way) {
        if (!object) continue;
        EventContext context{
            .sender = object, .initiator = object, .position = position, .start = Find(id)->begin, .touchId = id};
        TouchOwner* owner = nullptr;
        RunAndLogErrors([&] { owner = object->TakeTouch(context); });
        // TakeTouch may have removed the touch, or given it to another owner.
        touch = Find(id);
        if (!touch || !touch->mayDrag) return;
        if (owner) {
            GiveTo(owner, id);
            // The new owner also gets the movement that started the drag, which would otherwise be
            // lost.
            RunAndLogErrors([&] { owner->OnTouchMoved(context); });
            return;
        }
    }
}

void Touches::End(int id, const Vector2& position) {
    Touch* touch = Find(id);
    if (!touch || touch->ending) return;
    // The touch stays in the list while its listeners run. The flag keeps a nested End or Reset
    // from raising the end event a second time.
    touch->ending = true;
    touch->position = mLastPosition = position;
    // Find the object under the lifted finger before any listener changes the screen.
    Object* end = Stage::Instance().Root().HitTest(position);
    const Ref<Object> clicked = ClickTarget(*touch, end);
    const bool onNothing = !touch->beganOnObject && !end;
    if (glm::distance(touch->begin, position) >= kTapDistance) touch->clicks = false;
    // Read before this tap is reported to TapRest below.
    const bool isMeant = TapRest::Instance().HasRested(touch->begin);
    if (touch->owner || glm::distance(touch->begin, position) >= kSlipDistance) TapRest::Instance().LiftFinger();
    else TapRest::Instance().Tap(touch->begin, touch->target);
    Finish(*touch, end, false);

    touch = Find(id);  // searches again, because a listener may have reset the input
    if (!touch) return;
    // Decided after the end event, so a listener can still prevent the click with CancelClick or
    // GiveTo. A press and lift on empty space also clicks, but with no object, so only onClick is
    // raised.
    const bool clicks = isMeant && touch->clicks && !touch->owner && (clicked || onNothing);
    // Removed before the click, so that click listeners no longer see this finger as down.
    mTouches.erase(mTouches.begin() + (touch - mTouches.data()));
    if (clicks) Click(clicked, position, id);
}

// Takes a copy of the touch, because a listener may remove the original from the list. A cancelled
// touch uses an event without listeners in place of onEnd, so only the owner, the captors and the
// objects from the target upwards hear of it.
void Touches::Finish(const Touch touch, Object* target, bool cancelled) {
    EventContext context{.position = touch.position, .start = touch.begin, .touchId = touch.id, .cancelled = cancelled};
    const Ref<Object> end = target;
    if (TouchOwner* owner = touch.owner) RunAndLogErrors([&] { owner->OnTouchReleased(context); });
    const TouchEvent nobody;
    BubbleAndTell(touch.captors, end, &Object::onTouchEnd, cancelled ? nobody : onEnd, context);
}

void Touches::Reset() {
    // Empties the list first: a nested Reset finds nothing to cancel, and an End that is under way
    // finds its touch gone and does not click.
    for (const Touch& touch : std::exchange(mTouches, {})) {
        if (!touch.owner) TapRest::Instance().Tap(touch.begin, touch.target);
        if (!touch.ending) Finish(touch, nullptr, true);
    }
}

void Touches::CancelClick(int id) {
    if (Touch* touch = Find(id)) touch->clicks = false;
}

void Touches::GiveTo(TouchOwner* owner, int id) {
    Touch* touch = Find(id);
    if (!touch) return;
    // The new owner is in place before the old one hears of its release, which is marked as
    // cancelled. Giving the touch to the same owner again notifies nobody.
    const Ref<TouchOwner> before = std::exchange(touch->owner, owner);
    touch->clicks = touch->mayDrag = false;
    EventContext context{.position = touch->position, .start = touch->begin, .touchId = id, .cancelled = true};
    if (before && before != owner) RunAndLogErrors([&] { before->OnTouchReleased(context); });
}

void Touches::DropOwner(const TouchOwner* owner) {
    // The owner is not notified. The click stays ruled out, because GiveTo cleared that flag.
    for (Touch& touch : mTouches)
        if (touch.owner == owner) touch.owner = nullptr;
}

bool Touches::MayClick(int id) {
    const Touch* touch = Find(id);
    return touch && touch->clicks;
}

Object* Touches::ClickTarget(const Touch& touch, Object* end) const {
    const bool slipped = glm::distance(touch.begin, touch.position) < kSlipDistance;
    // Climbs from the pressed object to the first one that also contains the lifted finger. For a
    // press on a button's icon and a lift on its label 60 units away, that is the button, which
    // accepts it; a plain parent would need less than 50. A lift outside any object gives null.
    for (Object* object = touch.target; object; object = object->Parent())
        if (IsWithin(end, object))
            return object == touch.target || slipped || dynamic_cast<Button*>(object) ? object : nullptr;
    return nullptr;
}

void Touches::Click(Object* target, const Vector2& position, int id) {
    EventContext context{.position = position, .start = position, .touchId = id};
    Bubble(target, &Object::onClick, onClick, context, [](Object*) {});
}

}  // namespace ui
