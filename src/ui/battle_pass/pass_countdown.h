// How long a pass can still be played, or claimed: the same in its menu and in its window.
#pragma once

#include "config/loc.h"
#include "services/activities/activity_info.h"
#include "ui/common/short_texts.h"

template <class Layout>
void ShowCountDown(Layout& panel, const ActivityInfo& pass) {
    panel.m_c1->SetSelectedIndex(pass.IsCloseNotEnd());
    panel.m_CountDown->SetText(DurationText(pass.CloseLeftTime()));
    panel.m_EndTips->SetText(Loc("LOC_EVENT_OVER_TIPS") + " " + DurationText(pass.EndLeftTime()));
}
