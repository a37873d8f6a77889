// The graphics card and its features. Empty before the first GraphicsDevice.
#pragma once

#include <string>

#include "base/singleton.h"

struct GraphicsCard : Singleton<GraphicsCard> {
    void Ask();  // reads them from the current context

    std::string name;         // of the card, or of Mesa's software renderer
    std::string version;      // of OpenGL ES, with the driver's version
    int shaderLevel = 0;      // 30 for OpenGL ES 3.0, 31, 32
    bool isSoftware = false;  // there is no card, so the processor draws

    int memory = 0;  // MB of dedicated memory; 0 if unknown

    int renderTargets = 0;  // at a time
    int writableImages = 0;
    // Maximum number of buffers accessible to this type of shader.
    int vertexBuffers = 0, fragmentBuffers = 0, computeBuffers = 0;
    int largestTexture = 0;
    int mostSamples = 1, mostFloatSamples = 0;  // per pixel; 0: floating-point targets are unsupported
    int mostAnisotropy = 1;

    bool hasComputeShaders = false;
    bool hasTimer = false;
    bool hasASTC = false;  // compressed textures
    bool hasSparseTextures = false;
    bool has16BitTextures = false;  // normalised; floating-point textures are always supported
};
