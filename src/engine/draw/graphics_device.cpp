/*
 * Draws frames into an offscreen render target and, if there is a window, copies each finished
 * frame there. A frame runs from BeginFrame through any number of Draw calls to EndFrame. The
 * texture cache supplies the framebuffer for each render target, and the counters restart with
 * each frame. Finished or partial frames can also be blurred or read back into memory.
 */
#include "engine/draw/graphics_device.h"

#include <GLES3/gl32.h>
#include <SDL.h>

#include <algorithm>

#include "engine/draw/frame_timing.h"
#include "engine/draw/graphics_card.h"
#include "engine/draw/graphics_context.h"
#include "engine/draw/list_drawer.h"
#include "engine/draw/texture_cache.h"

std::unique_ptr<GraphicsDevice> GraphicsDevice::WithoutDisplay(int width, int height) {
    // The constructor is private, so std::make_unique cannot call it.
    return std::unique_ptr<GraphicsDevice>(new GraphicsDevice(GraphicsContext::WithoutDisplay(), width, height));
}

std::unique_ptr<GraphicsDevice> GraphicsDevice::InWindow(SDL_Window* window) {
    auto context = GraphicsContext::InWindow(window);
    int width = 0, height = 0;
    // On high-density displays the window has more pixels than its nominal size tells.
    SDL_GL_GetDrawableSize(window, &width, &height);
    return std::unique_ptr<GraphicsDevice>(new GraphicsDevice(std::move(context), width, height));
}

uint32_t GraphicsDevice::WindowFlags() { return GraphicsContext::WindowFlags(); }

GraphicsDevice::GraphicsDevice(std::unique_ptr<GraphicsContext> context, int width, int height)
    : mContext(std::move(context)),
      mTextures(std::make_unique<TextureCache>()),
      mLists(std::make_unique<ListDrawer>()),
      mTimer(std::make_unique<FrameTimer>()),
      mFrame(Image::RenderTarget(width, height)) {
    // Needs a current context, which the first member has created by now.
    GraphicsCard::Instance().Ask();
}

// Defined here because the header only declares the members' types, and their destruction needs
// the full definitions.
GraphicsDevice::~GraphicsDevice() = default;

void GraphicsDevice::Resize(int width, int height) {
    // A new target starts without the old frame's content, so an unchanged size keeps the present
    // one.
    if (width != Width() || height != Height()) mFrame = Image::RenderTarget(width, height);
}

void GraphicsDevice::BeginFrame(const Color& background) {
    mTimer->Begin();
    mCounters = {};
    mTextures->uploads = 0;
    glBindFramebuffer(GL_FRAMEBUFFER, mTextures->Framebuffer(mFrame));
    glViewport(0, 0, Width(), Height());
    glClearColor(background.r, background.g, background.b, background.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void GraphicsDevice::Draw(const DrawList& list) {
    // Other code may have bound another framebuffer or viewport since BeginFrame.
    glBindFramebuffer(GL_FRAMEBUFFER, mTextures->Framebuffer(mFrame));
    glViewport(0, 0, Width(), Height());
    mLists->Draw(list, Width(), Height(), *mTextures, mCounters);
    mCounters.uploads = mTextures->uploads;
}

void GraphicsDevice::EndFrame() {
    // Ends the measurement before the copy to the window; without a window, Shown isn't called
    // again below.
    mTimer->End();
    mTextures->FreeUnused();
    if (!mContext->HasWindow()) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, mTextures->Framebuffer(mFrame));
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
    mContext->Show();
    mTimer->Shown();
}

std::shared_ptr<Image> GraphicsDevice::BlurredFrame() {
    std::shared_ptr<Image> from = mFrame;
    // Repeated halving and enlarging with linear filtering spreads each pixel over its
    // surroundings. A frame of 800 x 600 shrinks to 25 x 18 and grows back to 200 x 150, a quarter
    // of each side.
    for (const int share : {2, 4, 8, 16, 32, 16, 8, 4}) {
        // The lower limit of 1 keeps small frames from asking for an empty target, which would
        // throw.
        const auto to = Image::RenderTarget(std::max(Width() / share, 1), std::max(Height() / share, 1));
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, mTextures->Framebuffer(to));
        glBindFramebuffer(GL_READ_FRAMEBUFFER, mTextures->Framebuffer(from));
        glBlitFramebuffer(0, 0, from->Width(), from->Height(), 0, 0, to->Width(), to->Height(), GL_COLOR_BUFFER_BIT,
                          GL_LINEAR);
        from = to;
    }
    return from;
}

std::shared_ptr<Image> GraphicsDevice::ReadFrame() { return Read(mFrame); }

std::shared_ptr<Image> GraphicsDevice::Read(const std::shared_ptr<Image>& renderTarget) {
    const int width = renderTarget->Width(), height = renderTarget->Height();
    auto image = std::make_shared<Image>(width, height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, mTextures->Framebuffer(renderTarget));
    // Waits until the card has finished drawing, so it is slow within a frame. Rows of four-byte
    // pixels need no padding under OpenGL's default alignment.
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, &image->At(0, 0));
    // Turns the image upside down, because OpenGL's first row is the bottom one.
    for (int row = 0; row < height / 2; ++row)
        std::swap_ranges(&image->At(0, row), &image->At(0, row) + width, &image->At(0, height - 1 - row));
    return image;
}
