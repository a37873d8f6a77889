// Programs that work on buffers, for cards that have compute shaders. A ".compute" file is GLSL. It names each of its
// kernels in a line "// kernel Name", and is compiled for each with that name defined. A kernel appends to the buffer
// "trees" by counting up the one in the block "treesCounter".
#pragma once

#include <variant>

#include "engine/assets/asset.h"
#include "engine/math.h"
#include "engine/render/graphics_buffer.h"

struct ComputeShader : Asset {
    using Value = std::variant<Vector4, glm::ivec4, Matrix, std::weak_ptr<GraphicsBuffer>>;
    using Values = std::vector<std::pair<int, Value>>;  // by shader property id

    std::string text;
    std::vector<std::string> kernels;
    Values values;  // for all kernels

    int FindKernel(const std::string& kernel) const;  // throws for an unknown one
    void Set(int property, Value value);
};

std::shared_ptr<Asset> LoadComputeShader(const std::string& text, const std::string& path);

// What the card is to do before this frame is drawn, in this order. The work of a frame that is not drawn is dropped.
class ComputeQueue : public Singleton<ComputeQueue> {
public:
    struct Step {
        enum Kind { ResetCounter, Dispatch, CopyCount } kind = Dispatch;
        std::shared_ptr<GraphicsBuffer> counted, target;
        size_t offset = 0;
        std::shared_ptr<ComputeShader> shader;
        int kernel = 0;
        unsigned groups = 0;
        ComputeShader::Values values;
    };

    void ResetCounter(const std::shared_ptr<GraphicsBuffer>& counted);
    void Dispatch(const std::shared_ptr<ComputeShader>& shader, int kernel, unsigned groups);  // with its values of now
    void CopyCount(const std::shared_ptr<GraphicsBuffer>& counted, const std::shared_ptr<GraphicsBuffer>& target,
                   size_t byteOffset);

    std::span<const Step> TakeSteps();  // valid until the next is added

private:
    Step& Add(Step::Kind kind);
    void DropOld();

    std::vector<Step> mSteps;  // filled again and again, so that a frame allocates nothing
    size_t mCount = 0;
    int64_t mFrame = 0;
};
