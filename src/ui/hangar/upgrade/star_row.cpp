/*
 * Drives the row through controllers, whose selected index picks the look. The SetStars overloads
 * set the lasting state, and the other setters start or stop animations on top of it. Stars()
 * fixes the order from left to right on which the loops rely.
 */
#include "ui/hangar/upgrade/star_row.h"

#include "engine/ui/controller.h"
#include "engine/ui/image.h"
#include "engine/ui/transition.h"
#include "ui/common/UI_Star.h"

namespace lobby {

std::vector<common::UI_Star*> UI_ShipRankUpStarTips::Stars() const {
    return {m_star01, m_star02, m_star03, m_star04, m_star05, m_star06, m_star07, m_star08, m_star09};
}

void UI_ShipRankUpStarTips::SetStars(int rank, int ascensionLevel) {
    m_c1->SetSelectedIndex(rank);
    // The comparison yields index 1 or 0: at ascension level 2, the stars at 0 and 1 are marked
    // and the rest cleared.
    for (int i = 0; common::UI_Star * star : Stars()) star->m_c1->SetSelectedIndex(i++ < ascensionLevel);
}

void UI_ShipRankUpStarTips::SetStars(int rank, int ascensionLevel, int blessingLv) {
    SetStars(rank, ascensionLevel);
    // Blessing marks never outnumber ascension marks: ascension 3 with blessing 5 marks three
    // stars.
    const int blessed = std::min(ascensionLevel, blessingLv);
    for (int i = 0; common::UI_Star * star : Stars()) star->m_c2->SetSelectedIndex(i++ < blessed);
}

void UI_ShipRankUpStarTips::SetWaitingRankUp(bool waitingRankUp) {
    m_CanRankUp->SetSelectedIndex(waitingRankUp);
    if (waitingRankUp) m_StarBlink->Play(ui::Transition::kForever, 0);
    else m_StarBlink->Stop();
}

void UI_ShipRankUpStarTips::SetShowRankUpComplete(bool showRankUp, float animDelay, Callback<void()> callback) {
    m_ShowRankUp->SetSelectedIndex(showRankUp);
    if (!showRankUp) return callback();
    // Keeps the new star invisible during the delay, until its fade-in starts.
    m_star_rankup->SetAlpha(0);
    DelayedCall(animDelay, Guard(this, [this, callback] {
                    m_StarFadeIn->Play();
                    callback();
                }));
}

void UI_ShipRankUpStarTips::SetWaitingBlessingUp(bool waitingBlessingUp, int curBlessingLv, int targetBlessingLv) {
    for (int i = 0; common::UI_Star * star : Stars()) {
        // From level 2 to 4, the stars at 2 and 3 blink.
        const bool blinks = waitingBlessingUp && i >= curBlessingLv && i < targetBlessingLv;
        star->m_showBlessingBlink->SetSelectedIndex(blinks);
        if (blinks) star->m_Blink->Play(ui::Transition::kForever, 0);
        else star->m_Blink->Stop();
        ++i;
    }
}

}  // namespace lobby
