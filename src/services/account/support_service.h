// Opens the platform's support page, which answers frequent questions.
#pragma once

#include "services/service_base.h"

class SupportDesk;

class HelpshiftService : public ServiceBase {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    bool ShowFAQs();  // returns false if the platform has no support page

private:
    SupportDesk* mDesk = nullptr;  // null if the platform has no support page, or nobody is logged in
};
