// A blessing's icon. The colour of its ring shows the lowest ship rarity that can have the blessing.
#pragma once

#include "ui/lobby/UI_BlessingIcon_Layout.h"

struct ship_blessing_info_raw;

namespace lobby {

class UI_BlessingIcon : public UI_BlessingIcon_Layout {
public:
    // A null blessing shows a plus sign.
    void Show(const ship_blessing_info_raw* blessing, Page_status status = Page_status::available);
};

}  // namespace lobby
