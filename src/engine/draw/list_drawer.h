// Draws a DrawList on the graphics card.
#pragma once

#include "engine/draw/draw_list.h"
#include "engine/draw/shader_program.h"

class TextureCache;
struct DrawCounters;

class ListDrawer {
public:
    // Needs a current OpenGL context, as do the destructor and Draw.
    ListDrawer();
    ~ListDrawer();
    // A copy would delete the same OpenGL objects twice.
    ListDrawer(const ListDrawer&) = delete;
    ListDrawer& operator=(const ListDrawer&) = delete;

    // Expects the framebuffer and a viewport of this size to be set already.
    void Draw(const DrawList& list, int width, int height, TextureCache& textures, DrawCounters& counters);

private:
    void DrawOneBatch(const DrawBatch& batch, const Rect& clip, int height, TextureCache& textures);

    ShaderProgram mProgram;
    unsigned mArray = 0, mVertices = 0, mIndices = 0;
};
