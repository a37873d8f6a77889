// The support desk. It knows the player while they are logged in.
#pragma once

#include "services/service_base.h"

class SupportDesk;

class HelpshiftService : public ServiceBase {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    bool ShowFAQs();  // false on a device without a desk

private:
    SupportDesk* mDesk = nullptr;  // while it is installed
};
