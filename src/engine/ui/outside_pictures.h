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

    // Loads a picture and passes it to onLoaded, now or later; null if there is none. The game may replace this
    // function.
    Callback<void(const std::string& url, Callback<void(std::shared_ptr<::Image>)> onLoaded)> load;
};

}  // namespace ui
