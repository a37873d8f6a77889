/*
 * Keeps a device without a display, and a Picture that draws on it. Frames pass undrawn unless
 * ScreenBlur is dirty. Save draws the current state itself, so a screenshot needs no earlier
 * drawing, and Shot only works out the file name and leaves the rest to Save.
 */
#include "client/headless_screen.h"

#include <cmath>

#include "client/picture.h"
#include "config/localization_manager.h"
#include "engine/draw/graphics_card.h"
#include "engine/draw/screen_blur.h"
#include "engine/frame.h"
#include "engine/screen.h"

namespace {

// Whole numbers make the first two comparisons exact: 1920x1080 gives 17280 on both sides, so no
// suffix. 2560x1080 gives 21.33, which is rounded to "_21x9".
std::string ShapeSuffix(int width, int height) {
    if (width * 9 == height * 16) return "";
    if (width * 3 == height * 4) return "_4x3";
    return fmt::format("_{}x9", std::lround(9.0 * width / height));
}

}  // namespace

HeadlessScreen::HeadlessScreen()
    : mDevice(GraphicsDevice::WithoutDisplay(Screen::Instance().width, Screen::Instance().height)),
      mPicture(std::make_unique<Picture>(*mDevice)) {
    GraphicsCard::Instance().hasTimer = false;  // turns off the dynamic resolution, which needs regular frames
    // Drawing clears isDirty, so one request costs one drawing.
    Frame::Instance().OnDraw.Add(this, [this] {
        if (ScreenBlur::Instance().isDirty) mPicture->Draw();
    });
}

HeadlessScreen::~HeadlessScreen() = default;

void HeadlessScreen::Resize(int width, int height) { mPicture->Resize(width, height); }

void HeadlessScreen::Save(const std::filesystem::path& file) {
    mPicture->Draw();
    mPicture->Save(file);
}

std::filesystem::path HeadlessScreen::Shot(const std::string& name) {
    const std::string language = LocalizationManager::Instance().CurrentLanguageStrLower();
    const std::filesystem::path file =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "shots" /
        (name + (language == "en" ? "" : "_" + language) + ShapeSuffix(mDevice->Width(), mDevice->Height()) + ".png");
    std::filesystem::create_directories(file.parent_path());
    Save(file);
    return file;
}
