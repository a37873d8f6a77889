/*
 * Fills a maintenance notice from the message passed to SetData and starts its countdown.
 */
#include "ui/common/notices/server_maintenance_ntf_window.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "protocol/player/client_info_data.pb.h"
#include "ui/common/UI_Server_Maintenance_Notify.h"
#include "ui/framework/ui_window_manager.h"

void UIServerMaintenanceNtfWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Btn02});
}

void UIServerMaintenanceNtfWindow::SetData(std::any data) {
    // The cast throws unless the data holds exactly this pointer type, and the pointer must not be
    // null. The next line changes the caller's own message.
    auto& info = *std::any_cast<protocol::MaintenanceInfo*>(data);
    info.set_show_time(0);
    // Copies the duration, so the callback does not need the message later.
    FillTexts(Guard(this, [this, seconds = info.during()] {
        const std::string during = HotfixUtils::TimeToLocString(seconds);
        mMain->m_Text_Message->SetText(Loc("LOC_MAINTENANCE_NTF", during));
    }));
    CountDown(*mMain->m_Countdown, {.until = info.start_time()});
}

WINDOW(UIServerMaintenanceNtfWindow, .layer = UILayerOrder::MESSAGE_BOX)
