// The graphics card and its features. Empty before the first GraphicsDevice.
#pragma once

#include <string>

#include "base/singleton.h"

struct GraphicsCard : Singleton<GraphicsCard> {
    void Ask();  // reads all values from the current OpenGL context

    std::string name;         // of the card, or of Mesa's software renderer
    std::string version;      // of OpenGL ES and the driver
    int shaderLevel = 0;      // version of OpenGL ES times ten: 30, 31 or 32
    bool isSoftware = false;  // the processor draws, because there is no card

    int memory = 0;  // MB of dedicated memory; 0 if unknown

    int renderTargets = 0;  // maximum number of simultaneous render targets
    int writableImages = 0;
    // Maximum number of buffers that this type of shader can use.
    int vertexBuffers = 0, fragmentBuffers = 0, computeBuffers = 0;
    int largestTexture = 0;
    int mostSamples = 1, mostFloatSamples = 0;  // maximum samples per pixel; 0: no floating-point targets
    int mostAnisotropy = 1;

    bool hasComputeShaders = false;
    bool hasTimer = false;
    bool hasASTC = false;  // supports textures with ASTC compression
    bool hasSparseTextures = false;
    // Supports 16 bits per channel in normalised textures; floating-point textures are always supported.
    bool has16BitTextures = false;
};
