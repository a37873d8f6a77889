// An array of structs for shaders. Changes are uploaded to the graphics card.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "base/singleton.h"

class GraphicsBuffer {
public:
    GraphicsBuffer(size_t rows, size_t rowBytes) : count(rows), stride(rowBytes) {}

    const size_t count, stride;

    template <class Rows>
    void SetData(const Rows& rows) {
        SetBytes(std::as_bytes(std::span(rows)));
    }
    // Changes by the graphics card are not read back.
    const std::vector<std::byte>& Bytes() const { return mBytes; }
    uint32_t Version() const { return mVersion; }

private:
    void SetBytes(std::span<const std::byte> bytes);

    std::vector<std::byte> mBytes;
    uint32_t mVersion = 1;
};

// Buffers that all shaders read as the uniform block of the same name, which begins with an underscore.
class GlobalShaderBuffers : public Singleton<GlobalShaderBuffers> {
public:
    void Set(const std::string& name, const std::shared_ptr<GraphicsBuffer>& buffer) { all[Binding(name)] = buffer; }
    static unsigned Binding(const std::string& name);

    std::map<unsigned, std::weak_ptr<GraphicsBuffer>> all;
};
