// Address of the account server, and the codes of its answers.
#pragma once

#include <string>

#include "base/names.h"
#include "base/singleton.h"

struct AccountServer : Singleton<AccountServer> {
    AccountServer();  // reads content/resources/AccountServer.asset

    std::string HttpUrlBase;  // ends with a slash
    std::string AccessToken;

    std::string AdhocUrlBase;  // address for clients that are newer than the released version
    const std::string& RuntimeHttpUrlBase() const { return AdhocUrlBase.empty() ? HttpUrlBase : AdhocUrlBase; }
    bool IsAdhocServer() const { return RuntimeHttpUrlBase() != HttpUrlBase; }

    std::string BossGuidUrl;  // web page that explains the fleet boss
};

// USER_NOT_BIND_PF: the external account has no game account yet. BLOCKED_BY_WHITE_LIST: maintenance, only operators
// may play.
ENUM(LoginServerCode, None = 0, Ok = 2000, WhiteList = 4001, ServerClosed, ProgramError1, ProgramError2,
     MissedKey = 5000, AccountCreateFailed, UserNameEmpty, UserNotExist, PfOrOpenIdEmpty, UserNotExistByPfOrOpenId,
     ServerListConfigNotExist1, ServerListConfigError1, SubAccountCreateFailed, ServerListConfigError2 = 6001,
     ServerListConfigNotExist2, BLOCKED_BY_WHITE_LIST = 148609, USER_NOT_BIND_PF = 148640, BIND_ID_NOT_MATCH = 148705,
     EmailAddressInUse = 149101, InvalidEmailAddress = 149102)
