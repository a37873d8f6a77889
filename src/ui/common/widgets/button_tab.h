// A tab button. Its icon has two pictures, "…_up" and (while selected) "…_down".
#pragma once

#include "ui/common/UI_Button_Tab_Layout.h"

namespace common {

class UI_Button_Tab : public UI_Button_Tab_Layout {
public:
    void SetIcon(const std::string& url) override;

private:
    void UpdateIcon() { UI_Button_Tab_Layout::SetIcon(mUrl + (Selected() ? "_down" : "_up")); }

    std::string mUrl;
};

}  // namespace common
