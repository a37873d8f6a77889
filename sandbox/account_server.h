// The web server for accounts: lists the game servers and logs players in.
#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <nlohmann/json.hpp>
#include <string>

#include "base/names.h"
#include "sandbox/web_thread.h"

namespace sandbox {

class SavedFile;

struct Bindings {
    std::map<std::string, std::string> channels;  // the player's id in each login channel
    std::string email;
    int64_t deleteTime = 0;  // when the account is deleted, in seconds since 1970; 0 if the player has not asked for it
    FIELDS(channels, email, deleteTime)
};

class AccountServer {
public:
    AccountServer(int loginPort, std::string dataHostUrl, SavedFile& file);

    const std::string& Url() const { return mUrl; }

    // The server answers on its own threads, so hold this lock while using the members below.
    std::recursive_mutex lock;
    int64_t now = 0;  // milliseconds; updated in each frame
    int secondsUntilDeletion = 0;
    std::map<std::string, std::string> tokens;  // login tokens by account; empty before the first login
    std::string chosenAccount;                  // used at the next login instead of the device's account
    std::string ownAccount;                     // the last account created by the device
    std::map<std::string, std::string> accountsById;

    std::string EmailOf(const std::string& account) const;  // empty if none is bound

    // Checks the receipt of a purchase and returns the response code for the client. Called with the lock held.
    std::function<int(const std::map<std::string, std::string>& form)> checkReceipt;

    // Replaces the usual response of a URL path.
    struct Trouble {
        int status = 200;
        std::string body;
    };
    nlohmann::json versionCheck;    // response to the first request of each client
    bool allowsTypedNames = false;  // whether typing a player's name logs in as that player
    std::map<std::string, Trouble> trouble;

    // Form fields of the last request to each path.
    std::map<std::string, std::map<std::string, std::string>> requests;

private:
    using Form = std::map<std::string, std::string>;
    using Answer = nlohmann::json (AccountServer::*)(const Form& form);

    void Add(const std::string& path, Answer answer);
    nlohmann::json ListServers(const Form& form);
    nlohmann::json CheckVersion(const Form& form);
    nlohmann::json CheckLogin(const Form& form);
    nlohmann::json Bind(const Form& form);
    nlohmann::json Unbind(const Form& form);
    nlohmann::json SendEmail(const Form& form);
    nlohmann::json CheckEmailCode(const Form& form);
    nlohmann::json DeleteAccount(const Form& form);
    nlohmann::json KeepAccount(const Form& form);
    nlohmann::json CheckReceipt(const Form& form);

    std::string AccountOf(const Form& form) const;  // the account that the request signs in to, or an empty text
    int64_t DeleteTimeOf(const std::string& account) const;
    void CarryOutDeletions();
    // Returns the account bound to the form's channel_type and openid, or an empty text.
    std::string AccountWithChannel(const Form& form) const;
    nlohmann::json ChannelsOf(const std::string& account) const;

    const int mLoginPort;
    const std::string mDataHostUrl;
    SavedFile& mFile;
    std::map<std::string, Bindings> mBindings;  // by account
    httplib::Server mServer;
    std::string mUrl;
    WebThread mThread;
};

}  // namespace sandbox
