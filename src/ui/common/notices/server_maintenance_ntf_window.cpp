#include "ui/common/notices/server_maintenance_ntf_window.h"

#include "config/l_common_raw.h"
#include "config/localization_manager.h"
#include "config/localized_units.h"
#include "engine/ui/rich_text.h"
#include "framework/time_manager.h"
#include "protocol/player/client_info.pb.h"
#include "ui/common/UI_Button_Close.h"
#include "ui/common/UI_Server_Maintenance_Notify.h"

void UIServerMaintenanceNtfWindow::Init() {
    UIWindow::Init();
    GetComponent<common::UI_Server_Maintenance_Notify>()->m_Btn02->onClick.Add(this, [this] { Hide(); });
}

void UIServerMaintenanceNtfWindow::SetData(std::any data) {
    auto& info = *std::any_cast<protocol::MaintenanceInfo*>(data);
    info.set_show_time(0);
    FillTexts(Guard(this, [this, seconds = info.during()] {
        const std::string during = HotfixUtils::TimeToLocString(seconds, TimeToStringType::Time4);
        GetComponent<common::UI_Server_Maintenance_Notify>()->m_Text_Message->SetText(
            LocalizationManager::Instance().GetLocalizedStringWithParameters<l_common_raw>("LOC_MAINTENANCE_NTF",
                                                                                           during));
    }));
    TimeManager::Instance().ClearTimer(mTimer);
    mTimer = TimeManager::Instance().DoLoop(0, 1000,
                                            Guard(this, [this, start = info.start_time()] { ShowCountdown(start); }));
}

void UIServerMaintenanceNtfWindow::ShowCountdown(int64_t startTime) {
    const int64_t left = startTime - TimeManager::Instance().ServerSecondUtcTimestamp();
    GetComponent<common::UI_Server_Maintenance_Notify>()->m_Countdown->SetText(
        HotfixUtils::TimeToLocString(left, TimeToStringType::Time4));
}

void UIServerMaintenanceNtfWindow::OnHide() {
    UIWindow::OnHide();
    TimeManager::Instance().ClearTimer(mTimer);
}
