/*
 * Fills the widgets that describe a ship. UI_ShipInfoItem builds its stars from pooled list items,
 * whereas UI_ShipInformation switches the pages of nine fixed ones. The card with experience shows
 * the progress to the next level.
 */
#include "ui/common/widgets/ship_info.h"

#include <algorithm>
#include <array>

#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "config/ship_levelup_raw.h"
#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/text.h"
#include "framework/text/number_text.h"
#include "items/ship_item_data.h"
#include "ui/common/UI_ProgressBar.h"
#include "ui/common/UI_Star.h"
#include "ui/common/items/button_ship_s.h"
#include "ui/common/items/button_utils.h"

namespace common {

namespace {

std::string LevelText(const std::string& key, int level) { return Loc(key, level); }

}  // namespace

// Rarities start at 1 and pages at 0: rarity 1 shows page 0, and rarity 6 or higher shows page 5.
void UI_Rarity::SetRarity(int rarity) { m_c1->SetSelectedIndex(std::min(rarity - 1, 5)); }

void UI_ShipInfoItem::SetData(const ShipItemData& ship) {
    const ship_info_raw* row = ship.ShipInfoRaw();
    if (!row) return;
    m_ShipColorIcon->SetUrl(row->ShipColorIconPath());
    m_shiptype->SetUrl(row->ShipTypeIconPath());
    m_ShipName->SetText(row->LocalizationName());
    m_LvNumber->SetText(LevelText("LOC_SHIP_LV", ship.LevelRankAttribute().Level()));
    // Without this, a second call would add its stars to the old ones.
    m_StarList->RemoveChildrenToPool();
    // Rank 5, ascension 3 and blessing 1 give five stars: the first has both flags, the next two
    // only the first flag, and the last two neither.
    for (int i = 0; i < ship.LevelRankAttribute().Rank(); ++i)
        m_StarList->AddItemFromPool(GlobalDefine::GetShipStarURL(i < ship.AscensionLevel(), i < ship.BlessingLv()));
}

void UI_ShipInformation::SetShipInfo(const ship_info_raw* ship, int level, int rank, int ascensionLevel,
                                     int blessingLevelId) {
    if (!ship) return;
    m_ShipColorIcon->SetUrl(ship->ShipColorIconPath());
    m_ShipType->SetUrl(ship->ShipTypeIconPath());
    m_title->SetText(ship->LocalizationName());
    if (level > 0) m_level->SetText(LevelText("LOC_LVL", level));
    m_star->SetSelectedIndex(rank);
    const std::array stars{m_star01, m_star02, m_star03, m_star04, m_star05, m_star06, m_star07, m_star08, m_star09};
    // A rank above 9 has no more stars to set.
    for (int i = 0; i < std::min<int>(rank, stars.size()); ++i) {
        stars[i]->m_c1->SetSelectedIndex(i < ascensionLevel);
        // The last digit of the id is the number of blessed stars, limited to the ascended ones.
        // An id ending in 3 with ascension 2 marks two stars, and an id ending in 0 marks none.
        stars[i]->m_c2->SetSelectedIndex(i < ascensionLevel && i < blessingLevelId % 10);
    }
}

void UI_ShipInformation::SetShipInfo(const ShipItemData& ship) {
    const ShipLevelRankAttribute& attribute = ship.LevelRankAttribute();
    SetShipInfo(ship.ShipInfoRaw(), attribute.Level(), attribute.Rank(), ship.AscensionLevel(), ship.BlessingLvId());
}

void UI_ShipCardWithExp::SetShipData(const std::shared_ptr<ShipItemData>& ship, int specifiedExpValue) {
    const ShipLevelRankAttribute& attribute = ship->LevelRankAttribute();
    const ship_levelup_raw* next = attribute.ShipNextLevelUpRaw;
    // With 30 of 120 points the bars show 25. At the highest level they are full, and a missing
    // row or a requirement of 0 leaves them empty, which also avoids dividing by 0.
    const float share = attribute.IsLevelMax    ? 1
                        : next && next->exp > 0 ? static_cast<float>(ship->Exp()) / static_cast<float>(next->exp)
                                                : 0;
    m_Card->SetCommonItemData(ship);
    m_Pre_Exp->SetValue(share * 100);
    m_Cur_Exp->SetValue(share * 100);
    m_c1->SetSelectedPage(attribute.IsLevelMax ? Page_c1::highest : Page_c1::growing);
    // The given value changes only this text, not the bars.
    m_AddExp->SetText(
        attribute.IsLevelMax ? "" : Utils::ToThousand(specifiedExpValue < 0 ? ship->Exp() : specifiedExpValue));
}

}  // namespace common
