// Programs that process buffers on the graphics card. A ".compute" file is GLSL. Each line "// kernel Name" declares a
// kernel, compiled with that name defined. A kernel that appends to a buffer increments its counter, which is in a
// second buffer: "trees" has the counter "treesCounter".
#pragma once

#include <variant>

#include "engine/assets/asset.h"
#include "engine/math.h"
#include "engine/render/graphics_buffer.h"

struct ComputeShader : Asset {
    using Value = std::variant<Vector4, glm::ivec4, Matrix, std::weak_ptr<GraphicsBuffer>>;
    using Values = std::vector<std::pair<int, Value>>;  // shader property ids with their values

    std::string text;
    std::vector<std::string> kernels;
    Values values;

    int FindKernel(const std::string& kernel) const;
    void Set(int property, Value value);
};

std::shared_ptr<Asset> LoadComputeShader(const std::string& text, const std::string& path);

// Steps for the graphics card, executed in order before the frame is drawn. If the frame is not drawn, they are
// dropped.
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
    void Dispatch(const std::shared_ptr<ComputeShader>& shader, int kernel, unsigned groups);
    void CopyCount(const std::shared_ptr<GraphicsBuffer>& counted, const std::shared_ptr<GraphicsBuffer>& target,
                   size_t byteOffset);

    std::span<const Step> TakeSteps();  // valid until the next step is added

private:
    Step& Add(Step::Kind kind);
    void DropOld();

    std::vector<Step> mSteps;  // reused, to allocate no memory per frame
    size_t mCount = 0;
    int64_t mFrame = 0;
};
