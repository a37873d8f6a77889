// The window on the player's screen, and what the player does in it.
#pragma once

#include <memory>

#include "engine/draw/graphics_device.h"

struct SDL_Window;

class Window {
public:
    Window();  // throws, saying what to do, where there is no display
    ~Window();

    bool HandleInput();  // false when the player closes it
    GraphicsDevice& Device() { return *mDevice; }

private:
    std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> mWindow;
    std::unique_ptr<GraphicsDevice> mDevice;
};
