// Copies of meshes on the graphics card, updated after changes and freed with the original.
#pragma once

#include <memory>
#include <unordered_map>

#include "engine/render/mesh.h"

class MeshCache {
public:
    // The first three rows of an object's matrix.
    struct Placed {
        Vector4 rows[3];
    };

    MeshCache();
    ~MeshCache();
    MeshCache(const MeshCache&) = delete;
    MeshCache& operator=(const MeshCache&) = delete;

    void SetPlaces(const std::vector<Placed>& places);
    void Draw(const std::shared_ptr<Mesh>& mesh, const Submesh& part, size_t firstPlace, size_t count);
    // `places` is an OpenGL buffer with the transforms of the instances. Draws `count` instances if `arguments` is 0.
    // Otherwise, `arguments` is an OpenGL buffer with the arguments of the draw call.
    void DrawAt(const std::shared_ptr<Mesh>& mesh, const Submesh& part, unsigned places, size_t stride, size_t count,
                unsigned arguments);
    void FreeUnused();

private:
    struct Entry {
        std::weak_ptr<Mesh> mesh;
        unsigned array = 0, vertices = 0, indices = 0;
        uint32_t version = 0;
    };
    void Bind(const std::shared_ptr<Mesh>& mesh, unsigned places, size_t stride, size_t firstPlace);
    static void Upload(Entry& entry, const Mesh& mesh);
    static void Free(Entry& entry);

    std::unordered_map<const Mesh*, Entry> mEntries;
    unsigned mPlaces = 0;
};
