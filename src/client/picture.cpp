/*
 * Draws a frame on a device that it does not own, and keeps the sizes of Screen, the UI stage and
 * that device equal. Save reads the finished frame back without drawing, so call Draw before it.
 */
#include "client/picture.h"

#include "engine/draw/image.h"
#include "engine/draw/screen_blur.h"
#include "engine/screen.h"
#include "engine/ui/stage.h"

Picture::Picture(GraphicsDevice& device) : mDevice(device), mScenes(device) {
    Resize(device.Width(), device.Height());
    ScreenBlur::Instance().canPostProcessNow = true;
}

void Picture::Resize(int width, int height) {
    Screen::Instance().width = width;
    Screen::Instance().height = height;
    ui::Stage::Instance().SetScreenSize(width, height);
    if (width != mDevice.Width() || height != mDevice.Height()) mDevice.Resize(width, height);
}

void Picture::Draw() {
    mDevice.BeginFrame();
    mScenes.Draw();
    mDevice.Draw(ui::Stage::Instance().Draw());
    // Comes after the scenes and the UI, because the blurred image is made from the frame drawn so
    // far.
    if (std::exchange(ScreenBlur::Instance().isDirty, false)) ScreenBlur::Instance().image = mDevice.BlurredFrame();
    mDevice.EndFrame();
}

void Picture::Save(const std::string& file) { mDevice.ReadFrame()->SavePng(file); }
