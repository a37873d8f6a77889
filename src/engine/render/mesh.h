// Triangles in memory, uploaded when the version changes.
#pragma once

#include <vector>

#include "engine/assets/asset.h"
#include "engine/draw/image.h"
#include "engine/math.h"

struct Bounds {
    Vector3 least{1e30f}, most{-1e30f};

    bool IsEmpty() const { return least.x > most.x; }
    void Add(const Vector3& point) { least = glm::min(least, point), most = glm::max(most, point); }
    Vector3 Center() const { return (least + most) * 0.5f; }
    Vector3 Size() const { return most - least; }
    Vector3 Extents() const { return Size() * 0.5f; }
};

Bounds Transformed(const Bounds& bounds, const Matrix& matrix);

struct MeshVertex {
    Vector3 position{0}, normal{0, 1, 0};
    Vector2 uv{0};
    Pixel color{255, 255, 255};
};

struct Submesh {
    uint32_t firstIndex = 0, indexCount = 0;
};

struct Mesh : Asset {
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;  // front faces are clockwise
    std::vector<Submesh> submeshes;
    Bounds bounds;
    uint32_t version = 0;

    void Flatten();  // gives each triangle its own vertices with its normal
    void Update();   // call it after changes: sets bounds and version, and adds a submesh if there is none
};
