// Rows of numbers for the graphics card. The renderer takes them up on first use, and again after they were set.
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

    template <class Rows>  // from its start; throws when they do not fit
    void SetData(const Rows& rows) {
        SetBytes(std::as_bytes(std::span(rows)));
    }
    const std::vector<std::byte>& Bytes() const { return mBytes; }  // as they were set; nothing is read back
    uint32_t Version() const { return mVersion; }

private:
    void SetBytes(std::span<const std::byte> bytes);

    std::vector<std::byte> mBytes;
    uint32_t mVersion = 1;
};

// For all shaders, which read them as the uniform block of that name. The name begins with an underscore.
class GlobalShaderBuffers : public Singleton<GlobalShaderBuffers> {
public:
    void Set(const std::string& name, const std::shared_ptr<GraphicsBuffer>& buffer) { all[Binding(name)] = buffer; }
    static unsigned Binding(const std::string& name);  // from 1 on

    std::map<unsigned, std::weak_ptr<GraphicsBuffer>> all;
};
