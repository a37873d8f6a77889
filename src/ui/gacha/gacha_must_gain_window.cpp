/*
 * Fills in the rule texts of a guaranteed-ship offer from its configuration, and closes the window
 * on a tap outside the panel.
 */
#include "ui/gacha/gacha_must_gain_window.h"

#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "protocol/operator_data/gacha_event_config.pb.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_GachaMustGain_Main.h"

void UIGachaMustGainWindow::SetMustGain(int index, const protocol::GachaObtainShipActivityInfoConfig& config) {
    const std::string ship =
        Need(ship_info_raw::GetData(static_cast<int>(config.obtain_ship_id())), "the offer's ship").LocalizationName();
    const int times = static_cast<int>(config.max_times());
    mMain->m_Rule1->SetText(Loc("LOC_GACHA_ACTIVITY_3_DESC_1", times, ship, times, ship));
    // Pool numbers start at 1 and pages at 0, so pool 3 selects page 2. An index of 0 or less
    // leaves the page unchanged.
    if (index > 0) mMain->m_TokenName->SetSelectedIndex(index - 1);
    mMain->m_Rule3->SetText(Loc("LOC_GACHA_ACTIVITY_3_DESC_2", times, times, ship));
}

void UIGachaMustGainWindow::OnBlankClicked(ui::EventContext& context) {
    if (!mMain->m_Panel->Contains(context.position)) Hide();
}

WINDOW(UIGachaMustGainWindow, .layer = UILayerOrder::POP)
