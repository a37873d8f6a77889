// Shows the time left to play a pass, and afterwards to claim its rewards.
#pragma once

#include "config/loc.h"
#include "config/localized_units.h"
#include "services/activities/activity_info.h"

template <class Layout>
void ShowCountDown(Layout& panel, const ActivityInfo& pass) {
    panel.m_c1->SetSelectedIndex(pass.IsCloseNotEnd());
    panel.m_CountDown->SetText(HotfixUtils::TimeToLocString(pass.CloseLeftTime()));
    panel.m_EndTips->SetText(Loc("LOC_EVENT_OVER_TIPS") + " " + HotfixUtils::TimeToLocString(pass.EndLeftTime()));
}
