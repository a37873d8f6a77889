// The graphics card and its features. Empty before the first GraphicsDevice.
#pragma once

#include <string>

#include "base/singleton.h"

struct GraphicsCard : Singleton<GraphicsCard> {
    void Ask();  // reads all values from the current OpenGL context

    std::string name;         // name of the card, or of Mesa's software renderer
    std::string version;      // version of OpenGL ES, with the driver's version
    int shaderLevel = 0;      // version of OpenGL ES times ten: 30, 31 or 32
    bool isSoftware = false;  // there is no card, so the processor draws

    int memory = 0;  // MB of dedicated memory; 0 if unknown

    int renderTargets = 0;  // maximum number of render targets in use at the same time
    int writableImages = 0;
    // Maximum number of buffers accessible to this type of shader.
    int vertexBuffers = 0, fragmentBuffers = 0, computeBuffers = 0;
    int largestTexture = 0;
    int mostSamples = 1, mostFloatSamples = 0;  // maximum samples per pixel; 0: floating-point targets are unsupported
    int mostAnisotropy = 1;

    bool hasComputeShaders = false;
    bool hasTimer = false;
    bool hasASTC = false;  // whether the card can use textures with ASTC compression
    bool hasSparseTextures = false;
    // Whether normalised textures can have 16 bits per channel; floating-point textures are always supported.
    bool has16BitTextures = false;
};
