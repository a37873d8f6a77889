/*
 * Answers the client's account requests over HTTP on the local machine. The constructor decodes
 * the stored bindings, registers a handler for each path and starts the server last. Add wraps
 * each handler in the same steps: it collects the form, takes the lock, records the request and
 * saves the bindings if they have changed. The handlers therefore run one at a time and share
 * tokens and mBindings without locking themselves. Binding requests name the player by acct_id,
 * which must already be in accountsById.
 */
#include "sandbox/account_server.h"

#include <algorithm>

#include "base/guid.h"
#include "sandbox/data_host.h"
#include "sandbox/saved_file.h"
#include "sandbox/stored_players.h"

namespace sandbox {

namespace {

using nlohmann::json;

constexpr int kOk = 2000;
// Also the answer for accounts that are unknown or already deleted.
constexpr int kNotBound = 148640;
constexpr int kOtherAccount = 148705;
constexpr int kAddressInUse = 149101;
constexpr int kInvalidAddress = 149102;

constexpr const char* kLocal = "3";  // login channel for the device's own account
// As with kLocal, the openid in the form is the account itself, without a search in the bindings.
constexpr const char* kTest = "1";

json Success(json data = json::object()) { return {{"code", kOk}, {"msg", "ok"}, {"data", std::move(data)}}; }
json Failure(int code, const char* message) { return {{"code", code}, {"msg", message}, {"data", json::object()}}; }

}  // namespace

// Keeps a reference to the file, which must outlive the server. The body uses mDataHostUrl because
// the parameter has been moved from.
AccountServer::AccountServer(int loginPort, std::string dataHostUrl, SavedFile& file)
    : mLoginPort(loginPort),
      mDataHostUrl(std::move(dataHostUrl)),
      mFile(file),
      mBindings(Decode<decltype(mBindings)>(file.Accounts())) {
    versionCheck = {
        {"maintenance_notice", json::object()},
        {"static_res_url",
         {{"apk_url", ""},
          {"static_url", ""},
          {"images_url", mDataHostUrl + DataHost::kPictures},
          {"od_res_url", ""},
          {"boss_guide_url", ""}}},
        {"channel_conf",
         {{"channel_type", "101"},
          {"app_cur_version", "1"},
          {"app_min_version", "1"},
          {"target_app_version", "1"},
          {"data_version", "1"},
          {"res_version", "1"},
          {"script_version", "1"},
          {"cdn_url", ""}}},
    };
    Add("server_list/info", &AccountServer::ListServers);
    Add("login_check/info", &AccountServer::CheckVersion);
    Add("third_party_login/check", &AccountServer::CheckLogin);
    Add("user_channel/bind", &AccountServer::Bind);
    Add("user_channel/unbind", &AccountServer::Unbind);
    Add("bind_email/send", &AccountServer::SendEmail);
    Add("bind_email/code", &AccountServer::CheckEmailCode);
    Add("delete_account/delete", &AccountServer::DeleteAccount);
    Add("delete_account/cancel", &AccountServer::KeepAccount);
    Add("order_check/google", &AccountServer::CheckReceipt);
    // The port is known only after the start, so the URL is built here. All paths are registered
    // by then.
    mUrl = "http://127.0.0.1:" + std::to_string(mThread.Start(mServer)) + "/";
}

void AccountServer::Add(const std::string& path, Answer answer) {
    mServer.Post("/qel-client-api/" + path,
                 [this, path, answer](const httplib::Request& request, httplib::Response& response) {
                     Form form;
                     // A form field that is sent twice keeps only one value.
                     for (const auto& [name, value] : request.params) form[name] = value;
                     std::unique_lock guard(lock);
                     requests[path] = form;
                     // Comparing the encoded bindings before and after spares the handlers from
                     // reporting changes. It also catches deletions carried out by a login that is
                     // then refused.
                     const std::string before = Encode(mBindings);
                     const auto wrong = trouble.find(path);
                     response.status = wrong == trouble.end() ? 200 : wrong->second.status;
                     // With trouble set for the path, the handler is not called at all, so the
                     // request changes no bindings.
                     response.set_content(wrong == trouble.end() ? (this->*answer)(form).dump() : wrong->second.body,
                                          "application/json");
                     if (Encode(mBindings) == before) return;
                     mFile.WriteAccounts(Encode(mBindings));
                     // Waiting for the file must not keep the lock, or other requests and the
                     // users of the public members would wait too.
                     guard.unlock();
                     if (!mFile.WaitUntilWritten()) response.status = 500;
                 });
}

json AccountServer::ListServers(const Form&) {
    return Success(json::array({{
        {"alias", "Sandbox"},
        {"key", "sandbox"},
        {"web_host", mUrl},
        {"data_host", mDataHostUrl},
        {"sys_id", "1"},
        {"protocol", 1},
    }}));
}

json AccountServer::CheckVersion(const Form&) {
    // Set at each request, so a change of allowsTypedNames takes effect at the next version check.
    versionCheck["debug_login"] = allowsTypedNames ? "1" : "0";
    return Success(versionCheck);
}

// Finds the account, refuses unknown ones unless the client asks to create one, and issues a new
// token that replaces the account's previous one.
json AccountServer::CheckLogin(const Form& form) {
    const std::string& channel = form.at("channel_type");
    const bool isOutside = channel != kLocal && channel != kTest;
    // Must come before the search for the account, so that a channel of a deleted account no
    // longer leads to it.
    CarryOutDeletions();
    std::string account = AccountOf(form);
    if (isOutside && account.empty()) return Failure(kNotBound, "nobody has bound this account");
    // The exchange empties chosenAccount, so the choice holds for one login only.
    if (channel == kLocal && !chosenAccount.empty()) account = std::exchange(chosenAccount, {});
    // Return to the device's own account if an older version left it logged in to a predefined player.
    else if (channel == kLocal && !ownAccount.empty() && std::ranges::count(StoredPlayers::Accounts(), account))
        account = ownAccount;
    // `now` is in milliseconds, deletion times in seconds: a time of 100 is due once `now` reaches
    // 100,000. A due account is treated as none, so the client is refused or gets a new one.
    if (const int64_t time = DeleteTimeOf(account); time != 0 && time <= now / 1000) account.clear();
    // `tokens` doubles as the list of known accounts. An unknown name that comes with a request to
    // create becomes the new account's name.
    if (!tokens.contains(account) && form.at("is_create_account") != "1") return Failure(kNotBound, "no such account");
    if (account.empty()) account = NewGuid();
    const std::string& token = tokens[account] = NewGuid();
    json data{
        {"openid", account},
        {"token_str", token},
        {"account_name", account},
        {"login_ip", "127.0.0.1"},
        {"login_port", mLoginPort},
        {"is_delete", DeleteTimeOf(account) != 0 ? "True" : "False"},
        {"delete_time", std::to_string(DeleteTimeOf(account))},
        {"bind_channels", ChannelsOf(account)},
    };
    if (channel == kLocal) data["local_openid"] = account;
    return Success(data);
}

std::string AccountServer::AccountOf(const Form& form) const {
    const std::string& channel = form.at("channel_type");
    return channel == kLocal || channel == kTest ? form.at("openid") : AccountWithChannel(form);
}

// At most one account can match among bindings made here, because Bind refuses an id that another
// account holds.
std::string AccountServer::AccountWithChannel(const Form& form) const {
    for (const auto& [account, bound] : mBindings)
        for (const auto& [channel, id] : bound.channels)
            if (channel == form.at("channel_type") && id == form.at("openid")) return account;
    return "";
}

json AccountServer::ChannelsOf(const std::string& account) const {
    json channels = json::array();
    // Searches with find, since operator[] would add an empty entry. The id also serves as the
    // nickname, as no other name is stored.
    if (const auto bound = mBindings.find(account); bound != mBindings.end())
        for (const auto& [channel, id] : bound->second.channels)
            channels.push_back({{"channel_type", channel}, {"nickname", id}});
    return channels;
}

std::string AccountServer::EmailOf(const std::string& account) const {
    const auto bound = mBindings.find(account);
    return bound == mBindings.end() ? "" : bound->second.email;
}

// An account holds one id per channel, so binding a second id replaces the first. Repeating a
// binding succeeds and changes nothing.
json AccountServer::Bind(const Form& form) {
    const std::string account = accountsById.at(form.at("acct_id")), owner = AccountWithChannel(form);
    if (!owner.empty() && owner != account) return Failure(kOtherAccount, "another player has bound it");
    mBindings[account].channels[form.at("channel_type")] = form.at("openid");
    return Success({{"bind_channels", ChannelsOf(account)}});
}

json AccountServer::Unbind(const Form& form) {
    const std::string account = accountsById.at(form.at("acct_id"));
    // Both the channel and the id must match the player's own binding. If nobody has bound them,
    // the result is empty and the request is refused too.
    if (AccountWithChannel(form) != account) return Failure(kOtherAccount, "the player has not bound it");
    mBindings[account].channels.erase(form.at("channel_type"));
    return Success({{"bind_channels", ChannelsOf(account)}});
}

// Sends nothing and stores nothing: it only checks the address and returns the client's bind_time.
// CheckEmailCode stores the address.
json AccountServer::SendEmail(const Form& form) {
    if (form.at("address").find('@') == std::string::npos) return Failure(kInvalidAddress, "no e-mail address");
    for (const auto& [account, bound] : mBindings)
        if (bound.email == form.at("address")) return Failure(kAddressInUse, "it is bound already");
    return Success({{"bind_time", form.at("bind_time")}});
}

json AccountServer::CheckEmailCode(const Form& form) {
    if (form.at("code") != "1234") return Failure(1, "wrong code");
    mBindings[accountsById.at(form.at("acct_id"))].email = form.at("address");
    return Success({{"email_address", form.at("address")}});
}

// Marks an account for deletion. Repeated requests do not postpone it.
json AccountServer::DeleteAccount(const Form& form) {
    const std::string account = AccountOf(form);
    if (!tokens.contains(account)) return Failure(kNotBound, "no such account");
    // The entry is created only after the check for a known account. With `now` at 1,000,000 and
    // 60 seconds of delay, the time becomes 1060.
    int64_t& time = mBindings[account].deleteTime;
    if (time == 0) time = now / 1000 + secondsUntilDeletion;
    return Success({{"end_timestamp", time}});
}

// Withdraws a deletion until the moment it is due. Without a pending deletion it succeeds and adds
// no entry.
json AccountServer::KeepAccount(const Form& form) {
    const std::string account = AccountOf(form);
    const int64_t time = DeleteTimeOf(account);
    if (!tokens.contains(account) || (time != 0 && time <= now / 1000)) return Failure(kNotBound, "no such account");
    if (time != 0) mBindings[account].deleteTime = 0;
    return Success();
}

// checkReceipt must be set before the first receipt arrives, because calling an empty
// std::function throws.
json AccountServer::CheckReceipt(const Form& form) { return {{"code", checkReceipt(form)}, {"msg", ""}}; }

int64_t AccountServer::DeleteTimeOf(const std::string& account) const {
    const auto bound = mBindings.find(account);
    return bound == mBindings.end() ? 0 : bound->second.deleteTime;
}

// Releases the login channels and e-mail addresses of accounts whose deletion is due. Keeps the deletion time, which
// prevents logins.
void AccountServer::CarryOutDeletions() {
    // Assigning a value with only the time clears the channels and the e-mail address together.
    for (auto& [account, bound] : mBindings)
        if (bound.deleteTime != 0 && bound.deleteTime <= now / 1000) bound = {.deleteTime = bound.deleteTime};
}

}  // namespace sandbox
