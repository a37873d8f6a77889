// The card of raids among the battle modes.
#include "framework/text/number_text.h"
#include "services/profile/player_card_info_data.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/lobby/UI_Button_BattleMode_Item.h"
#include "ui/modes/battle_mode_card.h"
#include "ui/raid/raid_window.h"

namespace {

class PVPRaidViewImpl : public UIBattleModeItemViewController {
    void UpdateItem(const mode_list_raw& mode, ListTransitionController& list) override {
        using enum lobby::UI_RaidCurrentRank::Page_c1;
        UIBattleModeItemViewController::UpdateItem(mode, list);
        mItem->m_RaidCurrentRank->m_c1->SetSelectedPage(ranked);
        mItem->m_RaidCurrentRank->m_ProgressNum->SetText(Utils::ToThousand(OwnCups()));
        mItem->m_RaidCurrentRank->m_CurrentRank->SetUrl(GetRankIconUrl());
        mItem->m_TagTeamCurrentRankItem->m_c1->SetSelectedPage(none);
        // The comparison doubles as the page index: a positive season score gives 1, anything else
        // 0. While the mode is locked, this line leaves the index alone.
        if (IsUnlocked()) mItem->m_ShowRedPoint->SetSelectedIndex(Service<PvpService>().SeasonEndScore > 0);
    }

    void OnTimerUpdate() override { mItem->m_RaidCountDown->m_title->SetText(SeasonLeftText()); }

    // An empty URL stands for "no rank", which includes the time before the own card exists. That
    // check has to come first because the card is dereferenced.
    static std::string GetRankIconUrl() {
        const raid_rank_info_raw* rank = OwnCard() ? Service<PvpService>().EarnedRankOf(*OwnCard()) : nullptr;
        return rank ? rank->RankIconUrl() : "";
    }
};

}  // namespace

// The class sits in an unnamed namespace, so other files can reach it only through this
// registration.
GATHERED(BattleModeCards& cards) { cards.Add<PVPRaidViewImpl>(protocol::BattleModePvpRaid); }
