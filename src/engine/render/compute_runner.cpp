/*
 * Carries out the queued compute steps: resetting a counter, copying a count into another buffer,
 * or dispatching a kernel. Run takes the steps from ComputeQueue and handles them one after
 * another, since later ones may depend on what earlier ones wrote. Dispatch compiles a kernel on
 * first use and remembers where its properties are bound. The OpenGL buffers come from the
 * BufferCache, which uploads changed contents as they are requested.
 */
#include "engine/render/compute_runner.h"

#include <GLES3/gl32.h>

#include "base/log.h"
#include "engine/draw/graphics_card.h"
#include "engine/render/material.h"

namespace {

// Returns -1 if the program has no storage block of this name, which callers take as nothing to
// bind.
int BindingOfBlock(unsigned program, const std::string& name) {
    const unsigned block = glGetProgramResourceIndex(program, GL_SHADER_STORAGE_BLOCK, name.c_str());
    const GLenum question = GL_BUFFER_BINDING;
    int binding = -1;
    if (block != GL_INVALID_INDEX)
        glGetProgramResourceiv(program, GL_SHADER_STORAGE_BLOCK, block, 1, &question, 1, nullptr, &binding);
    return binding;
}

void ResetCounterOf(const ComputeQueue::Step& step, BufferCache& buffers) {
    const uint32_t zero = 0;
    glBindBuffer(GL_COPY_WRITE_BUFFER, buffers.Counter(step.counted));
    glBufferSubData(GL_COPY_WRITE_BUFFER, 0, sizeof zero, &zero);
}

void CopyCountOf(const ComputeQueue::Step& step, BufferCache& buffers) {
    // Both buffers are fetched before binding, because the cache itself binds GL_COPY_WRITE_BUFFER
    // when it creates or uploads one.
    const unsigned counter = buffers.Counter(step.counted), target = buffers.Rows(step.target);
    glBindBuffer(GL_COPY_READ_BUFFER, counter);
    glBindBuffer(GL_COPY_WRITE_BUFFER, target);
    glCopyBufferSubData(GL_COPY_READ_BUFFER, GL_COPY_WRITE_BUFFER, 0, static_cast<GLintptr>(step.offset),
                        sizeof(uint32_t));
}

}  // namespace

// Every kernel becomes a program of its own: the shader's whole text, with the kernel's name
// defined in front to select its part.
ComputeRunner::Kernel::Kernel(const ComputeShader& shader, int kernel)
    : program(shader.name, "#define " + shader.kernels.at(static_cast<size_t>(kernel)) + "\n" + shader.text) {}

// Looks a property up as a uniform, as a storage block and as that block's counter, because its
// kind is not known here. The answers are cached, so OpenGL is asked once per kernel and property.
const ComputeRunner::Kernel::Place& ComputeRunner::Kernel::PlaceOf(int property) {
    if (const auto known = places.find(property); known != places.end()) return known->second;
    const std::string& name = ShaderPropertyName(property);
    return places[property] = {program.Location(name), BindingOfBlock(program.Id(), name),
                               BindingOfBlock(program.Id(), name + "Counter")};
}

void ComputeRunner::Run(BufferCache& buffers) {
    try {
        for (const ComputeQueue::Step& step : ComputeQueue::Instance().TakeSteps()) {
            if (step.kind == step.ResetCounter) ResetCounterOf(step, buffers);
            else if (step.kind == step.CopyCount) CopyCountOf(step, buffers);
            else Dispatch(step, buffers);
        }
    } catch (const std::runtime_error& error) {
        // An error abandons the remaining steps of this run and marks compute shaders as
        // unavailable.
        LogError("{}", error.what());
        GraphicsCard::Instance().hasComputeShaders = false;
    }
}

void ComputeRunner::Dispatch(const ComputeQueue::Step& step, BufferCache& buffers) {
    // try_emplace builds the kernel only if this path and index are new, so later dispatches reuse
    // the compiled program.
    Kernel& kernel = mKernels[step.shader->path].try_emplace(step.kernel, *step.shader, step.kernel).first->second;
    kernel.program.Use();
    // OpenGL ignores uniform location -1, so values that the kernel does not use do no harm.
    for (const auto& [property, value] : step.values) {
        const Kernel::Place& place = kernel.PlaceOf(property);
        if (const auto* vector = std::get_if<Vector4>(&value)) {
            glUniform4fv(place.location, 1, &vector->x);
        } else if (const auto* numbers = std::get_if<glm::ivec4>(&value)) {
            glUniform4iv(place.location, 1, &numbers->x);
        } else if (const auto* matrix = std::get_if<Matrix>(&value)) {
            glUniformMatrix4fv(place.location, 1, false, &(*matrix)[0].x);
        } else if (place.binding >= 0) {
            const auto buffer = std::get<std::weak_ptr<GraphicsBuffer>>(value).lock();
            if (!buffer) return;  // the buffer was deleted after this step was queued
            glBindBufferBase(GL_SHADER_STORAGE_BUFFER, static_cast<unsigned>(place.binding), buffers.Rows(buffer));
            // Only kernels that declare a block named after the property plus "Counter" get the
            // append counter.
            if (place.counterBinding >= 0)
                glBindBufferBase(GL_SHADER_STORAGE_BUFFER, static_cast<unsigned>(place.counterBinding),
                                 buffers.Counter(buffer));
        }
    }
    glDispatchCompute(step.groups, 1, 1);
    // Shader writes are not automatically visible to later commands. Without these barriers, count
    // copies, vertex fetches, indirect draws and following kernels could read old data.
    glMemoryBarrier(GL_BUFFER_UPDATE_BARRIER_BIT | GL_VERTEX_ATTRIB_ARRAY_BARRIER_BIT | GL_COMMAND_BARRIER_BIT |
                    GL_SHADER_STORAGE_BARRIER_BIT);
}
