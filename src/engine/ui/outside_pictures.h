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

    // Calls back immediately if the image is still in memory, and without an image if there is none.
    void Get(const std::string& url, Callback<void(const ImagePart&)> onLoaded);

    // Calls back, now or later, with null if there is no such picture. The game may replace this function.
    Callback<void(const std::string& url, Callback<void(std::shared_ptr<::Image>)> onLoaded)> load;
};

}  // namespace ui
