/*
 * Turns the text of an ".obj" file into a mesh. Read goes through the lines once and collects
 * positions, colours, normals and texture coordinates in lists. A face looks up its corners in
 * them, so it can use only what stands above it, and adds vertices and triangles to the mesh. Each
 * "usemtl" line closes the current submesh. A bad face ends the reading with an exception that
 * names the line.
 */
#include <array>
#include <charconv>
#include <map>
#include <sstream>

#include <fmt/core.h>

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/render/mesh.h"
#include "engine/render/mesh_files.h"

namespace {

class ObjReader {
public:
    explicit ObjReader(const std::string& path) : mPath(path) {}

    std::shared_ptr<Mesh> Read(const std::string& text) {
        std::istringstream lines(text);
        for (std::string line; std::getline(lines, line); ++mLine) {
            std::istringstream words(line);
            std::string kind;
            // An empty line leaves `kind` empty. It is skipped like lines of an unknown kind.
            words >> kind;
            if (kind == "v") ReadPosition(words);
            else if (kind == "vn") mNormals.push_back(ReadVector(words) * Vector3(-1, 1, 1));
            else if (kind == "vt") mUvs.push_back({ReadVector(words)});
            else if (kind == "f") ReadFace(words);
            else if (kind == "usemtl") BeginPart();
        }
        // Closes the last part, which no "usemtl" line follows.
        BeginPart();
        if (mMesh->indices.empty()) throw std::runtime_error(mPath + " holds no faces");
        // Flatten keeps the number and order of the indices, so the submeshes still fit.
        if (mNormals.empty()) mMesh->Flatten();
        mMesh->Update();
        return mMesh;
    }

private:
    [[noreturn]] void Fail(const char* what) const {
        throw std::runtime_error(fmt::format("{}, line {}: {}", mPath, mLine, what));
    }

    static Vector3 ReadVector(std::istringstream& words) {
        Vector3 vector(0);
        words >> vector.x >> vector.y >> vector.z;
        return vector;
    }

    // Reverses x and the winding order, because files are right-handed with counter-clockwise front faces.
    void ReadPosition(std::istringstream& words) {
        mPositions.push_back(ReadVector(words) * Vector3(-1, 1, 1));
        Color color;
        // The colour after a position is optional. A failed read may already have changed some
        // channels, so the whole colour is reset.
        if (!(words >> color.r >> color.g >> color.b)) color = {};
        mColors.push_back(Pixel(color));
    }

    // Without new faces since the last call, `end` equals mPartStart and no empty submesh is
    // added.
    void BeginPart() {
        const auto end = static_cast<uint32_t>(mMesh->indices.size());
        if (end > mPartStart) mMesh->submeshes.push_back({mPartStart, end - mPartStart});
        mPartStart = end;
    }

    void ReadFace(std::istringstream& words) {
        std::vector<uint32_t> corners;
        for (std::string word; words >> word;) corners.push_back(Corner(word));
        if (corners.size() < 3) Fail("a face with fewer than three corners");
        // Splits the face into a fan around its first corner, with the other two swapped to
        // reverse the winding: corners 0 1 2 3 become the triangles 0 2 1 and 0 3 2.
        for (size_t i = 1; i + 1 < corners.size(); ++i)
            for (const uint32_t corner : {corners[0], corners[i + 1], corners[i]}) mMesh->indices.push_back(corner);
    }

    // Reads "position/uv/normal". Indices start at 1; negative ones count from the end.
    uint32_t Corner(const std::string& word) {
        std::array<int, 3> numbers{};
        const char* place = word.data();
        const char* const end = place + word.size();
        for (int& number : numbers) {
            // Without digits, from_chars changes neither the number nor the place, so "7//3" gives
            // 7, 0 and 3, and 0 means that there are no texture coordinates.
            place = std::from_chars(place, end, number).ptr;
            if (place == end || *place != '/') break;
            ++place;
        }
        const auto [found, isNew] = mCorners.try_emplace(numbers, static_cast<uint32_t>(mMesh->vertices.size()));
        if (isNew) {
            MeshVertex vertex;
            vertex.position = At(mPositions, numbers[0]);
            vertex.color = At(mColors, numbers[0]);
            // Turns the vertical coordinate upside down: 0.25 becomes 0.75.
            if (numbers[1]) vertex.uv = {At(mUvs, numbers[1]).x, 1 - At(mUvs, numbers[1]).y};
            if (numbers[2]) vertex.normal = At(mNormals, numbers[2]);
            mMesh->vertices.push_back(vertex);
        }
        return found->second;
    }

    template <class T>
    const T& At(const std::vector<T>& list, int number) const {
        // In a list of 8, the number 1 gives index 0, -1 gives 7 and -8 gives 0, while -9 gives -1
        // and fails.
        const int64_t index = number > 0 ? number - 1 : static_cast<int64_t>(list.size()) + number;
        if (number == 0 || index < 0 || index >= static_cast<int64_t>(list.size()))
            Fail("a corner that does not exist");
        return list[static_cast<size_t>(index)];
    }

    // Only a reference, so the path has to outlive the reader.
    const std::string& mPath;
    int mLine = 1;
    uint32_t mPartStart = 0;
    std::vector<Vector3> mPositions, mNormals, mUvs;
    std::vector<Pixel> mColors;
    std::map<std::array<int, 3>, uint32_t> mCorners;
    std::shared_ptr<Mesh> mMesh = std::make_shared<Mesh>();
};

}  // namespace

std::shared_ptr<Mesh> ReadObj(const std::string& bytes, const std::string& path) { return ObjReader(path).Read(bytes); }

GATHERED(Assets& assets) { assets.AddLoader(".obj", ReadObj); }
