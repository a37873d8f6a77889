// What draws, and what it can do. Empty before the first GraphicsDevice.
#pragma once

#include <string>

#include "base/singleton.h"

struct GraphicsCard : Singleton<GraphicsCard> {
    void Ask();  // the one behind the current context

    std::string name;         // the card's, or Mesa's processor
    std::string version;      // of OpenGL ES, with the driver's
    int shaderLevel = 0;      // 30 for OpenGL ES 3.0, 31, 32
    bool isSoftware = false;  // there is no card, and every pixel costs the processor

    int memory = 0;  // MB of its own; 0 where the driver does not tell

    int renderTargets = 0;  // at a time
    int writableImages = 0;
    int vertexBuffers = 0, fragmentBuffers = 0, computeBuffers = 0;  // that a shader of the kind can read and write
    int largestTexture = 0;
    int mostSamples = 1, mostFloatSamples = 0;  // a pixel; 0: it cannot draw into floats
    int mostAnisotropy = 1;

    bool hasComputeShaders = false;
    bool hasTimer = false;
    bool hasASTC = false;  // compressed textures
    bool hasSparseTextures = false;
    bool has16BitTextures = false;  // normalised, not floats, which every one has
};
