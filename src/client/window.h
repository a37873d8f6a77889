// The window on the player's screen, and what the player does in it.
#pragma once

#include <chrono>
#include <memory>
#include <string>

#include "base/tracked.h"
#include "client/picture.h"

struct SDL_Window;
union SDL_Event;

class Window : public Tracked {
public:
    Window();  // throws, saying what to do, where there is no display
    ~Window();

    static void ShowError(const std::string& text);  // in a box, before there is a window

    void SetTitle(const std::string& title);
    void SetIcon(const Image& picture);
    bool HandleInput();  // false when the player closes it
    ::Picture& Picture() { return *mPicture; }
    void WaitForNextFrame();  // as the frame rate says, and longer while nobody sees it

private:
    bool IsMinimised() const;
    void Handle(const SDL_Event& event);
    void KeepSpeakers();      // a headset may be pulled, or come later
    void PlaceInputMethod();  // its choices, beside the caret

    std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> mWindow;
    std::unique_ptr<GraphicsDevice> mDevice;
    std::unique_ptr<::Picture> mPicture;
    std::chrono::steady_clock::time_point mNextFrame;
};
