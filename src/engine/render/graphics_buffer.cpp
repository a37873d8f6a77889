/*
 * Keeps a copy of a buffer's rows, possibly fewer than its capacity, and raises the version with
 * each accepted write. Also numbers global buffer names from 1, in the order of their first
 * request.
 */
#include "engine/render/graphics_buffer.h"

#include <cstring>
#include <stdexcept>

void GraphicsBuffer::SetBytes(std::span<const std::byte> bytes) {
    if (bytes.size() > count * stride) throw std::length_error("more rows than the graphics buffer has");
    mBytes.resize(bytes.size());
    if (!bytes.empty()) std::memcpy(mBytes.data(), bytes.data(), bytes.size());
    ++mVersion;
}

unsigned GlobalShaderBuffers::Binding(const std::string& name) {
    static std::map<std::string, unsigned> bindings;  // never cleared, because compiled shaders keep their bindings
    return bindings.try_emplace(name, bindings.size() + 1).first->second;
}
