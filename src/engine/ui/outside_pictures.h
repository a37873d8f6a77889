// Pictures that are in no package: assets by path, without an extension, and web addresses.
#pragma once

#include <memory>
#include <string>

#include "base/singleton.h"
#include "base/tracked.h"
#include "engine/draw/draw_list.h"

namespace ui {

class OutsidePictures : public Singleton<OutsidePictures> {
public:
    OutsidePictures();

    // Calls back immediately if the picture is still in memory. The part's image is null if the picture does not exist.
    void Get(const std::string& url, Callback<void(const ImagePart&)> onLoaded);

    // Loads a picture and calls onLoaded, now or later, with the image, or with null on failure. The game may replace
    // this function.
    Callback<void(const std::string& url, Callback<void(std::shared_ptr<::Image>)> onLoaded)> load;
};

}  // namespace ui
