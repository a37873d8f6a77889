/*
 * Draws the marker of one nation on the war map and answers taps on it. SetData stores the
 * nation's id, and UpdateUI selects the hidden, open or closed page and sets the moment at which
 * the countdown ends. The selected page then serves as the marker's state, from which
 * UpdateContDown picks a label and OnClickNation an action. The moment is kept in server time, so
 * the time left is worked out afresh on each call.
 */
#include "ui/nation_war/nation_war_item.h"

#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/nation_war_info_raw.h"
#include "config/system_config.h"
#include "framework/assets/asset_paths.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "services/nation_war/nation_war_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/nation_war/level_select_window.h"

namespace lobby {

void UI_NationWar_Item::SetData(const NationWarData& nation) {
    mNationId = nation.NationId();
    SetName(std::to_string(mNationId));
    UpdateUI(nation);
    onClick.Add(this, &UI_NationWar_Item::OnClickNation);
}

void UI_NationWar_Item::UpdateUI(const NationWarData& nation) {
    // Markers are reused for other nations, so the old moment is cleared first. A hidden nation
    // returns on the next line and thus has a countdown of 0.
    mTargetServerTimeSec = 0;
    if (nation.NationWarInfo->ishidden) return m_c1->SetSelectedPage(Page_c1::hidden);
    int64_t seconds = 0;
    // The seconds are used in both cases: as the time until closing if the war is open, and until
    // opening if it is closed.
    const bool isOpen = Service<NationWarService>().CheckIsOpened(mNationId, seconds);
    m_c1->SetSelectedPage(isOpen ? Page_c1::open : Page_c1::closed);
    mTargetServerTimeSec = ServerNow() + seconds;
    // Reads both the page and the target time, so it has to follow their assignment.
    UpdateContDown();
    m_ActionIcon->SetUrl(GlobalDefine::UI_NATION_WAR_PATH + nation.NationWarInfo->icon);
    m_NationName->SetText(Loc<l_levels_raw>(nation.NationWarInfo->name));
    UpdateEnergy(nation);
    UpdateStars(nation);
}

void UI_NationWar_Item::UpdateEnergy(const NationWarData& nation) {
    // Without a record there is no energy to show, and the icon and number are left as they are.
    if (!nation.RecordInfo) return;
    if (const auto energy = CommonItemData::CreateCommonItemData(SystemConfig::NationWarDummyEnergyItemType, 1))
        m_ActionPointIcon->SetUrl(energy->SmallIconPath());
    m_ActionPointStockNum->SetText(std::to_string(nation.LeftEnergy()));
}

void UI_NationWar_Item::UpdateStars(const NationWarData& nation) {
    const int stars = nation.GetTotalStars();
    m_c2->SetSelectedPage(stars > 0 ? Page_c2::stars : Page_c2::plain);
    m_StarNum->SetText(std::to_string(stars));
}

// Stops at 0 once the moment has passed: a target of 1000 at time 1010 gives 0, not -10.
int64_t UI_NationWar_Item::LeftCountDown() const { return std::max<int64_t>(mTargetServerTimeSec - ServerNow(), 0); }

void UI_NationWar_Item::UpdateContDown() {
    const std::string left = HotfixUtils::TimeToLocString(LeftCountDown());
    const auto state = m_c1->SelectedPage();
    if (state == Page_c1::open) m_CloseCountDown->SetText(left);
    if (state == Page_c1::closed) m_UnlockTips->SetText(left);
}

// A tap on a closed nation does nothing, as its label already shows the time until it opens.
void UI_NationWar_Item::OnClickNation() {
    const auto state = m_c1->SelectedPage();
    if (state == Page_c1::open) UINationWarLevelSelectWindow::Show(mNationId);
    if (state == Page_c1::hidden) Toast::ShowLocId("LOC_HIDDEN_TIPS");
}

}  // namespace lobby
