/*
 * Lets a camera draw into renderbuffers, which shaders cannot read, and blits them into textures
 * of the same size when a shader needs the picture. One framebuffer holds the renderbuffers and a
 * second one the textures; Resolve copies from the first to the second. The blits change the
 * framebuffer bindings: CopyDepth restores the camera's targets, whereas after ColorTexture the
 * caller has to bind its own target before drawing.
 */
#include "engine/render/scene_targets.h"

#include <GLES3/gl32.h>

#include "engine/draw/texture_cache.h"

SceneTargets::SceneTargets(const Format& format_) : format(format_) {
    const unsigned colors = format.isFloat ? GL_RGBA16F : GL_RGBA8;
    // Attaches to whichever framebuffer is bound at the time, so mFramebuffer must be bound before
    // the first call.
    const auto buffer = [&](unsigned& name, unsigned kind, unsigned attachment) {
        glGenRenderbuffers(1, &name);
        glBindRenderbuffer(GL_RENDERBUFFER, name);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, format.samples > 1 ? format.samples : 0, kind, format.width,
                                         format.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, name);
    };
    glGenFramebuffers(1, &mFramebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, mFramebuffer);
    buffer(mColor, colors, GL_COLOR_ATTACHMENT0);
    buffer(mDepth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);

    glGenFramebuffers(1, &mResolved);
    glBindFramebuffer(GL_FRAMEBUFFER, mResolved);
    // Has the same format as the renderbuffer, because OpenGL ES refuses to resolve multisampled
    // colors into another format. The same holds for blitting depth below.
    mColorTexture = MakeTargetTexture(colors, format.width, format.height, GL_LINEAR);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, mColorTexture, 0);
    mDepthTexture = MakeTargetTexture(GL_DEPTH_COMPONENT24, format.width, format.height, GL_NEAREST);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, mDepthTexture, 0);
}

SceneTargets::~SceneTargets() {
    for (const unsigned* framebuffer : {&mFramebuffer, &mResolved}) glDeleteFramebuffers(1, framebuffer);
    for (const unsigned* buffer : {&mColor, &mDepth}) glDeleteRenderbuffers(1, buffer);
    for (const unsigned* texture : {&mColorTexture, &mDepthTexture}) glDeleteTextures(1, texture);
}

void SceneTargets::Bind() {
    glBindFramebuffer(GL_FRAMEBUFFER, mFramebuffer);
    glViewport(0, 0, format.width, format.height);
}

void SceneTargets::Resolve(unsigned what) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, mFramebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, mResolved);
    // A multisampled source needs equal rectangles on both sides, and depth can only be copied
    // with GL_NEAREST.
    glBlitFramebuffer(0, 0, format.width, format.height, 0, 0, format.width, format.height, what, GL_NEAREST);
}

void SceneTargets::CopyDepth() {
    Resolve(GL_DEPTH_BUFFER_BIT);
    Bind();
}

unsigned SceneTargets::ColorTexture() {
    Resolve(GL_COLOR_BUFFER_BIT);
    return mColorTexture;
}

// With a format of 1280x720 and `pixels` of (100, 50, 640, 360), the image lands between the
// corners (100, 50) and (740, 410), halved with linear filtering. At equal size GL_NEAREST copies
// it exactly.
void SceneTargets::CopyTo(unsigned framebuffer, const glm::ivec4& pixels) {
    if (format.samples > 1) Resolve(GL_COLOR_BUFFER_BIT);  // OpenGL cannot scale multisampled images
    glBindFramebuffer(GL_READ_FRAMEBUFFER, format.samples > 1 ? mResolved : mFramebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    const bool isScaled = pixels.z != format.width || pixels.w != format.height;
    glBlitFramebuffer(0, 0, format.width, format.height, pixels.x, pixels.y, pixels.x + pixels.z, pixels.y + pixels.w,
                      GL_COLOR_BUFFER_BIT, isScaled ? GL_LINEAR : GL_NEAREST);
    // Reading was still set to one of the own framebuffers. GL_FRAMEBUFFER sets both reading and
    // drawing; the viewport stays as it was.
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
}
