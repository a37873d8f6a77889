/*
 * Computes flat normals and bounds from the triangles of a mesh. Flatten changes neither bounds
 * nor version, so Update has to follow it.
 */
#include "engine/render/mesh.h"

Bounds Transformed(const Bounds& bounds, const Matrix& matrix) {
    if (bounds.IsEmpty()) return {};
    const Vector3 center(matrix * Vector4(bounds.Center(), 1));
    // Absolute values let the reaches of the three axes add up instead of cancelling out. A box
    // with extents (1, 1, 0), turned by 45 degrees around z, reaches 0.71 + 0.71 = 1.41 along x.
    const glm::mat3 reach(glm::abs(matrix[0]), glm::abs(matrix[1]), glm::abs(matrix[2]));
    const Vector3 extents = reach * bounds.Extents();
    return {center - extents, center + extents};
}

void Mesh::Flatten() {
    std::vector<MeshVertex> flat;
    flat.reserve(indices.size());
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        MeshVertex corners[3] = {vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]};
        const Vector3 normal = Normalized(
            glm::cross(corners[1].position - corners[0].position, corners[2].position - corners[0].position));
        for (MeshVertex& corner : corners) {
            corner.normal = normal;
            flat.push_back(corner);
        }
    }
    vertices = std::move(flat);
    for (uint32_t i = 0; i < indices.size(); ++i) indices[i] = i;
}

void Mesh::Update() {
    bounds = {};
    for (const MeshVertex& vertex : vertices) bounds.Add(vertex.position);
    if (submeshes.empty()) submeshes.push_back({0, static_cast<uint32_t>(indices.size())});
    ++version;
}
