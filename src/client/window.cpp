#include "client/window.h"

#include <SDL.h>

#include <stdexcept>
#include <string>

#include "engine/keyboard.h"
#include "engine/scene/scene_loop.h"

namespace {

// SDL can also pretend to have one.
bool HasDisplay() {
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return false;
    const std::string driver = SDL_GetCurrentVideoDriver();
    return SDL_getenv("SDL_VIDEODRIVER") || (driver != "offscreen" && driver != "dummy");
}

}  // namespace

Window::Window() : mWindow(nullptr, SDL_DestroyWindow) {
    if (HasDisplay())
        mWindow.reset(SDL_CreateWindow("Naval warfare", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, 1280, 720,
                                       SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | GraphicsDevice::WindowFlags()));
    if (!mWindow)
        throw std::runtime_error("There is no display to open a window on. Without one: ./run --headless --frames 60 --shot frame.png");
    SDL_DisableScreenSaver();
    mDevice = GraphicsDevice::InWindow(mWindow.get());
}

Window::~Window() {
    mDevice.reset();
    mWindow.reset();
    SDL_Quit();
}

bool Window::HandleInput() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) return false;
        if (event.type == SDL_KEYDOWN && !event.key.repeat) {
            if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK) Keyboard::Instance().Press(Key::Escape);
            if (event.key.keysym.sym == SDLK_SPACE) Keyboard::Instance().Press(Key::Space);
            if (event.key.keysym.sym == SDLK_F9) Keyboard::Instance().Press(Key::F9);
        }
        if (event.type != SDL_WINDOWEVENT) continue;
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) mDevice->Resize(event.window.data1, event.window.data2);
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) SceneLoop::Instance().ApplicationPause(true);
        if (event.window.event == SDL_WINDOWEVENT_RESTORED) SceneLoop::Instance().ApplicationPause(false);
    }
    return true;
}
