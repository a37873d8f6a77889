// Base class of everything on the stage.
#pragma once

#include <any>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/event_context.h"
#include "engine/ui/relation.h"
#include "engine/ui/transform.h"

class DrawList;

namespace ui {

class Component;
class Controller;
class Group;
class ObjectDrag;
class PageRules;
class TouchOwner;

class Object : public Tracked {
public:
    Object();
    Object(const Object&) = delete;
    virtual ~Object();

    // Removes the object from its parent, and makes each Ref to it and to all objects below it null. The memory is
    // freed later.
    virtual void Dispose();
    bool IsDisposed() const { return mDisposed; }

    int Id() const { return mId; }
    const std::string& Name() const { return mName; }
    void SetName(std::string name) { mName = std::move(name); }
    const std::string& Url() const { return mUrl; }  // "ui://…"; empty if the object is not from a package
    Component* Parent() const { return mParent; }
    Group* GetGroup() const { return mGroup; }
    std::any data;                                  // free for use by the game's code
    std::map<std::string, std::string> customData;  // additional values from the package's XML, by name

    // --- Place, in the parent's units. If the pivot is the anchor, x and y are the position of the pivot.
    float X() const { return mPosition.x; }
    float Y() const { return mPosition.y; }
    const Vector2& Position() const { return mPosition; }
    void SetX(float x) { SetPosition(x, mPosition.y); }
    void SetY(float y) { SetPosition(mPosition.x, y); }
    void SetPosition(float x, float y);
    void SetPosition(const Vector2& position) { SetPosition(position.x, position.y); }

    float Width() const { return mSize.x; }
    float Height() const { return mSize.y; }
    const Vector2& Size() const { return mSize; }
    const Vector2& SourceSize() const { return mSourceSize; }  // original size from the UI package
    void SetWidth(float width) { SetSize(width, mSize.y); }
    void SetHeight(float height) { SetSize(mSize.x, height); }
    void SetSize(float width, float height);
    void SetSize(const Vector2& size) { SetSize(size.x, size.y); }

    const Vector2& Scale() const { return mScale; }
    void SetScale(float x, float y);
    void SetScale(float both) { SetScale(both, both); }
    float Rotation() const { return mRotation; }  // degrees, clockwise
    void SetRotation(float degrees);
    // The centre of scaling and rotation, from (0, 0) to (1, 1).
    const Vector2& Pivot() const { return mPivot; }
    bool PivotIsAnchor() const { return mPivotIsAnchor; }
    void SetPivot(float x, float y, bool isAnchor = false);
    // From the upper left corner to the point that Position refers to.
    Vector2 AnchorOffset() const { return mPivotIsAnchor ? mPivot * mSize : Vector2{0, 0}; }
    Rect Place() const;                              // rectangle in the parent, without scale and rotation
    const Vector2& Shift() const { return mShift; }  // offset set by transitions; affects only drawing
    void SetShift(const Vector2& shift);

    void AddRelation(Object* target, Relation relation);

    // --- Look
    float Alpha() const { return mAlpha; }
    void SetAlpha(float alpha);
    bool Visible() const { return mVisible; }  // only the object's own flag; see IsActiveInHierarchy
    void SetVisible(bool visible);
    bool Grayed() const { return mGrayed; }  // changes only the look; the object still takes touches
    virtual void SetGrayed(bool grayed);
    bool Touchable() const { return mTouchable; }  // if false, touches go to the object underneath
    void SetTouchable(bool touchable);
    bool Enabled() const { return !mGrayed && mTouchable; }
    void SetEnabled(bool enabled);

    virtual const std::string& GetText() const;
    virtual void SetText(const std::string&) {}
    virtual const std::string& GetIcon() const;  // URL of a picture or component
    virtual void SetIcon(const std::string&) {}
    virtual Color GetColor() const { return {}; }
    virtual void SetColor(const Color&) {}

    // --- Visibility
    bool IsActiveInHierarchy() const;            // on the stage, and neither it nor an ancestor is hidden
    bool IsOnStage() const { return mOnStage; }  // also true for hidden objects
    bool IsShownInParent() const;                // false if SetVisible, a controller's page or its group hides it

    // --- Coordinates
    Transform ToParent() const;
    Transform ToStage() const;
    Vector2 LocalToStage(const Vector2& point) const { return Apply(ToStage(), point); }
    Vector2 StageToLocal(const Vector2& point) const { return Apply(Inverse(ToStage()), point); }
    Rect LocalToStage(const Rect& rect) const { return BoundsAround(ToStage(), rect); }
    Rect TransformRect(const Rect& rect, const Object& target) const;
    Rect Bounds() const { return {0, 0, mSize.x, mSize.y}; }
    bool Contains(const Vector2& stagePoint) const { return Bounds().Contains(StageToLocal(stagePoint)); }

    // Returns the topmost object at this point that takes touches.
    virtual Object* HitTest(const Vector2& stagePoint);

    // --- Touches
    TouchEvent onTouchBegin, onTouchMove, onTouchEnd;
    TouchEvent onClick;
    TouchEvent onDragStart;  // PreventDefault prevents the drag
    TouchEvent onDragMove, onDragEnd;
    TouchEvent onDrop;  // raised when something is dropped on the object with DragDrop

    // True if a tap costs the player something, such as money; TapRest then ignores unintended taps.
    bool needsRest = false;
    bool takesOnlyTaps = false;  // drags and pinches that begin here go to the object underneath

    // Calls all click listeners, including those of the parents.
    void FireClick();

    void SetDraggable(bool draggable) { mDraggable = draggable; }

    // --- Other events
    Event<> onRemovedFromStage;
    Event<> onSizeChanged;

    // --- For the toolkit
    void Draw(DrawList& list);
    PageRules& Pages();
    void ApplyPages(const Controller& changed);
    bool IsShownByPages() const { return mShownByPages; }
    void SetShownByPages(bool shown);
    void SetGroup(Group* group) { mGroup = group; }
    void SetSource(std::string url, const Vector2& size);
    // Called when the finger has moved far enough for a drag. Returns the owner that takes the touch, or null.
    virtual TouchOwner* TakeTouch(EventContext& context);
    virtual void BeforeClick() {}  // called before the onClick listeners

protected:
    virtual void DrawContent(DrawList&) {}
    virtual void OnSized() {}  // called after a change of size, before the listeners
    virtual void OnMoved(const Vector2&) {}
    virtual void OnStageChanged(bool onStage);
    void Redraw() const;

private:
    friend class Component;
    friend class Stage;

    struct Following {
        Ref<Object> target;
        Relation relation;
    };

    void Follow(const Object* target, const Vector2& moved, const Vector2& grown);
    void KeepEdges(const Vector2& grown);
    void ResizedOrHidden();
    void PlaceChanged(const Vector2& moved, const Vector2& grown);

    const int mId;
    bool mDisposed = false, mOnStage = false;
    bool mVisible = true, mShownByPages = true, mGrayed = false, mTouchable = true, mDraggable = false;
    bool mPivotIsAnchor = false, mFollowing = false;
    float mAlpha = 1, mRotation = 0;
    Vector2 mPosition{0, 0}, mSize{0, 0}, mSourceSize{0, 0}, mScale{1, 1}, mPivot{0, 0}, mShift{0, 0};
    std::string mName, mUrl;
    Component* mParent = nullptr;
    Group* mGroup = nullptr;
    std::vector<Following> mRelations;
    Event<Vector2, Vector2> mOnPlaceChanged;  // arguments: distance moved, and growth
    std::unique_ptr<PageRules> mPages;
    std::unique_ptr<ObjectDrag> mDrag;
};

// The UI owns the object until it is disposed.
void Own(std::unique_ptr<Object> object);

template <class T, class... Args>
T* Make(Args&&... args) {
    auto object = std::make_unique<T>(std::forward<Args>(args)...);
    T* made = object.get();
    Own(std::move(object));
    return made;
}

}  // namespace ui
