// The graphics card's features, unknown until the first GraphicsDevice is created.
#pragma once

#include <string>

#include "base/singleton.h"

struct GraphicsCard : Singleton<GraphicsCard> {
    void Ask();  // reads all values from the current OpenGL context

    std::string name;
    std::string version;      // of OpenGL ES and the driver
    int shaderLevel = 0;      // OpenGL ES version times ten: 30, 31 or 32
    bool isSoftware = false;  // the processor draws instead of a card

    int memory = 0;  // MB; 0 if unknown

    int renderTargets = 0;  // maximum simultaneous render targets
    int writableImages = 0;
    // Maximum buffers per type of shader.
    int vertexBuffers = 0, fragmentBuffers = 0, computeBuffers = 0;
    int largestTexture = 0;
    // Maximum samples per pixel. mostFloatSamples is 0 if there are no floating-point render targets.
    int mostSamples = 1, mostFloatSamples = 0;
    int mostAnisotropy = 1;

    bool hasComputeShaders = false;
    bool hasTimer = false;
    bool hasASTC = false;
    bool hasSparseTextures = false;
    bool has16BitTextures = false;  // supports GL_EXT_texture_norm16
};
