/*
 * Draws a blessing's icon, ring and status; without a blessing, the ring falls back to 0 and the
 * given status is ignored.
 */
#include "ui/hangar/blessings/blessing_icon.h"

#include <algorithm>

#include "config/ship_blessing_info_raw.h"
#include "engine/ui/loader.h"

void lobby::UI_BlessingIcon::Show(const ship_blessing_info_raw* blessing, Page_status status) {
    m_icon->SetUrl(blessing ? blessing->IconPath() : "");
    // Keeps the page within 0 to 6: a limit of 8 shows ring 6.
    m_rarity->SetSelectedIndex(blessing ? std::clamp(blessing->rarity_limit, 0, 6) : 0);
    m_status->SetSelectedPage(blessing ? status : Page_status::none);
}
