/*
 * Creates OpenGL ES 3 contexts, either through EGL without any screen or through SDL for a window.
 * Both constructors leave the context current on the calling thread and throw if they cannot
 * create it. For a window, the flags must be requested before the window is created.
 */
#include "engine/draw/graphics_context.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL.h>
#include <fmt/core.h>

#include <stdexcept>

namespace {

[[noreturn]] void Fail(const std::string& what) {
    throw std::runtime_error(
        "no OpenGL ES 3: " + what +
        ". Without a graphics card, the package libgl1-mesa-dri draws in software; ./setup installs it.");
}

// Never calls eglTerminate, because all contexts share Mesa's display.
class SurfacelessContext : public GraphicsContext {
public:
    SurfacelessContext() {
        mDisplay = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        if (mDisplay == EGL_NO_DISPLAY || !eglInitialize(mDisplay, nullptr, nullptr))
            Fail(fmt::format("EGL offers no display without a screen (error 0x{:x})", eglGetError()));
        eglBindAPI(EGL_OPENGL_ES_API);
        // EGL reads these lists as pairs of name and value up to EGL_NONE.
        const EGLint wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_NONE};
        EGLConfig config = nullptr;
        EGLint count = 0;
        eglChooseConfig(mDisplay, wanted, &config, 1, &count);
        const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 0, EGL_NONE};
        // Without a matching config it passes null, which succeeds only where the driver supports
        // contexts without a config.
        mContext = eglCreateContext(mDisplay, count ? config : nullptr, EGL_NO_CONTEXT, version);
        // There is no surface to draw to, so all drawing has to go into framebuffer objects.
        if (mContext == EGL_NO_CONTEXT || !eglMakeCurrent(mDisplay, EGL_NO_SURFACE, EGL_NO_SURFACE, mContext))
            Fail(fmt::format("EGL makes no context (error 0x{:x})", eglGetError()));
    }

    ~SurfacelessContext() override {
        // A context that is still current would not be destroyed until it is released.
        eglMakeCurrent(mDisplay, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(mDisplay, mContext);
    }

private:
    EGLDisplay mDisplay = EGL_NO_DISPLAY;
    EGLContext mContext = EGL_NO_CONTEXT;
};

// Doesn't own the window, which must outlive this context because Show uses it.
class WindowContext : public GraphicsContext {
public:
    explicit WindowContext(SDL_Window* window) : mWindow(window), mContext(SDL_GL_CreateContext(window)) {
        if (!mContext) Fail(SDL_GetError());
        // Makes Show wait for the display's refresh. It applies to the current context, so it must
        // follow the creation.
        SDL_GL_SetSwapInterval(1);
    }
    ~WindowContext() override { SDL_GL_DeleteContext(mContext); }
    bool HasWindow() const override { return true; }
    void Show() override { SDL_GL_SwapWindow(mWindow); }

private:
    SDL_Window* mWindow;
    SDL_GLContext mContext;
};

}  // namespace

std::unique_ptr<GraphicsContext> GraphicsContext::WithoutDisplay() { return std::make_unique<SurfacelessContext>(); }

std::unique_ptr<GraphicsContext> GraphicsContext::InWindow(SDL_Window* window) {
    return std::make_unique<WindowContext>(window);
}

uint32_t GraphicsContext::WindowFlags() {
    // SDL reads the hint and the attributes when it creates the window and the context; setting
    // them later has no effect on those.
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    return SDL_WINDOW_OPENGL;
}
