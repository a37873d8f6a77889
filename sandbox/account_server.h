// The web server that knows the accounts. It lists the game servers and lets players in.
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

// What a player has bound to his account.
struct Bindings {
    std::map<std::string, std::string> channels;  // his id with each of those
    std::string email;
    int64_t deleteTime = 0;  // in seconds, if he has asked for that
    FIELDS(channels, email, deleteTime)
};

class AccountServer {
public:
    AccountServer(int loginPort, std::string dataHostUrl, SavedFile& file);

    const std::string& Url() const { return mUrl; }

    // It answers on threads of its own, and never waits for a frame: who uses anything below holds this lock, as
    // handlers and Sandbox::Do do.
    std::recursive_mutex lock;
    int64_t now = 0;  // the date as of the last frame
    int secondsUntilDeletion = 0;
    std::map<std::string, std::string> tokens;        // of all accounts; empty before the first sign-in
    std::string chosenAccount;                        // in place of the device's own, once
    std::string ownAccount;                           // the last that a device has founded; see CheckLogin
    std::map<std::string, std::string> accountsById;  // as the login server has told them to clients

    std::string EmailOf(const std::string& account) const;  // empty when he has bound none

    // Checks a receipt, with the lock; gives the code of the answer.
    std::function<int(const std::map<std::string, std::string>& form)> checkReceipt;

    // What a path answers in place of the usual: a status other than 200, or a text.
    struct Trouble {
        int status = 200;
        std::string body;
    };
    nlohmann::json versionCheck;    // what clients learn before anything else
    bool allowsTypedNames = false;  // then whoever types a player's name plays as him
    std::map<std::string, Trouble> trouble;

    // The last request to each path, as its form fields.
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

    std::string AccountOf(const Form& form) const;  // by its channel and the id there; empty for none
    int64_t DeleteTimeOf(const std::string& account) const;
    void CarryOutDeletions();
    std::string AccountWithChannel(const Form& form) const;  // empty when nobody has bound it
    nlohmann::json ChannelsOf(const std::string& account) const;

    const int mLoginPort;
    const std::string mDataHostUrl;
    SavedFile& mFile;
    std::map<std::string, Bindings> mBindings;  // by account; saved before the answer that changes them
    httplib::Server mServer;
    std::string mUrl;
    WebThread mThread;
};

}  // namespace sandbox
