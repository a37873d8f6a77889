/*
 * Fills one row of a blessing's level list with the level number, an optional action text and the
 * attribute gains read from config tables. Show empties the pooled detail list, lets AddAction and
 * AddAttribute put lines in, then fits the row's height to them. One reached flag goes to the row
 * and to its lines, so they change appearance together.
 */
#include "ui/hangar/blessings/blessing_level_row.h"

#include "config/attribute_raw.h"
#include "config/attribute_text.h"
#include "config/change_attributes_raw.h"
#include "config/loc.h"
#include "config/ship_blessing_attrs_raw.h"
#include "config/ship_blessing_level_raw.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"
#include "ui/lobby/UI_BlessingSkillLvActionDesc.h"
#include "ui/lobby/UI_BlessingSkillLvAttrDesc.h"

namespace lobby {

void UI_BlessingLevelRow::Show(int blessingId, int level, bool isReached, int shipRarity) {
    m_LvTxt->SetText(std::to_string(level));
    m_HasTouchLevel->SetSelectedIndex(isReached);
    m_details->RemoveChildrenToPool();
    // The key packs both numbers: blessing 12 at level 3 reads row 1203. If there is no such row,
    // the level number still shows, without details.
    if (const ship_blessing_level_raw* row = ship_blessing_level_raw::GetData(blessingId * 100 + level)) {
        if (!row->desc.empty()) AddAction(row->LocalizedDesc(), isReached);
        for (const int id : row->change_attrs)
            if (const auto* gain = ship_blessing_attrs_raw::GetData(id)) AddAttribute(*gain, isReached, shipRarity);
    }
    // Resized only after the lines are in, because the row's height is taken from it. With Y 10
    // and list height 80 the row wants 100, but it never gets lower than its source size.
    m_details->ResizeToFit();
    SetHeight(std::max(SourceSize().y, m_details->Height() + 2 * m_details->Y()));
}

void UI_BlessingLevelRow::AddAction(const std::string& text, bool isReached) {
    auto& line =
        dynamic_cast<UI_BlessingSkillLvActionDesc&>(*m_details->AddItemFromPool(UI_BlessingSkillLvActionDesc::kUrl));
    line.m_title->SetText(text);
    line.m_hasTouchLv->SetSelectedIndex(isReached);
    line.SetHeight(line.m_title->Height());
}

void UI_BlessingLevelRow::AddAttribute(const ship_blessing_attrs_raw& gain, bool isReached, int shipRarity) {
    const change_attributes_raw* common = change_attributes_raw::GetData(gain.CommonChangeAttrId());
    // Checked before a line is taken from the pool, so a gain without its common change leaves no
    // blank line.
    if (!common) return;
    const change_attributes_raw* extra = change_attributes_raw::GetData(gain.GetExtraChangeAttrId(shipRarity));
    auto& line =
        dynamic_cast<UI_BlessingSkillLvAttrDesc&>(*m_details->AddItemFromPool(UI_BlessingSkillLvAttrDesc::kUrl));
    const int showType = Need(attribute_raw::GetData(common->attributes_id), "row of an attribute").show_type;
    const auto textOf = [showType](const change_attributes_raw& change) {
        // A percent change is formatted with show type 1, whatever the attribute's own type is.
        return HotfixUtils::GetAttrValueText(change.value, change.IsPercentValue() ? 1 : showType, true);
    };
    line.m_baseAttr->SetText(HotfixUtils::GetAttrLocName(common->ShipAttrType()) + "+" + textOf(*common));
    line.m_Rarity->SetSelectedIndex(extra ? shipRarity : 0);
    if (extra)
        line.m_rarityAttr->SetText(
            fmt::format("({}: {})", Loc(fmt::format("LOC_BLESSING_EXTRA_ATTR_RARITY_{}", shipRarity)), textOf(*extra)));
    line.m_hasTouchLv->SetSelectedIndex(isReached);
}

}  // namespace lobby
