/*
 * Declares the executor of queued compute steps. Kernels are kept in a two-level map, by string
 * and then by number, and each one owns its shader program and the places of its properties.
 */
#pragma once

#include "engine/draw/shader_program.h"
#include "engine/render/buffer_cache.h"
#include "engine/render/compute_shader.h"

class ComputeRunner {
public:
    void Run(BufferCache& buffers);

private:
    struct Kernel {
        struct Place {
            int location, binding, counterBinding;  // -1 if the kernel does not use the property
        };

        Kernel(const ComputeShader& shader, int kernel);
        const Place& PlaceOf(int property);

        ShaderProgram program;
        std::unordered_map<int, Place> places;
    };

    void Dispatch(const ComputeQueue::Step& step, BufferCache& buffers);

    std::map<std::string, std::map<int, Kernel>> mKernels;
};
