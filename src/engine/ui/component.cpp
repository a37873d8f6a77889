#include "engine/ui/component.h"

#include <algorithm>

#include "engine/draw/draw_list.h"
#include "engine/ui/controller.h"
#include "engine/ui/group.h"
#include "engine/ui/mask.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/transition.h"

namespace ui {

namespace {

template <class List>
auto FindNamed(const List& list, std::string_view name) {
    const auto found = std::ranges::find_if(list, [=](const auto& item) { return item->Name() == name; });
    return found == list.end() ? nullptr : &**found;
}

template <class List>
auto At(const List& list, int index) {
    return index >= 0 && index < static_cast<int>(list.size()) ? &*list[index] : nullptr;
}

}  // namespace

Component::Component() = default;
Component::~Component() = default;

void Component::Dispose() {
    if (IsDisposed()) return;
    Object::Dispose();
    for (const auto& transition : mTransitions) transition->Stop();
    for (Group* group : std::exchange(mGroups, {})) group->Dispose();
    while (!mChildren.empty()) mChildren.back()->Dispose();
}

// --- Children

Object* Component::GetChild(std::string_view name) const { return FindNamed(mChildren, name); }
Object* Component::GetChildAt(int index) const { return At(mChildren, index); }

int Component::GetChildIndex(const Object* child) const {
    const auto found = std::ranges::find(mChildren, child);
    return found == mChildren.end() ? -1 : static_cast<int>(found - mChildren.begin());
}

void Component::AddChildAt(Object* child, int index) {
    if (!child || child->IsDisposed()) throw std::logic_error("a child that is gone: " + Name());
    if (child == this || child->mParent == this) {
        const int old = GetChildIndex(child);
        if (old < 0) throw std::logic_error("an object cannot be its own child: " + Name());
        mChildren.erase(mChildren.begin() + old);
        index = std::clamp(index, 0, ChildCount());
        mChildren.insert(mChildren.begin() + index, child);
        OnChildrenChanged(index, 0);
    } else {
        if (const auto* below = dynamic_cast<Component*>(child); below && below->IsAncestorOf(this))
            throw std::logic_error("an object cannot stand below itself: " + child->Name());
        if (child->mParent) child->mParent->RemoveChild(child);
        index = std::clamp(index, 0, ChildCount());
        mChildren.insert(mChildren.begin() + index, child);
        child->mParent = this;
        OnChildrenChanged(index, 1);
        if (IsOnStage()) child->OnStageChanged(true);
    }
    Redraw();
}

void Component::RemoveChild(Object* child) {
    const int index = GetChildIndex(child);
    if (index < 0) return;
    Redraw();
    mChildren.erase(mChildren.begin() + index);
    child->mParent = nullptr;
    OnChildrenChanged(index, -1);
    if (child->IsOnStage()) child->OnStageChanged(false);
}

void Component::OnChildrenChanged(int, int change) {
    if (change != 0) OnChildResized();
}

// A scrolling component's content is as large as its children need.
void Component::OnChildResized() {
    if (!mScrollPane) return;
    Vector2 end{0, 0};
    for (const Object* child : mChildren)
        if (child->IsShownInParent()) end = glm::max(end, child->Place().End());
    mScrollPane->SetContentSize(end);
}

bool Component::IsAncestorOf(const Object* object) const {
    while (object && object != this) object = object->mParent;
    return object != nullptr;
}

std::vector<Component*> Component::ComponentsBelow() const {
    std::vector<Component*> components;
    for (Object* child : mChildren)
        if (auto* component = dynamic_cast<Component*>(child)) {
            components.push_back(component);
            const auto below = component->ComponentsBelow();
            components.insert(components.end(), below.begin(), below.end());
        }
    return components;
}

void Component::OnStageChanged(bool onStage) {
    Object::OnStageChanged(onStage);
    for (Group* group : mGroups) group->OnStageChanged(onStage);
    // Copied, because listeners may add and remove children.
    const std::vector<Ref<Object>> children(mChildren.begin(), mChildren.end());
    for (const auto& child : children)
        if (child && child->mParent == this && child->IsOnStage() != onStage) child->OnStageChanged(onStage);
    for (const auto& transition : mTransitions) {
        if (transition->autoPlayTimes == 0) continue;
        if (onStage) transition->Play(transition->autoPlayTimes, transition->startDelay);
        else transition->Stop();
    }
}

// --- Parts

Controller* Component::GetController(std::string_view name) const { return FindNamed(mControllers, name); }
Controller* Component::GetControllerAt(int index) const { return At(mControllers, index); }

Controller* Component::AddController(std::string name, std::vector<std::string> pages) {
    return mControllers.emplace_back(std::make_unique<Controller>(*this, std::move(name), std::move(pages))).get();
}

Transition* Component::GetTransition(std::string_view name) const { return FindNamed(mTransitions, name); }
Transition* Component::GetTransitionAt(int index) const { return At(mTransitions, index); }

Transition* Component::AddTransition(std::string name) {
    return mTransitions.emplace_back(std::make_unique<Transition>(*this, std::move(name))).get();
}

Group* Component::GetChildGroup(std::string_view name) const { return FindNamed(mGroups, name); }

void Component::AddChildGroup(Group* group) {
    mGroups.push_back(group);
    group->mParent = this;
}

void Component::ApplyController(const Controller& changed) {
    if (mBuilding) return;
    for (Group* group : mGroups) group->ApplyPages(changed);
    const std::vector<Ref<Object>> children(mChildren.begin(), mChildren.end());
    for (const auto& child : children)
        if (child) child->ApplyPages(changed);
}

ScrollPane& Component::MakeScrollable() {
    if (!mScrollPane) mScrollPane = std::make_unique<ScrollPane>(*this);
    return *mScrollPane;
}

Vector2 Component::Scrolled() const { return mScrollPane ? mScrollPane->Position() : Vector2{0, 0}; }

void Component::OnSized() {
    if (mScrollPane) mScrollPane->OnResized();
}

// --- Touches

bool Component::Hides(const Vector2& stagePoint) const {
    if ((mClips || mScrollPane) && !Contains(stagePoint)) return true;
    return mMask && Mask(*mMask).Contains(StageToLocal(stagePoint)) == mMaskIsReversed;
}

Object* Component::HitTest(const Vector2& stagePoint) {
    if (!Touchable() || !IsShownInParent() || Hides(stagePoint)) return nullptr;
    for (size_t i = mChildren.size(); i-- > 0;)
        if (mChildren[i] != mMask)
            if (Object* hit = mChildren[i]->HitTest(stagePoint)) return hit;
    const bool catches = mCatchesTouches || (mScrollPane && mScrollPane->CanScroll());
    return catches && Contains(stagePoint) ? this : nullptr;
}

TouchOwner* Component::TakeTouch(EventContext& context) {
    if (TouchOwner* drag = Object::TakeTouch(context)) return drag;
    return mScrollPane && !context.defaultPrevented && mScrollPane->Takes(context) ? mScrollPane.get() : nullptr;
}

void Component::SetClipping(bool clips) {
    mClips = clips;
    Redraw();
}

void Component::SetMask(Object* mask, bool reversed) {
    mMask = mask;
    mMaskIsReversed = reversed;
    Redraw();
}

// --- Drawing

void Component::DrawContent(DrawList& list) {
    if (!mMask) return DrawChildren(list);
    DrawList whole;
    whole.state = list.state;
    DrawChildren(whole);
    Mask(*mMask).Cut(whole, list, !mMaskIsReversed);
}

void Component::DrawChildren(DrawList& list) {
    const Rect clip = list.state.clip;
    if (mClips || mScrollPane) list.state.clip = clip.Intersection(BoundsAround(list.state.transform, Bounds()));
    if (!list.state.clip.IsEmpty())
        for (Object* child : mChildren)
            if (child != mMask && (!mScrollPane || mScrollPane->IsInView(*child))) child->Draw(list);
    list.state.clip = clip;
}

}  // namespace ui
