/*
 * Writes the three star conditions of one level into a popup that closes by its button or by a tap
 * on the veil behind it.
 */
#include "ui/campaign/star_level_window.h"

#include "config/campaign_level_raw.h"
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_LevelDetail_Main.h"

void UICampaignStarLevelWindow::Init() {
    UIWindow::Init();
    mMain->m_Veil->SetVisible(true);
    HideOnClick({mMain->m_Veil, mMain->m_Window->m_Button_Close});
}

void UICampaignStarLevelWindow::SetData(std::any data) {
    // The any must hold exactly this pointer type: a pointer to a non-const row makes the cast
    // throw std::bad_any_cast. The pointer itself must not be null.
    const auto& level = *std::any_cast<const campaign_level_raw*>(data);
    mMain->m_Tips1->SetText(Loc<l_levels_raw>(level.star1_condition_desc));
    mMain->m_Tips2->SetText(Loc<l_levels_raw>(level.star2_condition_desc));
    mMain->m_Tips3->SetText(Loc<l_levels_raw>(level.star3_condition_desc));
}

WINDOW(UICampaignStarLevelWindow, .layer = UILayerOrder::POP)
