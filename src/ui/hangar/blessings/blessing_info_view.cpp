/*
 * Shows one blessing as it works on a given ship: description, attribute totals, one row per
 * level, and a button to choose it. SetData stores the ship and the blessing, and then SetDetails
 * and SetButton read both. The button reports through OnSkillSelectConfirm, directly or after a
 * confirmation box. Whether that box is needed depends on mNeedConfirm, which SetButton works out.
 */
#include "ui/hangar/blessings/blessing_info_view.h"

#include "config/attribute_raw.h"
#include "config/attribute_text.h"
#include "config/loc.h"
#include "config/ship_blessing_attrs_raw.h"
#include "config/ship_blessing_info_raw.h"
#include "config/ship_blessing_level_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "rules/blessing_prices.h"
#include "ui/hangar/blessings/blessing_confirm_window.h"
#include "ui/hangar/blessings/blessing_level_row.h"
#include "ui/lobby/UI_BlessingAttrTotal.h"
#include "ui/lobby/UI_BlessingDesc.h"
#include "ui/lobby/UI_BlessingInfo.h"

namespace {

template <class Row>
Row& AddDetail(ui::List& details) {
    return dynamic_cast<Row&>(*details.AddItemFromPool(Row::kUrl));
}

// Returns the text for a bonus, such as "+500 +5%".
std::string TotalText(float total, float percentage, int showType) {
    const auto gain = [](float value, int type) { return "+" + HotfixUtils::GetAttrValueText(value, type, true); };
    if (showType != 0 || percentage <= 0) return gain(total, showType);
    // The total includes the percentage as a fraction: 500.05 with 0.05 leaves 500, which gives
    // "+500 +5%". A remainder up to 0.5 is left out, so 0.05 with 0.05 gives only "+5%".
    const float amount = total - percentage;
    return (amount > 0.5f ? gain(amount, 0) + " " : "") + gain(percentage, 1);
}

}  // namespace

void UIShipBlessingInfoView::Init() {
    mMain->m_btnCommon->onClick.Add(this, &UIShipBlessingInfoView::OnConfirmButtonClicked);
    mMain->m_btnCommonWithValue->onClick.Add(this, &UIShipBlessingInfoView::OnConfirmButtonClicked);
}

// After this the pointers are null, so SetData must run before SetDetails or SetButton is used
// again.
void UIShipBlessingInfoView::Reset() {
    mCurrentShip = nullptr;
    mSelectedBlessingInfoRaw = nullptr;
    mNeedConfirm = false;
    mMain->m_Detail->RemoveChildrenToPool();
    mMain->m_btnStyle->SetSelectedPage(Layout::Page_btnStyle::none);
}

// Shows the ship's own blessing. Without a ship or a blessing it returns early and leaves the view
// as it was, so call Reset to empty it.
void UIShipBlessingInfoView::SetData(const Ship& ship, UIType uiType) {
    if (const auto* own = ship ? ship_blessing_info_raw::GetData(ship->BlessingId()) : nullptr)
        SetData(ship, *own, uiType);
}

// The ship must not be null. Only a pointer to the blessing is kept, so its row has to outlive
// this view's use of it.
void UIShipBlessingInfoView::SetData(const Ship& ship, const ship_blessing_info_raw& blessing, UIType uiType) {
    mCurrentShip = ship;
    mSelectedBlessingInfoRaw = &blessing;
    mMain->m_SkillName->SetText(blessing.LocalizedName());
    mMain->m_SkillIcon->Show(&blessing);
    // Limits count from 1 and pages from 0, so limit 3 selects page 2.
    mMain->m_Rarity->m_c1->SetSelectedIndex(blessing.rarity_limit - 1);
    mMain->m_LvTxt->SetText(Loc("LOC_LV_WITH_NUM", ship->BlessingLv()));
    mMain->m_IsNone->SetSelectedIndex(ship->BlessingLv() == 0);
    SetDetails();
    SetButton(uiType);
}

void UIShipBlessingInfoView::SetDetails() {
    const ship_blessing_info_raw& blessing = *mSelectedBlessingInfoRaw;
    const int level = mCurrentShip->BlessingLv(), rarity = mCurrentShip->Rarity();
    ui::List& details = *mMain->m_Detail;
    details.RemoveChildrenToPool();

    auto& description = AddDetail<lobby::UI_BlessingDesc>(details);
    description.m_title->SetText(blessing.LocalizedDesc());
    // Adds the text's top offset below it as well: a text 40 high at Y 6 gives a height of 52.
    description.SetHeight(description.m_title->Height() + 2 * description.m_title->Y());

    auto totals = ship_blessing_level_raw::GetTotalChangeAttrs(blessing.id, level, rarity);
    for (const int id : ship_blessing_attrs_raw::GetAvailableAttributes()) {
        auto& row = AddDetail<lobby::UI_BlessingAttrTotal>(details);
        const int showType = Need(attribute_raw::GetData(id), "row of an attribute").show_type;
        const EnumShipInfoAttr type = Attributes::IntToEnum(id);
        const float percentage =
            ship_blessing_level_raw::GetBlessingAttrPercentAddition(type, blessing.id * 100 + level, rarity);
        row.m_attrName->SetText(HotfixUtils::GetAttrLocName(type) + ": ");
        row.m_HasValue->SetSelectedIndex(totals[id] > 0);
        row.m_attrValue->SetText(totals[id] > 0 ? TotalText(totals[id], percentage, showType) : "- -");
    }
    // Lists the levels from 1 to the maximum and marks those reached: at level 3, rows 1 to 3.
    for (int each = 1; each <= SystemConfig::MaxBlessingLevel; ++each)
        AddDetail<lobby::UI_BlessingLevelRow>(details).Show(blessing.id, each, level >= each, rarity);
    // Brings the description back into view, wherever the list was scrolled for the previous
    // blessing.
    details.ScrollToItem(0);
}

void UIShipBlessingInfoView::SetButton(UIType uiType) {
    using Style = Layout::Page_btnStyle;
    const ship_blessing_info_raw& blessing = *mSelectedBlessingInfoRaw;
    const bool isJump = uiType == UIType::JumpToBlessing;
    // A choice is offered only in Auto mode, for a blessing other than the ship's own, and if the
    // ship is rare enough: a limit of 4 rules out rarity 3.
    mNeedConfirm = uiType == UIType::Auto && blessing.id != mCurrentShip->BlessingId() &&
                   mCurrentShip->Rarity() >= blessing.rarity_limit;
    const auto price = mNeedConfirm ? PriceOfBlessingChange(*mCurrentShip, blessing) : nullptr;
    // A price selects the priced button. A free choice or a jump gets the plain one, and anything
    // else gets none.
    mMain->m_btnStyle->SetSelectedPage(price ? Style::priced : mNeedConfirm || isJump ? Style::plain : Style::none);
    mMain->m_btnCommon->SetText(Loc(isJump ? "LOC_BTN_GOTO_BLESSING" : "LOC_BTN_BLESSING_SKILL_CHOOSE"));
    if (!price) return;
    mMain->m_btnCommonWithValue->SetUniversalItem(price);
    mMain->m_btnCommonWithValue->SetUseCustomButtonClick(true);
    mMain->m_btnCommonWithValue->CheckUniversalItemEnough();
}

void UIShipBlessingInfoView::OnConfirmButtonClicked() {
    const Callback<void()> confirm = Guard(this, [this] { OnSkillSelectConfirm(); });
    // A jump needs no confirmation, so its click goes straight to the owner's callback. So does a
    // choice for a ship whose BlessingLvId is 0.
    if (!mNeedConfirm || mCurrentShip->BlessingLvId() == 0) return confirm();
    const BlessingChangeModel change{mCurrentShip, mSelectedBlessingInfoRaw};
    // If the player can't pay, the lack window appears instead of the confirmation box, and
    // confirm doesn't run.
    if (!TryShowLackFor(change)) UIBlessingSelectConfirmWindow::Ask(change, confirm);
}
