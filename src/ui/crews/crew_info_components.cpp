/*
 * Copies crew and set data into layout components as texts and page choices. The setters keep none
 * of that data themselves, so to show another crew or set the owner calls them again. Both set
 * components pick their page with the same test, more than one tier, and take the bonus text from
 * the same helper.
 */
#include "ui/crews/crew_info_components.h"

#include "config/crews_info_raw.h"
#include "config/crews_set_info_raw.h"
#include "config/loc.h"
#include "items/crew_item_data.h"
#include "ui/crews/crew_texts.h"
#include "ui/lobby/UI_Crew_MinorAttrItem.h"

namespace lobby {

void UI_Crew_Info::SetCrew(const CrewItemData& crew) {
    m_Rarity->SetRarity(crew.Rarity());
    m_SlotName->SetText(crew.LocalizationName());
    // front() on an empty list is undefined, so without a main attribute both texts are left as
    // they are.
    if (!crew.MainAttrList().empty()) {
        m_MainAttrName->SetText(crew.MainAttrList().front().GetAttrTitle());
        m_MainAttrValue->SetText(crew.MainAttrList().front().GetAttrValueText());
    }
    m_c1->SetSelectedPage(crew.IsAccessory() ? Page_c1::accessory : Page_c1::crew);
    if (crew.IsAccessory()) m_Nation->SetText(CrewNationName(crew.CrewsInfoRaw()->nation));
}

void UI_Crew_MinorAttrList::SetCrew(const CrewItemData& crew) {
    using Row = UI_Crew_MinorAttrItem;
    m_None->SetVisible(crew.MinorAttrList().empty());
    // The lambda holds its own copy of the crew, so it doesn't depend on the caller's reference
    // staying alive.
    m_list->Fill<Row>(crew.MinorAttrList(), Unguarded([crew](Row& row, const CrewAttribute& attr) {
                          const CrewAttribute* enchant = crew.GetMinorEnchantAttr(attr);
                          // A null enchant means the attribute has none, so it is tested before
                          // IsMaxChange is read.
                          row.m_c1->SetSelectedPage(!enchant               ? Row::Page_c1::plain
                                                    : enchant->IsMaxChange ? Row::Page_c1::best
                                                                           : Row::Page_c1::enchanted);
                          if (enchant) row.m_EnchantValue->SetText("+" + enchant->GetAttrValueText());
                          // Level 2 gives "Title (2)"; level 0 gives the bare title.
                          row.m_title->SetText(attr.Level >= 1 ? fmt::format("{} ({})", attr.GetAttrTitle(), attr.Level)
                                                               : attr.GetAttrTitle());
                          row.m_Value->SetText(attr.GetAttrValueText());
                      }));
}

void UI_Crew_SetInfo::SetData(const crews_set_info_raw& setInfoRaw) {
    m_c1->SetSelectedPage(CrewSetTierCount(setInfoRaw.set_type) > 1 ? Page_c1::tiers : Page_c1::one_tier);
    m_Desc->SetText(CrewSetBonusText(setInfoRaw));
}

void UI_Crew_SetInfo_For_Tips::SetData(const crews_set_info_raw& setInfoRaw, int equipNum) {
    const int tiers = CrewSetTierCount(setInfoRaw.set_type);
    m_c1->SetSelectedPage(tiers > 1 ? Page_c1::tiers : Page_c1::one_tier);
    m_SetName->SetText(Loc("LOC_CREW_SET_NUM", setInfoRaw.crews_bonus));
    m_Desc->SetText(CrewSetBonusText(setInfoRaw));
    // The second number is how many tiers the set has, not how many crews it needs.
    m_VariableSetName->SetText(Loc("LOC_CREW_VARIABLE_SET_TIPS", equipNum, tiers));
}

}  // namespace lobby
