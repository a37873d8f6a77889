// Draws the scenes, and the UI over them.
#pragma once

#include "engine/draw/graphics_device.h"
#include "engine/render/scene_renderer.h"

class Picture {
public:
    explicit Picture(GraphicsDevice& device);

    void Resize(int width, int height);
    void Draw();
    void Save(const std::string& file);

private:
    GraphicsDevice& mDevice;
    SceneRenderer mScenes;
};
