/*
 * A background that is either plain or a picture from the folder for large icons.
 */
#pragma once

#include "ui/common/UI_PublicUIbackground_Layout.h"

namespace common {

class UI_PublicUIbackground : public UI_PublicUIbackground_Layout {
public:
    void Load();
    void LoadTexture(const std::string& largeIconRelativePath);
};

}  // namespace common
