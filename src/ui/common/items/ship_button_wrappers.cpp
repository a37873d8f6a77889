/*
 * Resets a ship card's pages and fills the variant with an experience bar, whose value combines
 * the ship's own experience with what it has gained in training.
 */
#include "ui/common/items/ship_button_wrappers.h"

#include "config/ship_levelup_raw.h"
#include "engine/ui/progress_bar.h"
#include "items/ship_item_data.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_ProgressBar.h"

namespace common {

void UI_Button_Ship_S_Multiply::ResetControllers() {
    m_c1->SetSelectedIndex(0);
    m_ShipCard_S->m_c1->SetSelectedIndex(0);
    m_ShipCard_S->m_c2->SetSelectedIndex(0);
    m_ShipCard_S->m_c3->SetSelectedIndex(0);
}

void UI_ShipWithExp_Multiply::SetCommonItemData(const std::shared_ptr<ShipItemData>& ship) {
    m_ShipButton->SetCommonItemData(ship);
    const int exp = ship->Exp() + Service<ShipTrainingService>().GetTrainExp(ship->Id());
    const ship_levelup_raw* next = ship->LevelRankAttribute().ShipNextLevelUpRaw;
    // A percentage: 150 own and 50 trained experience with 400 needed give 50. Without a next
    // level, or if it needs no experience, the bar is empty, which also avoids a division by zero.
    m_ShipExp->SetValue(next && next->exp > 0 ? static_cast<float>(exp) * 100 / static_cast<float>(next->exp) : 0);
}

}  // namespace common
