// The web server that knows the accounts. It lists the game servers and lets players in.
#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <string>

#include "sandbox/web_thread.h"

namespace sandbox {

class Sandbox;

class AccountServer {
public:
    explicit AccountServer(Sandbox& sandbox);
    void Stop() { mThread.Stop(); }

    const std::string& Url() const { return mUrl; }

    // Within Sandbox::Do. What a path answers in place of the usual: a status other than 200, or a text.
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

    Sandbox& mSandbox;
    nlohmann::json mBoundChannels = nlohmann::json::array();
    httplib::Server mServer;
    std::string mUrl;
    WebThread mThread;
};

}  // namespace sandbox
