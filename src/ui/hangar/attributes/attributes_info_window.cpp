/*
 * Fills a window with two pages, a description of the attributes and a table of what each source
 * adds to them. ShowFor collects the ship's values into the shared calculator once the window
 * exists, and then picks the layout. A page is created when its button is found selected, and is
 * kept from then on. The table is read from the calculator in UIAttrDetailView::OnShow, so the
 * calculator has to be filled before that.
 */
#include "ui/hangar/attributes/attributes_info_window.h"

#include "config/attribute_raw.h"
#include "config/attribute_text.h"
#include "framework/text/number_text.h"
#include "services/hangar/ship_power_calculator.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_AttrAddition.h"
#include "ui/lobby/UI_AttrDesc.h"
#include "ui/lobby/UI_AttrDetail.h"
#include "ui/lobby/UI_AttrRow.h"
#include "ui/lobby/UI_TotalAttribute_Main.h"

namespace {

struct AdditionLook {
    bool isShaded = false, isGreen = false;
};

float ValueIn(const attribute_pow_calc& source, const attribute_raw& attribute) {
    return source.GetAttrValue(Attributes::IntToEnum(attribute.id));
}

// A value up to 0.00001 gives an empty text, so rounding noise doesn't appear as a bonus. The cell
// itself stays, which keeps the rows of the columns aligned.
std::string AdditionText(const attribute_pow_calc& source, const attribute_raw& attribute) {
    const float value = ValueIn(source, attribute);
    return value > 0.00001f ? "+ " + HotfixUtils::GetAttrValueText(value, attribute.show_type, true) : "";
}

// Adds up the rounded values, so that the total matches the displayed ones.
std::string TotalText(const ShipPowerCalculator& sources, const attribute_raw& attribute) {
    // If rounding turns 10.4 into 10, five such sources give 50, where the raw sum would give 52.
    float total = 0;
    for (const attribute_pow_calc* source :
         {&sources.ShipBasicAttrPower, &sources.ShipCrewAttrPower, &sources.ShipHallAttrPower,
          &sources.ShipRaidAttrPower, &sources.ShipMasteryPower})
        total += Utils::GetRoundToIntFloatValue(ValueIn(*source, attribute), attribute.show_type > 0);
    return HotfixUtils::GetAttrValueText(total, attribute.show_type, true);
}

// Source is a single source with AdditionText, or the whole calculator with TotalText. Cells come
// in the order of GetShowInShipViewAttrRawList, the same as in m_List_Base, so a row reads
// straight across the columns.
template <class Source>
void FillAdditions(ui::List& column, const Source& source, std::string (*textOf)(const Source&, const attribute_raw&),
                   AdditionLook look) {
    column.RemoveChildrenToPool();
    for (const attribute_raw* attribute : attribute_raw::GetShowInShipViewAttrRawList()) {
        auto& cell = dynamic_cast<lobby::UI_AttrAddition&>(*column.AddItemFromPool());
        cell.m_Num->SetText(textOf(source, *attribute));
        // Cells are reused from a pool, so both looks are set even when they are off.
        cell.m_c2->SetSelectedIndex(look.isGreen);
        cell.m_c3->SetSelectedIndex(look.isShaded);
    }
}

}  // namespace

void UIAttrDetailView::OnShow() {
    const ShipPowerCalculator& sources = ShipPowerCalculator::GetTempShipPowerCalculator();
    mMain->m_List_Base->RemoveChildrenToPool();
    for (const attribute_raw* attribute : attribute_raw::GetShowInShipViewAttrRawList()) {
        auto& row = dynamic_cast<lobby::UI_AttrRow&>(*mMain->m_List_Base->AddItemFromPool());
        row.m_Name->SetText(HotfixUtils::GetAttrLocName(Attributes::IntToEnum(attribute->id)));
        row.m_Value->SetText(
            HotfixUtils::GetAttrValueText(ValueIn(sources.ShipBasicAttrPower, *attribute), attribute->show_type, true));
    }
    FillAdditions(*mMain->m_List_Crew, sources.ShipCrewAttrPower, AdditionText, {.isShaded = true, .isGreen = true});
    FillAdditions(*mMain->m_List_GreatHall, sources.ShipHallAttrPower, AdditionText, {});
    FillAdditions(*mMain->m_List_Raid, sources.ShipRaidAttrPower, AdditionText, {.isShaded = true});
    FillAdditions(*mMain->m_List_Mastery, sources.ShipMasteryPower, AdditionText, {});
    FillAdditions(*mMain->m_List_Total, sources, TotalText, {.isShaded = true});
}

void UIAttributesInfoWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Button_Close});
    mMain->m_Btn_TotalAttr->onChanged.Add(this, &UIAttributesInfoWindow::OnClickTotalAttr);
    mMain->m_Btn_AttrDesc->onChanged.Add(this, &UIAttributesInfoWindow::OnClickAttrDesc);
    // Creates the description page if its button is selected from the start, without waiting for a
    // change event.
    OnClickAttrDesc();
}

void UIAttributesInfoWindow::ShowFor(const std::shared_ptr<ShipItemData>& ship, bool showDetail) {
    // Fill the shared ShipPowerCalculator after the window has loaded, because other code may change it until then.
    UIWindowManager::Instance().ShowWindow<UIAttributesInfoWindow>(
        Unguarded([ship, showDetail](UIAttributesInfoWindow* window) {
            // The calculator is filled before SetShowAttrDetail, which may create the page that
            // reads it. The lambda holds its own shared_ptr, so the ship lives until the window
            // has loaded.
            if (showDetail)
                ShipPowerCalculator::GetTempShipPowerCalculator().CollectShipAttr(
                    *ship, ShipPowerCalculator::kPlayersCups, true);
            window->SetShowAttrDetail(showDetail);
        }));
}

void UIAttributesInfoWindow::SetShowAttrDetail(bool showAttrDetail) {
    mMain->m_c1->SetSelectedPage(showAttrDetail ? Layout::Page_c1::detail : Layout::Page_c1::description);
    // Creates the detail page at once if the total button is already selected, as no click may
    // follow.
    OnClickTotalAttr();
    mMain->m_HideDetail->SetSelectedIndex(!showAttrDetail);
}

template <class Page>
void UIAttributesInfoWindow::MakePageOnce(ui::Loader& host) {
    // Existing content means that the page was made before, so switching back and forth adds no
    // second child.
    if (host.Content()) return;
    // The URL comes first because the view is created from the content that the loader then holds.
    host.SetUrl(Page::Layout::kUrl);
    if (auto* page = UIViewManager::Instance().CreateViewFromLoader<Page>(host, host.Content(), true, true))
        AddChild(*page, true);
}

void UIAttributesInfoWindow::OnClickTotalAttr() {
    if (mMain->m_Btn_TotalAttr->Selected()) MakePageOnce<UIAttrDetailView>(*mMain->m_AttrDetail);
}

void UIAttributesInfoWindow::OnClickAttrDesc() {
    if (mMain->m_Btn_AttrDesc->Selected()) MakePageOnce<UIAttrDescView>(*mMain->m_AttrDesc);
}

WINDOW(UIAttributesInfoWindow, .blurred = true)
