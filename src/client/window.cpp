#include "client/window.h"

#include <SDL.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <map>
#include <stdexcept>
#include <string>
#include <thread>

#include "base/clock.h"
#include "client/mouse_wheel.h"
#include "engine/application.h"
#include "engine/audio/audio_output.h"
#include "engine/audio/mixer.h"
#include "engine/clipboard.h"
#include "engine/draw/graphics_card.h"
#include "engine/draw/image.h"
#include "engine/fingers.h"
#include "engine/frame.h"
#include "engine/keyboard.h"
#include "engine/scene/scene_loop.h"
#include "engine/ui/stage.h"
#include "services/settings/quality_setting_manager.h"

namespace {

volatile std::sig_atomic_t isHungUp = 0;  // the terminal was closed

// SDL may also use a driver without a real display.
bool HasDisplay() {
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return false;
    const std::string driver = SDL_GetCurrentVideoDriver();
    return SDL_getenv("SDL_VIDEODRIVER") || (driver != "offscreen" && driver != "dummy");
}

std::string SystemClipboard() {
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Compose(const char* text) {
    if (ui::Input* input = ui::Stage::Instance().Focused()) input->Compose(text);
}

void HandleShortcut(SDL_Keycode code) {
    static const std::map<SDL_Keycode, ui::Key> kShortcuts = {
        {SDLK_c, ui::Key::Copy}, {SDLK_x, ui::Key::Cut}, {SDLK_v, ui::Key::Paste}};
    if (const auto key = kShortcuts.find(code); key != kShortcuts.end()) ui::Stage::Instance().Press(key->second);
}

void HandleKey(SDL_Keycode code) {
    static const std::map<SDL_Keycode, Key> kKeys = {
        {SDLK_ESCAPE, Key::Escape}, {SDLK_AC_BACK, Key::Escape}, {SDLK_SPACE, Key::Space}, {SDLK_F9, Key::F9}};
    static const std::map<SDL_Keycode, ui::Key> kTypingKeys = {
        {SDLK_BACKSPACE, ui::Key::Backspace}, {SDLK_DELETE, ui::Key::Delete}, {SDLK_LEFT, ui::Key::Left},
        {SDLK_RIGHT, ui::Key::Right},         {SDLK_HOME, ui::Key::Home},     {SDLK_END, ui::Key::End},
        {SDLK_RETURN, ui::Key::Enter},        {SDLK_KP_ENTER, ui::Key::Enter}};
    if (const auto key = kKeys.find(code); key != kKeys.end()) Keyboard::Instance().Press(key->second);
    if (const auto key = kTypingKeys.find(code); key != kTypingKeys.end()) ui::Stage::Instance().Press(key->second);
}

}  // namespace

Window::Window() : mWindow(nullptr, SDL_DestroyWindow) {
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // prevents composed text from being cut after 31 bytes
    SDL_setenv("SDL_VIDEO_X11_WMCLASS", "brasswake", 0);
    SDL_setenv("SDL_VIDEO_WAYLAND_WMCLASS", "brasswake", 0);
    std::signal(SIGHUP, [](int) { isHungUp = 1; });
    if (HasDisplay()) {
        SDL_Rect room{0, 0, 1280, 720};
        SDL_GetDisplayUsableBounds(0, &room);
        mWindow.reset(SDL_CreateWindow(
            "", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, std::min(1280, room.w), std::min(720, room.h),
            SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | GraphicsDevice::WindowFlags()));
    }
    if (!mWindow)
        throw std::runtime_error(
            "There is no display to open a window on. Without one: ./run --headless --frames 60 --shot frame.png");
    SDL_DisableScreenSaver();
    mDevice = GraphicsDevice::InWindow(mWindow.get());
    // Without a graphics card, the processor draws, which is too slow for higher quality tiers.
    if (GraphicsCard::Instance().isSoftware) {
        QualitySettingManager::Instance().tierOfUnlistedDevice = QualityTypeEnum::Low;
        GraphicsCard::Instance().hasTimer = false;  // turns off the dynamic resolution: even the lowest is too slow
    }
    KeepSpeakers();
    mPicture = std::make_unique<::Picture>(*mDevice);
    Frame::Instance().OnDraw.Add(this, [this] {
        if (!IsMinimised()) mPicture->Draw();
    });
    ui::Stage::Instance().onKeyboardNeeded.Add(
        this, [](bool needed) { needed ? SDL_StartTextInput() : SDL_StopTextInput(); });
    SDL_StopTextInput();  // prevents an input method from taking keys without an input field
    Clipboard::Instance().readSystem = Guard(this, [] { return SystemClipboard(); });
    Clipboard::Instance().writeSystem =
        Guard(this, [](const std::string& text) { SDL_SetClipboardText(text.c_str()); });
}

Window::~Window() {
    mPicture.reset();
    mDevice.reset();
    mWindow.reset();
    SDL_Quit();
}

void Window::ShowError(const std::string& text) {
    std::fprintf(stderr, "%s\n", text.c_str());
    if (HasDisplay()) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Brasswake", text.c_str(), nullptr);
}

void Window::KeepSpeakers() {
    constexpr double kBetweenLooks = 3;  // seconds between checks of the sound output
    Clock::Instance().real.After(kBetweenLooks, Guard(this, &Window::KeepSpeakers));
    Mixer& mixer = Mixer::Instance();
    if (mixer.Output() && mixer.Output()->IsConnected()) return;
    mixer.SetOutput(nullptr);  // close the old output first, because there can only be one
    mixer.SetOutput(AudioOutput::Speakers());
}

bool Window::IsMinimised() const { return SDL_GetWindowFlags(mWindow.get()) & SDL_WINDOW_MINIMIZED; }

void Window::SetTitle(const std::string& title) { SDL_SetWindowTitle(mWindow.get(), title.c_str()); }

void Window::SetIcon(const Image& picture) {
    std::vector<Pixel> pixels = picture.Pixels();
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), picture.Width(), picture.Height(), 32, picture.Width() * 4,
                                           SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    if (surface) SDL_SetWindowIcon(mWindow.get(), surface.get());
}

void Window::WaitForNextFrame() {
    const int framesASecond = IsMinimised() ? 5 : FrameRate::Instance().target;
    const auto period = std::chrono::microseconds(1'000'000 / framesASecond);
    mNextFrame = std::max(mNextFrame + period, std::chrono::steady_clock::now());
    std::this_thread::sleep_until(mNextFrame);
}

bool Window::HandleInput() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) return false;
        Handle(event);
        if (event.type != SDL_MOUSEMOTION) PlaceInputMethod();
    }
    return !isHungUp;
}

void Window::PlaceInputMethod() {
    const ui::Stage& stage = ui::Stage::Instance();
    if (!stage.Focused()) return;
    int width = 0;
    SDL_GetWindowSize(mWindow.get(), &width, nullptr);
    const float scale = stage.ContentScale() * static_cast<float>(width) / static_cast<float>(mDevice->Width());
    const auto inWindow = [scale](float units) { return static_cast<int>(units * scale); };
    const Rect caret = stage.Focused()->CaretOnStage();
    const SDL_Rect place{inWindow(caret.x), inWindow(caret.y), inWindow(caret.width), inWindow(caret.height)};
    SDL_SetTextInputRect(&place);
}

void Window::Handle(const SDL_Event& event) {
    Fingers& fingers = Fingers::Instance();
    int width = 0, height = 0;  // mouse positions use these units, not pixels
    SDL_GetWindowSize(mWindow.get(), &width, &height);
    const auto onScreen = [&](float x, float y) {  // x and y are fractions of the window
        return Vector2(x * static_cast<float>(mDevice->Width()), (1 - y) * static_cast<float>(mDevice->Height()));
    };
    const auto mouse = [&](int x, int y) {
        return onScreen(static_cast<float>(x) / static_cast<float>(width),
                        static_cast<float>(y) / static_cast<float>(height));
    };
    constexpr int kMouse = 0;
    const auto finger = [&] { return static_cast<int>(event.tfinger.fingerId % 1000) + 1; };

    switch (event.type) {
        case SDL_KEYDOWN:
            if (event.key.keysym.mod & KMOD_CTRL) HandleShortcut(event.key.keysym.sym);
            else HandleKey(event.key.keysym.sym);
            break;
        case SDL_TEXTEDITING: Compose(event.edit.text); break;
        case SDL_TEXTEDITING_EXT:
            Compose(event.editExt.text);
            SDL_free(event.editExt.text);
            break;
        case SDL_TEXTINPUT: ui::Stage::Instance().Type(event.text.text); break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT) {
                MouseWheel::Instance().GiveWay();
                fingers.Down(kMouse, mouse(event.button.x, event.button.y));
            }
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID && event.motion.state & SDL_BUTTON_LMASK)
                fingers.Move(kMouse, mouse(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT)
                fingers.Up(kMouse, mouse(event.button.x, event.button.y));
            break;
        case SDL_MOUSEWHEEL:
            MouseWheel::Instance().Turn(mouse(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY);
            break;
        case SDL_FINGERDOWN: fingers.Down(finger(), onScreen(event.tfinger.x, event.tfinger.y)); break;
        case SDL_FINGERMOTION: fingers.Move(finger(), onScreen(event.tfinger.x, event.tfinger.y)); break;
        case SDL_FINGERUP: fingers.Up(finger(), onScreen(event.tfinger.x, event.tfinger.y)); break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
                SDL_GetWindowSizeInPixels(mWindow.get(), &width, &height);
                mPicture->Resize(width, height);
            }
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) SceneLoop::Instance().ApplicationPause(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) SceneLoop::Instance().ApplicationPause(false);
            break;
        default: break;
    }
}
