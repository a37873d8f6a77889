// The support desk, which knows the player for as long as he is logged in.
#pragma once

#include "services/service_base.h"

class SupportDesk;

class HelpshiftService : public ServiceBase {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    void ShowFAQs();  // on a device without a desk it begins a mail to the support

private:
    SupportDesk* mDesk = nullptr;  // while it is installed
};
