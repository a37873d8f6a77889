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
    Window();  // without a display, throws an error with instructions
    ~Window();

    static void ShowError(const std::string& text);  // in a message box, even without a window

    void SetTitle(const std::string& title);
    void SetIcon(const Image& picture);
    bool HandleInput();  // returns false if the player has closed the window
    ::Picture& Picture() { return *mPicture; }
    void WaitForNextFrame();  // waits according to the frame rate, longer while minimised

private:
    bool IsMinimised() const;
    void Handle(const SDL_Event& event);
    void KeepSpeakers();      // reconnects the sound, for example after a headset was unplugged
    void PlaceInputMethod();  // moves the suggestions of the input method beside the caret

    std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> mWindow;
    std::unique_ptr<GraphicsDevice> mDevice;
    std::unique_ptr<::Picture> mPicture;
    std::chrono::steady_clock::time_point mNextFrame;
};
