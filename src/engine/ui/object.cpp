/*
 * Keeps the place, look and visibility of an object and passes changes on. SetPosition and SetSize
 * store the new value first, then tell the subclass, the group and the objects tied to this one,
 * whose Follow calls the same setters, so a change runs along the chain of relations. ToParent
 * turns the place into a transform, on which Draw, HitTest and ToStage build. Redraw reaches the
 * stage only while the object is on it.
 */
#include "engine/ui/object.h"

#include <cmath>

#include "engine/draw/draw_list.h"
#include "engine/ui/component.h"
#include "engine/ui/group.h"
#include "engine/ui/object_drag.h"
#include "engine/ui/page_rules.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"

namespace ui {

namespace {

int sLastId = 0;
const std::string kNoText;
constexpr Color kGray{0.52f, 0.55f, 0.6f, 1};

// The edges that a relation ties together: 0 is the left or top edge, 0.5 the middle, 1 the right or bottom edge.
struct Edge {
    // 0 for x, 1 for y, and -1 for relations that tie sizes and not edges.
    int axis;
    float target, own;
};

Edge EdgeOf(Relation relation) {
    switch (relation) {
        case Relation::Left: return {0, 0, 0};
        case Relation::Center: return {0, 0.5f, 0.5f};
        case Relation::Right: return {0, 1, 1};
        case Relation::LeftToRight: return {0, 1, 0};
        case Relation::RightToLeft: return {0, 0, 1};
        case Relation::Top: return {1, 0, 0};
        case Relation::Middle: return {1, 0.5f, 0.5f};
        case Relation::Bottom: return {1, 1, 1};
        case Relation::TopToBottom: return {1, 1, 0};
        case Relation::BottomToTop: return {1, 0, 1};
        default: return {-1, 0, 0};
    }
}

}  // namespace

void Own(std::unique_ptr<Object> object) { Stage::Instance().Own(std::move(object)); }

Object::Object() : mId(++sLastId) {}
Object::~Object() = default;

void Object::Dispose() {
    if (mDisposed) return;
    // Set first, so that a second call made while the parent or the stage reacts does nothing.
    mDisposed = true;
    if (mParent) mParent->RemoveChild(this);
    EndLife();
    Stage::Instance().DisposedOne();
}

void Object::SetSource(std::string url, const Vector2& size) {
    mUrl = std::move(url);
    mSourceSize = size;
}

// --- Place

void Object::SetPosition(float x, float y) {
    const Vector2 moved = Vector2{x, y} - mPosition;
    if (moved == Vector2{0, 0}) return;
    mPosition = {x, y};
    OnMoved(moved);
    if (mGroup) mGroup->MemberMoved(*this);
    PlaceChanged(moved, {0, 0});
}

void Object::SetSize(float width, float height) {
    // Negative sizes become 0, and `grown` is the real change: a width of 10 set to -5 gives -10.
    const Vector2 size{std::max(0.0f, width), std::max(0.0f, height)};
    const Vector2 grown = size - mSize;
    if (grown == Vector2{0, 0}) return;
    mSize = size;
    OnSized();
    KeepEdges(grown);
    PlaceChanged({0, 0}, grown);
    ResizedOrHidden();
    onSizeChanged.Raise();
}

void Object::ResizedOrHidden() {
    if (mGroup) mGroup->MemberChanged();
    if (mParent) mParent->OnChildResized();
}

void Object::PlaceChanged(const Vector2& moved, const Vector2& grown) {
    Redraw();
    mOnPlaceChanged.Raise(moved, grown);
}

void Object::SetScale(float x, float y) {
    mScale = {x, y};
    Redraw();
}

void Object::SetRotation(float degrees) {
    mRotation = degrees;
    Redraw();
}

void Object::SetPivot(float x, float y, bool isAnchor) {
    mPivot = {x, y};
    mPivotIsAnchor = isAnchor;
    Redraw();
}

Rect Object::Place() const {
    // With the pivot (0.5, 0.5) as anchor, a 100 x 40 object at (200, 100) has its corner at (150,
    // 80).
    const Vector2 corner = mPosition - AnchorOffset();
    return {corner.x, corner.y, mSize.x, mSize.y};
}

void Object::SetShift(const Vector2& shift) {
    mShift = shift;
    Redraw();
}

void Object::AddRelation(Object* target, Relation relation) {
    for (const Following& following : mRelations)
        if (following.target == target && following.relation == relation) return;
    mRelations.push_back({target, relation});
    target->mOnPlaceChanged.Add(this, [this, target](Vector2 moved, Vector2 grown) { Follow(target, moved, grown); });
}

// Sums up what the relations to this target ask for. A target edge moves by its share of the
// growth: if the target grows by 50, Center gives 25 and Right 50. The target's own move is added
// too, except for the parent, whose children move along with it anyway.
void Object::Follow(const Object* target, const Vector2& moved, const Vector2& grown) {
    Vector2 distance{0, 0}, growth{0, 0};
    for (const Following& following : mRelations) {
        if (following.target != target) continue;
        const Relation relation = following.relation;
        if (relation == Relation::Width || relation == Relation::Size) growth.x += grown.x;
        if (relation == Relation::Height || relation == Relation::Size) growth.y += grown.y;
        const Edge edge = EdgeOf(relation);
        if (edge.axis >= 0)
            distance[edge.axis] += grown[edge.axis] * edge.target + (target == mParent ? 0 : moved[edge.axis]);
    }
    if (mPages) mPages->Move(distance, growth);
    // The distance is already worked out, so KeepEdges must not move the object during this change
    // of size.
    mFollowing = true;
    if (growth != Vector2{0, 0}) SetSize(mSize + growth);
    mFollowing = false;
    SetPosition(mPosition + distance);
}

// After a change of its own size, moves the object so that its tied edge stays in place. Growing
// by 20 with Relation::Right gives -20. With an anchor in the middle, which already spreads the
// growth to both sides, it gives -20 * (1 - 0.5) = -10.
void Object::KeepEdges(const Vector2& grown) {
    if (mFollowing || mRelations.empty()) return;
    Vector2 distance{0, 0};
    for (const Following& following : mRelations) {
        const Edge edge = EdgeOf(following.relation);
        // Set and not added, so that two relations that hold the same edge do not move it twice.
        if (edge.axis >= 0)
            distance[edge.axis] = -grown[edge.axis] * (edge.own - (mPivotIsAnchor ? mPivot[edge.axis] : 0));
    }
    SetPosition(mPosition + distance);
}

// --- Look

void Object::SetAlpha(float alpha) {
    if (alpha == mAlpha) return;
    mAlpha = alpha;
    Redraw();
}

void Object::SetVisible(bool visible) {
    if (visible == mVisible) return;
    mVisible = visible;
    ResizedOrHidden();
    Redraw();
}

// Kept apart from mVisible, so a change of page does not undo SetVisible.
void Object::SetShownByPages(bool shown) {
    if (shown == mShownByPages) return;
    mShownByPages = shown;
    ResizedOrHidden();
    Redraw();
}

void Object::SetGrayed(bool grayed) {
    if (grayed == mGrayed) return;
    mGrayed = grayed;
    Redraw();
}

void Object::SetTouchable(bool touchable) { mTouchable = touchable; }

void Object::SetEnabled(bool enabled) {
    SetGrayed(!enabled);
    SetTouchable(enabled);
}

const std::string& Object::GetText() const { return kNoText; }
const std::string& Object::GetIcon() const { return kNoText; }

// --- Shown

bool Object::IsShownInParent() const { return mVisible && mShownByPages && (!mGroup || mGroup->IsShownInParent()); }

bool Object::IsActiveInHierarchy() const {
    if (!mOnStage) return false;
    for (const Object* object = this; object; object = object->mParent)
        if (!object->IsShownInParent()) return false;
    return true;
}

void Object::OnStageChanged(bool onStage) {
    // Changed before the event, so that listeners already see the object as off the stage.
    mOnStage = onStage;
    if (!onStage) onRemovedFromStage.Raise();
}

void Object::Redraw() const {
    if (mOnStage) Stage::Instance().Redraw();
}

// --- Coordinates

Transform Object::ToParent() const {
    const Vector2 pivot = mPivot * mSize;
    // The origin is where the pivot lands in the parent. If the pivot is the anchor, the position
    // is already this point; otherwise it is the upper left corner, and the pivot is added below.
    Vector2 origin = mPosition + mShift - (mParent ? mParent->Scrolled() : Vector2{0, 0});
    for (const Group* group = mGroup; group; group = group->GetGroup()) origin += group->Shift();
    if (!mPivotIsAnchor) origin += pivot;
    Transform transform{mScale.x, 0, 0, mScale.y, 0, 0};
    if (mRotation != 0) {
        const float angle = glm::radians(mRotation), sine = std::sin(angle), cosine = std::cos(angle);
        transform = {cosine * mScale.x, sine * mScale.x, -sine * mScale.y, cosine * mScale.y, 0, 0};
    }
    // The transform has no offset yet, so Apply only scales and rotates here. For a 100 x 100
    // object at (0, 0) with pivot (0.5, 0.5), no anchor and scale 2, this is (50, 50) - (100, 100)
    // = (-50, -50): it grows evenly around its middle.
    transform[2] = origin - Apply(transform, pivot);
    return transform;
}

Transform Object::ToStage() const {
    Transform transform = ToParent();
    for (const Object* parent = mParent; parent; parent = parent->mParent)
        transform = Combine(parent->ToParent(), transform);
    return transform;
}

Rect Object::TransformRect(const Rect& rect, const Object& target) const {
    return BoundsAround(Combine(Inverse(target.ToStage()), ToStage()), rect);
}

Object* Object::HitTest(const Vector2& stagePoint) {
    return mTouchable && IsShownInParent() && Contains(stagePoint) ? this : nullptr;
}

// --- Touches

void Object::FireClick() { Touches::Instance().Click(this, LocalToStage(mSize * 0.5f), 0); }

TouchOwner* Object::TakeTouch(EventContext& context) {
    if (!mDraggable) return nullptr;
    context.sender = this;
    onDragStart.Raise(context);
    // A listener can prevent the drag or dispose the object. ObjectDrag is made afterwards, so its
    // grip counts from the position that the listeners left.
    if (context.defaultPrevented || IsDisposed()) return nullptr;
    mDrag = std::make_unique<ObjectDrag>(*this, context.position);
    return mDrag.get();
}

// --- Drawing

void Object::Draw(DrawList& list) {
    if (!IsShownInParent()) return;
    float alpha = mAlpha;
    // A group is not the parent of its members, so its alpha is applied here: 0.5 in a group with
    // 0.5 gives 0.25.
    for (const Group* group = mGroup; group; group = group->GetGroup()) alpha *= group->Alpha();
    if (alpha <= 0) return;

    const auto transform = list.state.transform;
    const Color tint = list.state.tint;
    list.state.transform = Combine(transform, ToParent());
    list.state.tint.a *= alpha;
    if (mGrayed) list.state.tint = {tint.r * kGray.r, tint.g * kGray.g, tint.b * kGray.b, list.state.tint.a};
    DrawContent(list);
    list.state.transform = transform;
    list.state.tint = tint;
}

PageRules& Object::Pages() {
    if (!mPages) mPages = std::make_unique<PageRules>();
    return *mPages;
}

void Object::ApplyPages(const Controller& changed) {
    if (mPages) mPages->Apply(*this, changed);
}

}  // namespace ui
