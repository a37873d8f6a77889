// Opens the device's support desk.
#pragma once

#include "services/service_base.h"

class SupportDesk;

class HelpshiftService : public ServiceBase {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    bool ShowFAQs();  // returns false if the device has no support desk

private:
    SupportDesk* mDesk = nullptr;  // null if the device has no support desk, or nobody is logged in
};
