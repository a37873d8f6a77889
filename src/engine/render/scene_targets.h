// What a camera draws the scene into before it reaches the screen: several samples a pixel, and a copy of the depth for
// shaders that look at what lies behind them.
#pragma once

class SceneTargets {
public:
    ~SceneTargets() { Free(); }

    void Begin(int width, int height, int samples);  // binds it
    void CopyDepth();                                // of what is drawn so far; binds it again
    void CopyTo(unsigned framebuffer, int x, int y, int width, int height);
    unsigned DepthTexture() const { return mDepthTexture; }

private:
    void Make();
    void Free();

    int mWidth = 0, mHeight = 0, mSamples = 0;
    unsigned mFramebuffer = 0, mColor = 0, mDepth = 0;
    unsigned mResolved = 0, mResolvedColor = 0, mDepthTexture = 0;
};
