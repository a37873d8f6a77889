// Copies of buffers on the graphics card, updated after changes and freed with the original.
#pragma once

#include <unordered_map>

#include "engine/render/graphics_buffer.h"

class BufferCache {
public:
    BufferCache() = default;
    ~BufferCache();
    BufferCache(const BufferCache&) = delete;

    unsigned Rows(const std::shared_ptr<GraphicsBuffer>& buffer);
    // Returns the OpenGL buffer in which compute shaders count the rows that they append.
    unsigned Counter(const std::shared_ptr<GraphicsBuffer>& buffer);
    void BindGlobal();
    void FreeUnused();

private:
    struct Entry {
        std::weak_ptr<GraphicsBuffer> buffer;
        unsigned rows = 0, counter = 0;
        uint32_t version = 0;
    };
    Entry& Find(const std::shared_ptr<GraphicsBuffer>& buffer);
    static void Free(Entry& entry);

    std::unordered_map<const GraphicsBuffer*, Entry> mEntries;
};
