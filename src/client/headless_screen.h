// The screen where there is no display. Only the pictures that are asked for are drawn, and those that windows stand
// on, blurred.
#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "base/singleton.h"
#include "base/tracked.h"

class GraphicsDevice;
class Picture;

class HeadlessScreen : public Singleton<HeadlessScreen>, public Tracked {
public:
    HeadlessScreen();  // as large as Screen says
    ~HeadlessScreen();

    void Resize(int width, int height);  // in pixels
    void Save(const std::filesystem::path& file);

    // Into shots/ beside the program, with the language and the shape in its name unless they are English and 16:9.
    std::filesystem::path Shot(const std::string& name);

private:
    std::unique_ptr<GraphicsDevice> mDevice;
    std::unique_ptr<Picture> mPicture;
};
