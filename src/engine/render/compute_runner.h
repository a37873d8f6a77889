// Has the graphics card do what waits in the compute queue.
#pragma once

#include "engine/draw/shader_program.h"
#include "engine/render/buffer_cache.h"
#include "engine/render/compute_shader.h"

class ComputeRunner {
public:
    // After a kernel that does not compile, the card counts as one without compute shaders.
    void Run(BufferCache& buffers);

private:
    struct Kernel {
        struct Place {
            int location, binding, counterBinding;  // each -1 when the kernel has none of the name
        };

        Kernel(const ComputeShader& shader, int kernel);
        const Place& PlaceOf(int property);

        ShaderProgram program;
        std::unordered_map<int, Place> places;
    };

    void Dispatch(const ComputeQueue::Step& step, BufferCache& buffers);

    std::map<std::string, std::map<int, Kernel>> mKernels;  // by path
};
