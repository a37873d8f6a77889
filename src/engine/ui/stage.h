// The screen that the UI stands on: its root, the fingers on it, and the frame's work. Positions are in UI units,
// y down from the top left; the design resolution is 1920 x 1080, scaled to fit the screen.
#pragma once

#include <memory>
#include <vector>

#include "base/clock.h"
#include "base/singleton.h"
#include "engine/ui/component.h"
#include "engine/ui/input.h"

namespace ui {

class Stage : public Singleton<Stage>, public Tracked {
public:
    static constexpr Vector2 kDesignSize{1920, 1080};
    static constexpr float kDragDistance = 12;  // a finger that taps never stands quite still

    Stage();
    ~Stage();

    Component& Root() { return *mRoot; }

    void SetScreenSize(int width, int height);            // in pixels
    float ContentScale() const { return mContentScale; }  // pixels for a UI unit
    Vector2 FromPixels(const Vector2& pixels) const { return pixels / mContentScale; }

    // --- Fingers, by a number of their own. Positions are on the stage.
    void TouchBegin(int id, const Vector2& position);
    void TouchMove(int id, const Vector2& position);
    void TouchEnd(int id, const Vector2& position);
    void SetMultiTouch(bool several) { mMultiTouch = several; }
    // Forgets the touches that are down: no click, drag or long press comes of them.
    void ResetInput();
    void CancelClick(int touchId);  // nothing is clicked when it ends
    bool MayClick(int touchId);     // it is down, and was neither dragged nor held
    void GiveTouchTo(TouchOwner* owner, int touchId);
    void DropOwner(const TouchOwner* owner);  // its touch goes on without it, and clicks nothing

    Object* TouchTarget() const;  // under the last touch
    const Vector2& TouchPosition() const { return mTouchPosition; }
    bool IsTouchDown() const { return !mTouches.empty(); }
    bool IsOnUI(const Vector2& position) { return mRoot->HitTest(position) != nullptr; }

    // It has become another thing: a row is somebody else's now. For a moment nobody can mean it, so it takes no tap;
    // and around it there is no second tap on the same place, which may be meant for what was there. What a tap changes
    // at once he has seen coming: that does not count. Lists tell of their rows.
    void ShowsAnotherThing(Object& object, Object* around);

    // Heard last, after all objects, unless one of them stopped it; also where there is no object.
    TouchEvent onTouchBegin, onTouchMove, onTouchEnd, onClick;

    // --- The keyboard
    void SetFocus(Input* input);
    Input* Focused() const { return mFocused; }
    void Type(const std::string& text);
    void Press(Key key);
    Event<bool> onKeyboardNeeded;  // or not any more

    // --- Frames
    Event<> onUpdate;        // every frame
    const DrawList& Draw();  // built again only when something has changed; in pixels
    void Redraw() { mChanged = true; }
    int DrawCount() const { return mDrawCount; }  // how often it was built

    // --- Sounds of buttons and transitions, by address. Whoever plays sounds sets the player.
    void PlaySound(const std::string& url, float volume = 1);
    Callback<void(const std::string& url, float volume)> soundPlayer;
    float soundVolume = 1;
    std::string defaultClickSound = "ui://SFX/click";

    // --- For the toolkit
    void Own(std::unique_ptr<Object> object);
    void DisposedOne() { mHasDisposed = true; }
    void Click(Object* target, const Vector2& position, int touchId);

private:
    struct Touch {
        int id;
        Vector2 begin, position;
        Ref<Object> target;  // where it began
        std::vector<Ref<Object>> captors;
        Ref<TouchOwner> owner;
        bool beganOnObject = false;
        bool clicks = true, mayDrag = true, ending = false;
    };

    struct Change {
        Ref<Object> object, around;
        double time;
    };

    Touch* FindTouch(int id);
    bool IsNew(const Object* target, bool isSecondTap) const;
    void ForgetOldChanges();
    void FinishTouch(Touch touch, Object* target, bool cancelled);
    void OfferTouch(int id, const Vector2& position);
    Object* ClickTarget(const Touch& touch, Object* end) const;
    void Update();
    void FreeDisposed();

    std::vector<std::unique_ptr<Object>> mObjects, mDisposed;
    bool mHasDisposed = false;
    Component* mRoot;
    float mContentScale = 1;

    std::vector<Touch> mTouches;
    bool mMultiTouch = true;
    Vector2 mTouchPosition{0, 0};
    Ref<Object> mTouchTarget;
    std::vector<Change> mChanges;  // of the last moment
    bool mIsClicking = false;

    Ref<Input> mFocused;

    std::unique_ptr<DrawList> mDrawList;
    bool mChanged = true;
    int mDrawCount = 0;
};

}  // namespace ui
