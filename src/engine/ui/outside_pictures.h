// Pictures that are in no package: assets by their path, without an extension, and addresses on the web.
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

    // The part has no image when there is no such picture. What somebody shows already is there at once, and so is what
    // was packed together with that.
    void Get(const std::string& url, Callback<void(const ImagePart&)> onLoaded);

    // Calls back, at once or later, with null when there is no such picture. The game may put a way of its own here.
    Callback<void(const std::string& url, Callback<void(std::shared_ptr<::Image>)> onLoaded)> load;
};

}  // namespace ui
