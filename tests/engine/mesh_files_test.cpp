/*
 * Reads one triangle from OBJ text and from a binary glTF file built in memory, and checks that
 * both give the same left-handed mesh. Gltf can also write a wrong index, which the second test
 * uses together with cut and malformed files to see that the readers throw.
 */
#include "engine/render/mesh_files.h"

#include <gtest/gtest.h>

#include <cstring>

namespace {

// All file formats contain the same triangle. A right-handed program sees it from z = 10 with corner B on the right.
constexpr const char* kObj = "v 0 0 0 1 0 0\nv 2 0 0\nv 0 1 0\nvt 0 0\nvt 1 0\nvt 0 1\nf 1/1 2/2 -1/3\n";

std::string Gltf(int lastIndex) {
    const float positions[] = {0, 0, 0, 2, 0, 0, 0, 1, 0};
    const uint16_t indices[] = {0, 1, static_cast<uint16_t>(lastIndex)};
    // Nine floats and three 16-bit indices are 36 + 6 = 42 bytes, the sizes that the JSON states.
    std::string bytes(sizeof positions + sizeof indices, '\0');
    std::memcpy(bytes.data(), positions, sizeof positions);
    std::memcpy(bytes.data() + sizeof positions, indices, sizeof indices);
    std::string json = R"({"asset":{"version":"2.0"},"scene":0,"scenes":[{"nodes":[0]}],"nodes":[{"mesh":0}],
        "meshes":[{"primitives":[{"attributes":{"POSITION":0},"indices":1}]}],"buffers":[{"byteLength":42}],
        "bufferViews":[{"buffer":0,"byteLength":36},{"buffer":0,"byteOffset":36,"byteLength":6}],
        "accessors":[{"bufferView":0,"componentType":5126,"count":3,"type":"VEC3"},
                     {"bufferView":1,"componentType":5123,"count":3,"type":"SCALAR"}]})";
    // Chunks of a binary glTF file must be multiples of 4 bytes long: the JSON is filled up with
    // spaces, the data with zeros from 42 to 44.
    json.resize((json.size() + 3) / 4 * 4, ' ');
    bytes.resize(44);
    const auto number = [](size_t value) {
        const auto small = static_cast<uint32_t>(value);
        return std::string(reinterpret_cast<const char*>(&small), 4);
    };
    // The total length counts 28 bytes besides the contents: 12 for the file header and 8 for the
    // header of each of the two chunks.
    return "glTF" + number(2) + number(28 + json.size() + bytes.size()) + number(json.size()) + "JSON" + json +
           number(bytes.size()) + std::string("BIN\0", 4) + bytes;
}

TEST(MeshFiles, AreConvertedToLeftHandedCoordinates) {
    for (const auto& mesh : {ReadObj(kObj, "a.obj"), ReadGltf(Gltf(2), "a.glb")}) {
        ASSERT_EQ(mesh->indices.size(), 3u);
        // Conversion negates x, so corner B moves from 2 to -2.
        EXPECT_EQ(mesh->bounds.least, Vector3(-2, 0, 0));
        EXPECT_EQ(mesh->bounds.most, Vector3(0, 1, 0));
        const auto corner = [&](int i) { return mesh->vertices[mesh->indices[i]].position; };
        const Vector3 front = Normalized(glm::cross(corner(1) - corner(0), corner(2) - corner(0)));
        // Mirroring alone would turn the front to -z, so the order of the corners has to be
        // reversed too. Neither file has normals; they are derived from the triangle.
        EXPECT_EQ(front, Vector3(0, 0, 1));
        EXPECT_EQ(mesh->vertices[0].normal, front);
    }
    EXPECT_EQ(ReadObj(kObj, "a.obj")->vertices[0].color, Pixel(255, 0, 0));
    // The change of material starts a second submesh, which takes both later faces.
    EXPECT_EQ(ReadObj(std::string(kObj) + "usemtl glass\nf 1 2 3\nf 3 2 1\n", "a.obj")->submeshes.size(), 2u);
}

TEST(MeshFiles, BrokenFilesAreRefused) {
    // Nothing at all, a face with two corners, indices beyond the only vertex, and indices that
    // are not numbers.
    for (const char* text : {"", "v 0 0 0\nf 1 1\n", "v 0 0 0\nf 1 2 3\n", "v 0 0 0\nf a b c\n"})
        EXPECT_THROW(ReadObj(text, "a.obj"), std::runtime_error) << text;
    EXPECT_THROW(ReadGltf(Gltf(3), "a.glb"), std::runtime_error);
    EXPECT_THROW(ReadGltf("{}", "a.gltf"), std::runtime_error);
    EXPECT_THROW(ReadGltf(Gltf(2).substr(0, 500), "a.glb"), std::runtime_error);
}

}  // namespace
