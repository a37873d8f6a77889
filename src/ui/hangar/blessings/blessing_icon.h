// A blessing's picture in a ring of the lowest rarity that can take it.
#pragma once

#include "ui/lobby/UI_BlessingIcon_Layout.h"

struct ship_blessing_info_raw;

namespace lobby {

class UI_BlessingIcon : public UI_BlessingIcon_Layout {
public:
    void Show(const ship_blessing_info_raw* blessing, Page_status status = Page_status::available);  // null: a plus
};

}  // namespace lobby
