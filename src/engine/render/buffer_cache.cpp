/*
 * Keeps OpenGL copies of GraphicsBuffers, found by the address of the original. Rows and Counter
 * create their OpenGL buffer on first use, and Rows also uploads the contents when the version has
 * changed. Entries hold weak pointers, so the cache keeps no buffer alive, and FreeUnused releases
 * the copies of those that are gone. OpenGL calls are made even in the destructor, so the context
 * must still be current then.
 */
#include "engine/render/buffer_cache.h"

#include <GLES3/gl32.h>

namespace {

unsigned MakeBuffer(size_t bytes) {
    unsigned buffer = 0;
    glGenBuffers(1, &buffer);
    glBindBuffer(GL_COPY_WRITE_BUFFER, buffer);
    glBufferData(GL_COPY_WRITE_BUFFER, static_cast<GLsizeiptr>(bytes), nullptr, GL_DYNAMIC_DRAW);
    return buffer;
}

}  // namespace

BufferCache::~BufferCache() {
    for (auto& [buffer, entry] : mEntries) Free(entry);
}

void BufferCache::Free(Entry& entry) {
    // OpenGL ignores the name 0, so entries without buffers can be freed too.
    glDeleteBuffers(1, &entry.rows);
    glDeleteBuffers(1, &entry.counter);
    entry = {};
}

BufferCache::Entry& BufferCache::Find(const std::shared_ptr<GraphicsBuffer>& buffer) {
    Entry& entry = mEntries[buffer.get()];
    if (entry.buffer.expired()) {  // the entry is new, or belongs to a deleted buffer that had this address
        Free(entry);
        entry.buffer = buffer;
    }
    return entry;
}

unsigned BufferCache::Rows(const std::shared_ptr<GraphicsBuffer>& buffer) {
    Entry& entry = Find(buffer);
    if (!entry.rows) entry.rows = MakeBuffer(buffer->count * buffer->stride);
    // With no bytes to upload, the OpenGL buffer keeps its contents, for example rows written by a
    // compute shader.
    if (const auto& bytes = buffer->Bytes(); entry.version != buffer->Version() && !bytes.empty()) {
        glBindBuffer(GL_COPY_WRITE_BUFFER, entry.rows);
        glBufferSubData(GL_COPY_WRITE_BUFFER, 0, static_cast<GLsizeiptr>(bytes.size()), bytes.data());
    }
    entry.version = buffer->Version();
    return entry.rows;
}

unsigned BufferCache::Counter(const std::shared_ptr<GraphicsBuffer>& buffer) {
    Entry& entry = Find(buffer);
    if (!entry.counter) entry.counter = MakeBuffer(sizeof(uint32_t));
    return entry.counter;
}

void BufferCache::BindGlobal() {
    for (const auto& [binding, global] : GlobalShaderBuffers::Instance().all)
        if (const auto buffer = global.lock()) glBindBufferBase(GL_UNIFORM_BUFFER, binding, Rows(buffer));
}

void BufferCache::FreeUnused() {
    for (auto& [buffer, entry] : mEntries)
        if (entry.buffer.expired()) Free(entry);
    // Erasing an entry does not delete its OpenGL buffers, so the loop above has to run first.
    std::erase_if(mEntries, [](const auto& item) { return item.second.buffer.expired(); });
}
