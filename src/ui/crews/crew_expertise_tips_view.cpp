/*
 * Fills the card of one expertise book with its item, texts and attribute bonus, and closes it
 * with a transition.
 */
#include "ui/crews/crew_expertise_tips_view.h"

#include "config/attribute_text.h"
#include "config/change_attributes_raw.h"
#include "config/crew_enchant_info_raw.h"
#include "items/item_kinds.h"
#include "ui/lobby/UI_CrewExpertise_Tips_Transition.h"

void UICrewExpertiseTipsView::Init() {
    EnableTouchableOnPlayTransition = true;
    mMain->m_CrewExpertise_Tips->m_Bg->m_Button_Close->onClick.Add(this, &UICrewExpertiseTipsView::Close);
}

void UICrewExpertiseTipsView::SetCrewEnchant(const std::shared_ptr<CrewEnchantItemData>& item) {
    const auto& card = *mMain->m_CrewExpertise_Tips;
    card.m_Item->SetCommonItemData(item);
    card.m_Item->SetCommonItemTipsType(CommonItemTipsType::None);
    card.m_Name->SetText(item->LocalizationName());
    card.m_Desc->SetText(item->LocalizationDesc());
    const crew_enchant_info_raw& row = *item->CrewEnchantInfoRaw;
    // The attribute name is taken from the first value, and front() must not be called on an empty
    // list.
    if (row.attr_value.empty()) return;
    const auto& lowest = Need(change_attributes_raw::GetData(row.attr_value.front()), "a value of an enchantment");
    card.m_Attr->SetText(fmt::format("{} +{}", HotfixUtils::GetAttrLocName(lowest.ShipAttrType()), row.GetAttrDesc()));
}

void UICrewExpertiseTipsView::Close() {
    // A hidden card ignores the call, so OnClose isn't raised for it. Otherwise the event comes
    // from the transition's callback, not directly from this call.
    if (Visible()) TransitionHide(Guard(this, [this] { OnClose.Raise(); }));
}
