// Pictures that are in no package: assets by their path, without an extension, and addresses on the web.
#pragma once

#include <memory>
#include <string>

#include "base/singleton.h"
#include "base/tracked.h"
#include "engine/draw/image.h"

namespace ui {

struct OutsidePictures : Singleton<OutsidePictures> {
    OutsidePictures();

    // Calls back, at once or later, with null when there is no such picture. The game may put a way of its own here.
    Callback<void(const std::string& url, Callback<void(std::shared_ptr<::Image>)> onLoaded)> load;
};

}  // namespace ui
