// An OpenGL ES 3 context, current on this thread while it exists.
#pragma once

#include <cstdint>
#include <memory>

struct SDL_Window;

class GraphicsContext {
public:
    virtual ~GraphicsContext() = default;
    virtual bool HasWindow() const { return false; }
    virtual void Show() {}  // shows the content of framebuffer 0

    static std::unique_ptr<GraphicsContext> WithoutDisplay();
    static std::unique_ptr<GraphicsContext> InWindow(SDL_Window* window);
    static uint32_t WindowFlags();
};
