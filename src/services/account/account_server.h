// Where the account server is, and the codes that it answers with.
#pragma once

#include <string>

#include "base/names.h"
#include "base/singleton.h"

struct AccountServer : Singleton<AccountServer> {
    AccountServer();  // as content/resources/AccountServer.asset says

    std::string HttpUrlBase;  // with a slash at its end, like the hosts of the game servers
    std::string AccessToken;

    std::string AdhocUrlBase;  // in its place, for clients newer than the released one
    const std::string& RuntimeHttpUrlBase() const { return AdhocUrlBase.empty() ? HttpUrlBase : AdhocUrlBase; }
    bool IsAdhocServer() const { return RuntimeHttpUrlBase() != HttpUrlBase; }

    std::string BossGuidUrl;  // the page that explains the fleet's boss; the version check learns it
};

// The codes of its answers. USER_NOT_BIND_PF: the outside account has no game account yet. BLOCKED_BY_WHITE_LIST: only
// the operators may play, for maintenance.
ENUM(LoginServerCode, None = 0, Ok = 2000, WhiteList = 4001, ServerClosed, ProgramError1, ProgramError2,
     MissedKey = 5000, AccountCreateFailed, UserNameEmpty, UserNotExist, PfOrOpenIdEmpty, UserNotExistByPfOrOpenId,
     ServerListConfigNotExist1, ServerListConfigError1, SubAccountCreateFailed, ServerListConfigError2 = 6001,
     ServerListConfigNotExist2, BLOCKED_BY_WHITE_LIST = 148609, USER_NOT_BIND_PF = 148640, BIND_ID_NOT_MATCH = 148705,
     EmailAddressInUse = 149101, InvalidEmailAddress = 149102)
