/*
 * Remembers the base URL, so that a change of selection can swap the picture.
 */
#include "ui/common/widgets/button_tab.h"

namespace common {

void UI_Button_Tab::SetIcon(const std::string& url) {
    mUrl = url;
    UpdateIcon();
    onChanged.Add(this, &UI_Button_Tab::UpdateIcon);
}

}  // namespace common
