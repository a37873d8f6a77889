/*
 * Keeps the bound address apart from the one that is still being verified. Callers set the
 * address, request the email and then check the code, in this order, and events report how it
 * went.
 */
#pragma once

#include <string>

#include "services/lobby_session_service.h"

class BindEmailService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg&) override;
    void ClearOnLogout() override;

    const std::string& EmailAddress() const { return mEmailAddress; }
    bool HasBind() const { return !mEmailAddress.empty(); }

    void SetEmailAddress(std::string address) { mTempEmailAddress = std::move(address); }
    const std::string& TempAddress() const { return mTempEmailAddress; }
    void BackendSendBindEmail() { SendEmail(); }
    Event<> OnVerificationEmailSendFinish;
    void BackendCheckVerificationCode(const std::string& code) { CheckCode(code); }
    Event<> OnVerificationCodeCheckSuccess;
    Event<const std::string&> OnRefused;  // text key of the reason

private:
    Task<> SendEmail();
    Task<> CheckCode(std::string code);

    std::string mEmailAddress;
    // Both requests send it. It stays set after a success, until the logout or the next
    // SetEmailAddress.
    std::string mTempEmailAddress;
    int64_t mLastBindTime = 0;  // server time when the last email with a code was sent
};
