/*
 * Fills a popup with the rules of one tournament, choosing the pages and the title key from the
 * numbers in its config.
 */
#include "ui/tournaments/introduction_window.h"

#include "config/loc.h"
#include "protocol/activity/activity_types.pb.h"
#include "protocol/operator_data/tournament_config.pb.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Tournament_ActionRules.h"
#include "ui/lobby/UI_Tournament_Introduction_Main.h"

void UITournamentIntroductionMainWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_WindowFrame->m_Button_Close});
}

void UITournamentIntroductionMainWindow::SetData(std::any config) {
    using Config = std::shared_ptr<const protocol::TournamentActivityInfoConfig>;
    // The any must hold exactly this shared_ptr type, or the cast throws std::bad_any_cast. The
    // pointer must not be null, as it is dereferenced at once.
    const auto& tournament = *std::any_cast<const Config&>(config);
    const auto select = [](ui::Controller* pages, uint32_t name) { pages->SetSelectedPage(std::to_string(name)); };
    select(mMain->m_c1, tournament.sub_type());
    std::string title = fmt::format("LOC_TOURNAMENT_RULE_TITLE_{}", tournament.sub_type());
    // This type has separate rules for each special action: with action 12, the title key gains
    // the suffix _12.
    if (tournament.sub_type() == protocol::TourType_Ymir) {
        select(mMain->m_ActionRules->m_c1, tournament.special_action_id());
        title += fmt::format("_{}", tournament.special_action_id());
    }
    mMain->m_WindowFrame->m_title->SetText(Loc(title));
}

WINDOW(UITournamentIntroductionMainWindow, .layer = UILayerOrder::POP, .blurred = true)
