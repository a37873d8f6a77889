// The many places of a loose mesh, which one draw covers.
#pragma once

#include "base/names.h"
#include "engine/render/graphics_buffer.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"

ENUM(ShadowCastingMode, Off, On)

struct Instances {
    std::shared_ptr<GraphicsBuffer> places;  // each row begins with the first three rows of a matrix
    size_t count = 0;
    // In place of the count and the part of the mesh, for what a kernel has counted. Five words: indices, instances,
    // first index, base vertex and 0.
    std::shared_ptr<GraphicsBuffer> arguments;
    Bounds bounds;            // in the world, around all of them
    ShaderValues properties;  // before those of the material

    void SetReceivesShadows(bool receives) { properties.Set("_ReceiveShadows", receives ? 1.0f : 0.0f); }
};
