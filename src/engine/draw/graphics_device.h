// Draws with OpenGL ES 3, in a window, or into memory without a display.
#pragma once

#include <memory>

#include "engine/draw/draw_list.h"

struct SDL_Window;
class FrameTimer;
class GraphicsContext;
class ListDrawer;
class TextureCache;

struct DrawCounters {  // counted since the last BeginFrame
    int drawCalls = 0;
    int triangles = 0;
    int uploads = 0;  // uploaded images and parts of images
};

class GraphicsDevice {
public:
    // WithoutDisplay and InWindow throw if OpenGL ES 3 is unavailable.
    static std::unique_ptr<GraphicsDevice> WithoutDisplay(int width, int height);
    // The window must come from SDL_CreateWindow(…, WindowFlags()).
    static std::unique_ptr<GraphicsDevice> InWindow(SDL_Window* window);
    static uint32_t WindowFlags();
    ~GraphicsDevice();

    int Width() const { return mFrame->Width(); }  // in pixels
    int Height() const { return mFrame->Height(); }
    void Resize(int width, int height);

    void BeginFrame(const Color& background = {0, 0, 0, 1});
    void Draw(const DrawList& list);
    void EndFrame();  // shows the frame in the window

    std::shared_ptr<Image> BlurredFrame();  // a small copy of the frame so far
    std::shared_ptr<Image> ReadFrame();
    std::shared_ptr<Image> Read(const std::shared_ptr<Image>& renderTarget);

    const DrawCounters& Counters() const { return mCounters; }

    // For code that draws into the frame before the UI.
    const std::shared_ptr<Image>& FrameTarget() const { return mFrame; }
    TextureCache& Textures() { return *mTextures; }
    void Count(size_t triangles) {
        ++mCounters.drawCalls;
        mCounters.triangles += static_cast<int>(triangles);
    }

private:
    explicit GraphicsDevice(std::unique_ptr<GraphicsContext> context, int width, int height);

    // Must be the first member: the others' destructors need it.
    std::unique_ptr<GraphicsContext> mContext;
    std::unique_ptr<TextureCache> mTextures;
    std::unique_ptr<ListDrawer> mLists;
    std::unique_ptr<FrameTimer> mTimer;
    std::shared_ptr<Image> mFrame;  // a render target
    DrawCounters mCounters;
};
