/*
 * Reads the limits and extensions of the current OpenGL context into plain fields. Simple limits
 * come first, then one pass over the extension names sets the optional features, which keep their
 * defaults if no name matches.
 */
#include "engine/draw/graphics_card.h"

#include <GLES3/gl32.h>
// must follow gl32.h
#include <GLES2/gl2ext.h>

#include <algorithm>

namespace {

std::string Text(GLenum name) {
    const auto* text = reinterpret_cast<const char*>(glGetString(name));
    // glGetString returns null on failure, from which a std::string must not be built.
    return text ? text : "";
}

constexpr GLenum kDedicatedKilobytes = 0x9047;  // value from the extension GL_NVX_gpu_memory_info

int Number(GLenum name) {
    GLint number = 0;
    glGetIntegerv(name, &number);
    return number;
}

}  // namespace

void GraphicsCard::Ask() {
    name = Text(GL_RENDERER);
    version = Text(GL_VERSION);
    // Must be known before the extension loop, which reads it.
    isSoftware = name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos;
    // Version 3.2 becomes 32.
    shaderLevel = 10 * Number(GL_MAJOR_VERSION) + Number(GL_MINOR_VERSION);
    renderTargets = Number(GL_MAX_DRAW_BUFFERS);
    largestTexture = Number(GL_MAX_TEXTURE_SIZE);
    mostSamples = std::max(Number(GL_MAX_SAMPLES), 1);
    hasComputeShaders = shaderLevel >= 31;
    // OpenGL ES 3.0 doesn't know these limits and would report an error, so they stay 0.
    if (hasComputeShaders) {
        writableImages = Number(GL_MAX_IMAGE_UNITS);
        vertexBuffers = Number(GL_MAX_VERTEX_SHADER_STORAGE_BLOCKS);
        fragmentBuffers = Number(GL_MAX_FRAGMENT_SHADER_STORAGE_BLOCKS);
        computeBuffers = Number(GL_MAX_COMPUTE_SHADER_STORAGE_BLOCKS);
    }
    for (int i = 0; i < Number(GL_NUM_EXTENSIONS); ++i) {
        const std::string extension =
            reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, static_cast<GLuint>(i)));
        if (extension == "GL_EXT_color_buffer_float") {
            glGetInternalformativ(GL_RENDERBUFFER, GL_RGBA16F, GL_SAMPLES, 1, &mostFloatSamples);
            // This extension makes RGBA16F drawable, so at least one sample is possible even if
            // the query writes nothing.
            mostFloatSamples = std::max(mostFloatSamples, 1);
        }
        // Disabled for Mesa's software renderer, which would need minutes to filter the sea at a flat viewing angle.
        if (extension == "GL_EXT_texture_filter_anisotropic" && !isSoftware)
            mostAnisotropy = Number(GL_MAX_TEXTURE_MAX_ANISOTROPY_EXT);
        // Kilobytes become megabytes: 8388608 gives 8192.
        if (extension == "GL_NVX_gpu_memory_info") memory = Number(kDedicatedKilobytes) / 1024;
        // Each pass compares one name, so |= keeps a match from an earlier pass.
        hasTimer |= extension == "GL_EXT_disjoint_timer_query";
        hasASTC |= extension == "GL_KHR_texture_compression_astc_ldr";
        hasSparseTextures |= extension == "GL_EXT_sparse_texture";
        has16BitTextures |= extension == "GL_EXT_texture_norm16";
    }
}
