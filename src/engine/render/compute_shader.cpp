/*
 * Loads compute shader text and records work for the graphics card as a list of steps. Callers
 * look up a kernel, set values on the shader and queue steps; the executor then takes the whole
 * list at once. Step objects are reused: mCount tells how many are current, and adding or taking
 * steps first discards those of an earlier frame.
 */
#include "engine/render/compute_shader.h"

#include <algorithm>
#include <sstream>

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/frame.h"

int ComputeShader::FindKernel(const std::string& kernel) const {
    const auto found = std::ranges::find(kernels, kernel);
    if (found == kernels.end()) throw std::runtime_error(path + " has no kernel " + kernel);
    return static_cast<int>(found - kernels.begin());
}

void ComputeShader::Set(int property, Value value) {
    const auto found = std::ranges::find(values, property, &Values::value_type::first);
    if (found == values.end()) values.emplace_back(property, std::move(value));
    else found->second = std::move(value);
}

std::shared_ptr<Asset> LoadComputeShader(const std::string& text, const std::string&) {
    constexpr std::string_view kMark = "// kernel ";
    auto shader = std::make_shared<ComputeShader>();
    shader->text = text;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(kMark)) shader->kernels.push_back(line.substr(kMark.size()));
    return shader;
}

void ComputeQueue::ResetCounter(const std::shared_ptr<GraphicsBuffer>& counted) {
    Add(Step::ResetCounter).counted = counted;
}

void ComputeQueue::Dispatch(const std::shared_ptr<ComputeShader>& shader, int kernel, unsigned groups) {
    Step& step = Add(Step::Dispatch);
    step.shader = shader;
    step.kernel = kernel;
    step.groups = groups;
    // Copied, so that the same shader can be queued again with other values without changing this
    // step.
    step.values = shader->values;
}

void ComputeQueue::CopyCount(const std::shared_ptr<GraphicsBuffer>& counted,
                             const std::shared_ptr<GraphicsBuffer>& target, size_t byteOffset) {
    Step& step = Add(Step::CopyCount);
    step.counted = counted;
    step.target = target;
    step.offset = byteOffset;
}

std::span<const ComputeQueue::Step> ComputeQueue::TakeSteps() {
    DropOld();
    // Only the count is reset. The steps stay in place for the caller to read, until the next Add
    // overwrites them.
    return std::span(mSteps).first(std::exchange(mCount, 0));
}

ComputeQueue::Step& ComputeQueue::Add(Step::Kind kind) {
    DropOld();
    if (mCount == mSteps.size()) mSteps.emplace_back();
    mSteps[mCount].kind = kind;
    return mSteps[mCount++];
}

void ComputeQueue::DropOld() {
    // Stores the current frame and compares it with the previous one, so the cleanup runs at most
    // once per frame. It also releases steps already taken, which would otherwise keep their
    // buffers and shaders alive.
    if (std::exchange(mFrame, Frame::Instance().count) == Frame::Instance().count) return;
    for (Step& step : mSteps) step.counted = step.target = nullptr, step.shader = nullptr;
    mCount = 0;
}

GATHERED(Assets& assets) { assets.AddLoader(".compute", LoadComputeShader); }
