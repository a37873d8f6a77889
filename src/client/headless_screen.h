// The screen if there is no display. Draws only requested screenshots, and the blurred background of windows.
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
    HeadlessScreen();
    ~HeadlessScreen();

    void Resize(int width, int height);
    void Save(const std::filesystem::path& file);

    // Saves to shots/ beside the program. Adds the language and aspect ratio to the name, except English and 16:9.
    std::filesystem::path Shot(const std::string& name);

private:
    std::unique_ptr<GraphicsDevice> mDevice;
    std::unique_ptr<Picture> mPicture;
};
