#include "engine/render/mesh.h"

Bounds Transformed(const Bounds& bounds, const Matrix& matrix) {
    Bounds moved;
    if (bounds.IsEmpty()) return moved;
    for (int corner = 0; corner < 8; ++corner) {
        const Vector3 point(corner & 1 ? bounds.most.x : bounds.least.x, corner & 2 ? bounds.most.y : bounds.least.y,
                            corner & 4 ? bounds.most.z : bounds.least.z);
        moved.Add(Vector3(matrix * Vector4(point, 1)));
    }
    return moved;
}

void Mesh::Update() {
    bounds = {};
    for (const MeshVertex& vertex : vertices) bounds.Add(vertex.position);
    if (submeshes.empty()) submeshes.push_back({0, static_cast<uint32_t>(indices.size())});
    ++version;
}
