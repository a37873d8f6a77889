// The places at which one draw call draws copies of a mesh.
#pragma once

#include "base/names.h"
#include "engine/render/graphics_buffer.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"

ENUM(ShadowCastingMode, Off, On)

struct Instances {
    std::shared_ptr<GraphicsBuffer> places;  // for each instance the first three rows of its matrix, and optional data
    size_t count = 0;
    // Draw arguments written by a kernel, used instead of `count`: index count, instance count, first index, base
    // vertex and 0.
    std::shared_ptr<GraphicsBuffer> arguments;
    Bounds bounds;            // of all instances, in world space
    ShaderValues properties;  // override the material's values

    void SetReceivesShadows(bool receives) { properties.Set("_ReceiveShadows", receives ? 1.0f : 0.0f); }
};
