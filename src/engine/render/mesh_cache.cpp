/*
 * Draws meshes from OpenGL buffers, which are filled at the first draw and again when the version
 * of the mesh differs from the uploaded one. Draw and DrawAt both go through Bind, which finds or
 * renews the entry of the mesh and points the instance attributes at the buffer with the
 * transforms. Draw takes these from mPlaces, so SetPlaces has to come first. Entries hold weak
 * pointers and do not keep meshes alive; FreeUnused removes those whose mesh is gone.
 */
#include "engine/render/mesh_cache.h"

#include <GLES3/gl32.h>

namespace {

// OpenGL takes offsets into a bound buffer in the form of pointers.
const void* At(size_t offset) { return reinterpret_cast<const void*>(offset); }

template <class T>
void Fill(unsigned kind, const std::vector<T>& items, unsigned use) {
    glBufferData(kind, static_cast<GLsizeiptr>(items.size() * sizeof(T)), items.data(), use);
}

// firstIndex counts indices, but OpenGL wants bytes: index 6 is at byte 24.
void DrawPart(const Submesh& part, size_t count) {
    glDrawElementsInstanced(GL_TRIANGLES, static_cast<GLsizei>(part.indexCount), GL_UNSIGNED_INT,
                            At(size_t{part.firstIndex} * sizeof(uint32_t)), static_cast<GLsizei>(count));
}

}  // namespace

MeshCache::MeshCache() { glGenBuffers(1, &mPlaces); }

MeshCache::~MeshCache() {
    for (auto& [mesh, entry] : mEntries) Free(entry);
    glDeleteBuffers(1, &mPlaces);
}

// OpenGL ignores the name 0 when deleting, so entries without an upload can be freed too.
void MeshCache::Free(Entry& entry) {
    glDeleteVertexArrays(1, &entry.array);
    glDeleteBuffers(1, &entry.vertices);
    glDeleteBuffers(1, &entry.indices);
    entry = {};
}

void MeshCache::Upload(Entry& entry, const Mesh& mesh) {
    if (!entry.array) {
        glGenVertexArrays(1, &entry.array);
        glGenBuffers(1, &entry.vertices);
        glGenBuffers(1, &entry.indices);
    }
    glBindVertexArray(entry.array);
    glBindBuffer(GL_ARRAY_BUFFER, entry.vertices);
    Fill(GL_ARRAY_BUFFER, mesh.vertices, GL_STATIC_DRAW);
    // The vertex array remembers this binding, so it has to be bound before.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, entry.indices);
    Fill(GL_ELEMENT_ARRAY_BUFFER, mesh.indices, GL_STATIC_DRAW);
    const auto attribute = [](unsigned index, int count, unsigned type, size_t offset) {
        glEnableVertexAttribArray(index);
        // Only bytes are normalized: 255 arrives in the shader as 1.
        glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, sizeof(MeshVertex), At(offset));
    };
    attribute(0, 3, GL_FLOAT, offsetof(MeshVertex, position));
    attribute(1, 3, GL_FLOAT, offsetof(MeshVertex, normal));
    attribute(2, 2, GL_FLOAT, offsetof(MeshVertex, uv));
    attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(MeshVertex, color));
    // These three attributes take the rows of an object's matrix and advance once per instance,
    // not per vertex. Bind sets their pointers.
    for (unsigned row = 4; row < 7; ++row) {
        glEnableVertexAttribArray(row);
        glVertexAttribDivisor(row, 1);
    }
    entry.version = mesh.version;
}

void MeshCache::SetPlaces(const std::vector<Placed>& places) {
    glBindBuffer(GL_ARRAY_BUFFER, mPlaces);
    Fill(GL_ARRAY_BUFFER, places, GL_STREAM_DRAW);
}

void MeshCache::Bind(const std::shared_ptr<Mesh>& mesh, unsigned places, size_t stride, size_t firstPlace) {
    Entry& entry = mEntries[mesh.get()];
    if (entry.mesh.expired()) {  // the entry is new, or belongs to a deleted mesh that had this address
        // Also sets the array to 0, which forces an upload below even if the new mesh has the same
        // version as the old one.
        Free(entry);
        entry.mesh = mesh;
    }
    if (!entry.array || entry.version != mesh->version) Upload(entry, *mesh);
    glBindVertexArray(entry.array);
    glBindBuffer(GL_ARRAY_BUFFER, places);
    // The start is part of the pointers, so they are set for each draw. With a stride of 48 bytes
    // and firstPlace 2, the rows begin at bytes 96, 112 and 128.
    for (unsigned row = 0; row < 3; ++row)
        glVertexAttribPointer(4 + row, 4, GL_FLOAT, false, static_cast<GLsizei>(stride),
                              At(firstPlace * stride + row * sizeof(Vector4)));
}

void MeshCache::Draw(const std::shared_ptr<Mesh>& mesh, const Submesh& part, size_t firstPlace, size_t count) {
    Bind(mesh, mPlaces, sizeof(Placed), firstPlace);
    DrawPart(part, count);
}

void MeshCache::DrawAt(const std::shared_ptr<Mesh>& mesh, const Submesh& part, unsigned places, size_t stride,
                       size_t count, unsigned arguments) {
    Bind(mesh, places, stride, 0);
    // With a buffer of arguments, the range of indices and the number of instances come from
    // there, and `part` and `count` are ignored.
    if (!arguments) return DrawPart(part, count);
    glBindBuffer(GL_DRAW_INDIRECT_BUFFER, arguments);
    glDrawElementsIndirect(GL_TRIANGLES, GL_UNSIGNED_INT, nullptr);
}

void MeshCache::FreeUnused() {
    for (auto item = mEntries.begin(); item != mEntries.end();) {
        if (item->second.mesh.expired()) {
            Free(item->second);
            item = mEntries.erase(item);
        } else {
            ++item;
        }
    }
}
