#include "engine/render/scene_targets.h"

#include <GLES3/gl32.h>

#include <initializer_list>

void SceneTargets::Begin(int width, int height, int samples) {
    if (width != mWidth || height != mHeight || samples != mSamples) {
        Free();
        mWidth = width;
        mHeight = height;
        mSamples = samples;
        Make();
    }
    glBindFramebuffer(GL_FRAMEBUFFER, mFramebuffer);
    glViewport(0, 0, width, height);
}

void SceneTargets::Make() {
    const auto buffer = [&](unsigned& name, unsigned format, int samples, unsigned attachment) {
        glGenRenderbuffers(1, &name);
        glBindRenderbuffer(GL_RENDERBUFFER, name);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, mWidth, mHeight);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, name);
    };
    glGenFramebuffers(1, &mFramebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, mFramebuffer);
    const int samples = mSamples > 1 ? mSamples : 0;
    buffer(mColor, GL_RGBA8, samples, GL_COLOR_ATTACHMENT0);
    buffer(mDepth, GL_DEPTH_COMPONENT24, samples, GL_DEPTH_ATTACHMENT);

    glGenFramebuffers(1, &mResolved);
    glBindFramebuffer(GL_FRAMEBUFFER, mResolved);
    buffer(mResolvedColor, GL_RGBA8, 0, GL_COLOR_ATTACHMENT0);
    glGenTextures(1, &mDepthTexture);
    glBindTexture(GL_TEXTURE_2D, mDepthTexture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, mWidth, mHeight);
    for (const unsigned filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_NEAREST);
    for (const unsigned wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, mDepthTexture, 0);
}

void SceneTargets::Free() {
    glDeleteFramebuffers(1, &mFramebuffer);
    glDeleteFramebuffers(1, &mResolved);
    for (const unsigned* buffer : {&mColor, &mDepth, &mResolvedColor}) glDeleteRenderbuffers(1, buffer);
    glDeleteTextures(1, &mDepthTexture);
}

void SceneTargets::CopyDepth() {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, mFramebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, mResolved);
    glBlitFramebuffer(0, 0, mWidth, mHeight, 0, 0, mWidth, mHeight, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, mFramebuffer);
}

void SceneTargets::CopyTo(unsigned framebuffer, int x, int y, int width, int height) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, mFramebuffer);
    if (mSamples > 1) {  // samples can only be merged into a picture of the same size
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, mResolved);
        glBlitFramebuffer(0, 0, mWidth, mHeight, 0, 0, mWidth, mHeight, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, mResolved);
    }
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    const bool isScaled = width != mWidth || height != mHeight;
    glBlitFramebuffer(0, 0, mWidth, mHeight, x, y, x + width, y + height, GL_COLOR_BUFFER_BIT,
                      isScaled ? GL_LINEAR : GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
}
