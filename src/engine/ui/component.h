// An object made of children, with the controllers and transitions that change them.
#pragma once

#include <string_view>
#include <typeinfo>

#include "base/log.h"
#include "engine/ui/object.h"

namespace ui {

class ScrollPane;
class Transition;

class Component : public Object {
public:
    Component();
    ~Component() override;
    void Dispose() override;

    // --- Children, in drawing order. A child that is not found is null.
    const std::vector<Object*>& Children() const { return mChildren; }
    int ChildCount() const { return static_cast<int>(mChildren.size()); }
    Object* GetChild(std::string_view name) const;
    Object* GetChildAt(int index) const;
    int GetChildIndex(const Object* child) const;  // -1 if it is not a child
    // Moves the child to the top if it is already in this component.
    void AddChild(Object* child) { AddChildAt(child, ChildCount()); }
    void AddChildAt(Object* child, int index);
    void RemoveChild(Object* child);  // does not dispose it
    bool IsAncestorOf(const Object* object) const;
    std::vector<Component*> ComponentsBelow() const;  // parents before their children

    // --- Parts
    Controller* GetController(std::string_view name) const;
    Controller* GetControllerAt(int index) const;
    Controller* AddController(std::string name, std::vector<std::string> pages);
    Transition* GetTransition(std::string_view name) const;
    Transition* GetTransitionAt(int index) const;
    Transition* AddTransition(std::string name);
    Group* GetChildGroup(std::string_view name) const;
    void AddChildGroup(Group* group);
    void ApplyController(const Controller& changed);
    ScrollPane* GetScrollPane() const { return mScrollPane.get(); }  // null if the component does not scroll
    ScrollPane& MakeScrollable();
    Vector2 Scrolled() const;
    virtual void OnScrolled() { Redraw(); }
    virtual void OnChildResized();  // also called when a child is shown or hidden
    virtual void BeforeChildClick(Object&, EventContext&) {}

    // --- Touches: caught by the whole rectangle, or only by the children.
    bool CatchesTouches() const { return mCatchesTouches; }
    void SetCatchesTouches(bool whole) { mCatchesTouches = whole; }
    Object* HitTest(const Vector2& stagePoint) override;
    TouchOwner* TakeTouch(EventContext& context) override;

    // --- Visible part, which also limits touches: everything, the rectangle, or what is under the mask (or beside it).
    void SetClipping(bool clips);
    bool IsClipping() const { return mClips; }
    void SetMask(Object* mask, bool reversed = false);

    // --- For the builder of packages
    virtual void BindMembers() {}    // called when the children exist, before the controllers' pages are applied
    virtual void OnConstructed() {}  // called when the component and all its children are built
    bool IsBuilding() const { return mBuilding; }
    void SetBuilding(bool building) { mBuilding = building; }

protected:
    // Sets a member to the child with this name. Logs an error if there is no such child of the class T.
    template <class T>
    void Bind(T*& member, const char* name) {
        member = dynamic_cast<T*>(GetChild(name));
        if (!member) LogError("{} has no child {} of the class {}", Url(), name, typeid(T).name());
    }

    void DrawContent(DrawList& list) override;
    void OnStageChanged(bool onStage) override;
    void OnSized() override;
    // `change`: a child was added (+1), removed (-1) or reordered (0).
    virtual void OnChildrenChanged(int index, int change);

private:
    void DrawChildren(DrawList& list);
    bool Hides(const Vector2& stagePoint) const;

    std::vector<Object*> mChildren;
    std::vector<Group*> mGroups;
    std::vector<std::unique_ptr<Controller>> mControllers;
    std::vector<std::unique_ptr<Transition>> mTransitions;
    std::unique_ptr<ScrollPane> mScrollPane;
    Ref<Object> mMask;
    bool mMaskIsReversed = false, mCatchesTouches = false, mClips = false, mBuilding = false;
};

}  // namespace ui
