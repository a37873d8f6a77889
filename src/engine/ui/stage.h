// The root of the UI. Positions are in UI units from the top left; the design resolution is 1920 x 1080, scaled to fit
// the screen.
#pragma once

#include <memory>
#include <vector>

#include "base/singleton.h"
#include "engine/ui/component.h"
#include "engine/ui/input.h"

namespace ui {

class Stage : public Singleton<Stage>, public Tracked {
public:
    static constexpr Vector2 kDesignSize{1920, 1080};

    Stage();
    ~Stage();

    Component& Root() { return *mRoot; }

    void SetScreenSize(int width, int height);            // in pixels
    float ContentScale() const { return mContentScale; }  // pixels per UI unit
    Vector2 FromPixels(const Vector2& pixels) const { return pixels / mContentScale; }

    bool IsOnUI(const Vector2& position) { return mRoot->HitTest(position) != nullptr; }

    // --- The keyboard
    void SetFocus(Input* input);
    Input* Focused() const { return mFocused; }
    void Type(const std::string& text);
    void Press(Key key);
    // Raised with true when a text field needs the keyboard, and with false when none does.
    Event<bool> onKeyboardNeeded;
    // Raised by the device's back key. Listeners that close something, such as a drop-down, set the argument to true.
    Event<bool&> onBack;

    // --- Frames
    Event<> onUpdate;
    const DrawList& Draw();  // in pixels; the list is rebuilt only after changes
    void Redraw() { mChanged = true; }
    int DrawCount() const { return mDrawCount; }  // how often the draw list was rebuilt

    // --- Sounds of buttons and transitions, by URL. The game sets soundPlayer.
    void PlaySound(const std::string& url, float volume = 1);
    Callback<void(const std::string& url, float volume)> soundPlayer;
    float soundVolume = 1;
    std::string defaultClickSound = "ui://SFX/click";

    // --- For the toolkit
    void Own(std::unique_ptr<Object> object);
    void DisposedOne() { mHasDisposed = true; }

private:
    void Update();
    void FreeDisposed();

    std::vector<std::unique_ptr<Object>> mObjects, mDisposed;
    bool mHasDisposed = false;
    Component* mRoot;
    float mContentScale = 1;

    Ref<Input> mFocused;

    std::unique_ptr<DrawList> mDrawList;
    bool mChanged = true;
    int mDrawCount = 0;
};

}  // namespace ui
