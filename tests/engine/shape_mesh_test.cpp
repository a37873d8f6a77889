/*
 * Checks the meshes built from text descriptions by comparing their signed volume with the value
 * from geometry. One number thus reveals missing faces, faces turned inwards and wrong sizes.
 * Normals and the rejection of bad descriptions are checked as well.
 */
#include "engine/render/shape_mesh.h"

#include <gtest/gtest.h>

#include <cmath>

// The volume is positive only for a closed shape whose faces all point outwards.
static float Volume(const Mesh& mesh) {
    // Adds up the tetrahedra between the origin and each triangle. Parts outside the shape cancel
    // out, so the place of the shape does not matter.
    float volume = 0;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vector3 a = mesh.vertices[mesh.indices[i]].position, b = mesh.vertices[mesh.indices[i + 1]].position,
                      c = mesh.vertices[mesh.indices[i + 2]].position;
        volume += glm::dot(a, glm::cross(b, c)) / 6;
    }
    return volume;
}

TEST(ShapeMesh, ShapesAreClosedAndFaceOutwards) {
    // For example, the copied box gives 3 copies * 1 * 2 (the y scale) = 6, and the cone gives a
    // third of the cylinder, 37.7 / 3 = 12.6.
    const std::pair<const char*, float> cases[] = {
        {"box { at = (5, 1, 0), size = (2, 3, 4) }", 24},
        {"box { at = (5, 1, 0), size = (2, 3, 4), mirror = true }", 48},
        {"box { size = (1, 1, 1), copies = 3, step = (2, 0, 0), euler = (10, 20, 30), scale = (1, 2, 1) }", 6},
        {"cylinder { radius = 2, height = 3, sides = 64 }", 37.6f},
        {"cylinder { radius = 2, top = 0, height = 3, sides = 64 }", 12.5f},
        {"sphere { radius = 1, sides = 40, rings = 40 }", 4.16f},
        {"prism { outline = [ (0, 0), (0, 2), (2, 2), (2, 0) ], height = 3 }", 12},
        {"hull { sections = [ { z = 0, points = [ (0, 0), (1, 1) ] }, { z = 4, points = [ (0, 0), (1, 1) ] } ] }", 4},
    };
    for (const auto& [shape, volume] : cases) {
        const auto mesh = ReadShapes("Mesh { " + std::string(shape) + " }", "test.mesh");
        // The 2% leave room for round shapes, whose flat faces enclose slightly less than the
        // ideal body.
        EXPECT_NEAR(Volume(*mesh), volume, volume * 0.02f) << shape;
        for (const MeshVertex& vertex : mesh->vertices) EXPECT_NEAR(glm::length(vertex.normal), 1, 1e-3);
    }
    EXPECT_THROW(ReadShapes("Mesh { hull { sections = [ { z = 0, points = [ (0, 0) ] } ] } }", "test.mesh"),
                 std::runtime_error);
    EXPECT_THROW(ReadShapes("Mesh { cone { } }", "test.mesh"), std::runtime_error);
}
