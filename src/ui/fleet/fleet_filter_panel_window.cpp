/*
 * Edits a fleet search filter on a private copy, mChosen, and hands the result back through the
 * shared mFilterInfo. SetFilterInfo has to run before the player touches the controls, because the
 * sort and confirm handlers dereference mFilterInfo. The four minimum-value rows write into
 * mChosen as they change, while language, join type and the checkbox are read from their controls
 * only on confirmation.
 */
#include "ui/fleet/fleet_filter_panel_window.h"

#include "config/loc.h"
#include "config/system_config.h"
#include "framework/text/number_text.h"
#include "ui/fleet/fleet_language_select_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Search_Panel_Transition.h"

lobby::UI_Search_Panel& UIFleetFilterPanelWindow::Panel() const { return *mMain->m_Search_Panel; }

void UIFleetFilterPanelWindow::Init() {
    UIWindow::Init();
    HideOnClick({Panel().m_Bg->m_Button_Close});
    Panel().m_OrderType->onChanged.Add(this, &UIFleetFilterPanelWindow::OnOrderTypeChanged);
    Panel().m_Button_Send->onClick.Add(this, &UIFleetFilterPanelWindow::OnConfirmButtonClick);
}

void UIFleetFilterPanelWindow::SetFilterInfo(std::shared_ptr<FleetFilterInfo> filter) {
    mFilterInfo = std::move(filter);
    // Work on a copy, so that closing the panel without confirming leaves these values in the
    // shared filter as they were.
    mChosen = *mFilterInfo;
    SetFilterPanel();
}

void UIFleetFilterPanelWindow::SetFilterPanel() {
    FillLanguages(*Panel().m_Language, mChosen.LanguageIndex);
    Panel().m_JoinType->SetSelectedIndex(mChosen.JoinType);
    Panel().m_Members->m_Button_Check->SetSelected(mChosen.IsNotShowFullMembers);
    SetValueRow(*Panel().m_Members, "LOC_FLEET_COLUMN_MEMBERS", mChosen.MemberCount, 1,
                SystemConfig::FleetMembersMaxCount);
    SetValueRow(*Panel().m_ActivityStars, "LOC_FLEET_COLUMN_STARS", mChosen.ActivityStars, 0,
                SystemConfig::FleetMaxActivityStars);
    SetValueRow(*Panel().m_Power, "LOC_FLEET_COLUMN_POWER", mChosen.Power, 0, SystemConfig::FleetMaxPower);
    SetValueRow(*Panel().m_RankingPoints, "LOC_FLEET_COLUMN_POINTS", mChosen.RankingPoints, 0,
                SystemConfig::FleetMaxRankPoints);
    // The position of each item is cast to FleetSortType, so this order must match the enum's
    // values.
    Panel().m_OrderType->SetItems({Loc("LOC_FLEET_COLUMN_MEMBERS"), Loc("LOC_FLEET_COLUMN_STARS"),
                                   Loc("LOC_FLEET_COLUMN_POWER"), Loc("LOC_FLEET_COLUMN_POINTS")});
    Panel().m_OrderType->SetSelectedIndex(static_cast<int>(mChosen.SortType));
}

// --- Minimum values

void UIFleetFilterPanelWindow::SetValueRow(lobby::UI_FleetFilter_Item& row, const char* titleKey, int& value, int min,
                                           int max) {
    // The handlers below keep references to row and value, so both must outlive them. The values
    // passed in are fields of mChosen, which live as long as the window.
    row.m_title->SetText(Loc(titleKey));
    row.m_Slider->SetMin(static_cast<float>(min));
    row.m_Slider->SetMax(static_cast<float>(max));
    row.m_Slider->wholeSteps = true;
    row.m_Button_Add->onClick.Add(this, [&row, &value] { SetValue(row, value, value + 1); });
    row.m_Button_Minus->onClick.Add(this, [&row, &value] { SetValue(row, value, value - 1); });
    row.m_Slider->onChanged.Add(this,
                                [&row, &value] { SetValue(row, value, static_cast<int>(row.m_Slider->Value())); });
    // Clamps the starting value to the new range and fills in the number text.
    SetValue(row, value, value);
}

// With a range of 1 to 50, pressing minus at 1 asks for 0, which is clamped back to 1, and the
// text stays "1/50".
void UIFleetFilterPanelWindow::SetValue(lobby::UI_FleetFilter_Item& row, int& value, int wanted) {
    const int min = static_cast<int>(row.m_Slider->Min()), max = static_cast<int>(row.m_Slider->Max());
    // std::clamp is undefined if its upper bound is below its lower one, so the upper bound is
    // raised to min when needed.
    value = std::clamp(wanted, min, std::max(min, max));
    row.m_Slider->SetValue(static_cast<float>(value));
    row.m_Num->SetText(fmt::format("{}/{}", Utils::ToThousand(value), Utils::ToThousand(max)));
}

// --- Applying the filter

void UIFleetFilterPanelWindow::OnOrderTypeChanged() {
    mChosen.SortType = static_cast<FleetSortType>(Panel().m_OrderType->SelectedIndex());
    // Both copies get the new order. If mChosen kept the old one, confirming would write it back
    // over the shared filter.
    mFilterInfo->SortType = mChosen.SortType;
}

void UIFleetFilterPanelWindow::OnConfirmButtonClick() {
    mChosen.LanguageIndex = SelectedLanguage(*Panel().m_Language);
    // An index of -1, meaning no selection, becomes 0 so that the cast gets a usable value.
    mChosen.JoinType = static_cast<protocol::FleetJoinType>(std::max(Panel().m_JoinType->SelectedIndex(), 0));
    mChosen.IsNotShowFullMembers = Panel().m_Members->m_Button_Check->Selected();
    *mFilterInfo = mChosen;
    // The shared filter is already written here, since the OnConfirm callback may start a search
    // that reads it.
    Hide();
    OnConfirm();
}

WINDOW(UIFleetFilterPanelWindow, .layer = UILayerOrder::POP, .blurred = true)
