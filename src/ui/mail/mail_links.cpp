/*
 * Opens links inside or outside the game and turns marked text into part of a mail address, in
 * both cases after filling in the player's details.
 */
#include "ui/mail/mail_links.h"

#include "base/clock.h"
#include "base/text.h"
#include "engine/device.h"
#include "engine/uri.h"
#include "framework/assets/version_manager.h"
#include "framework/web/redirect_util.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/web_view.h"

namespace {

const auto& Reader() { return Service<UserService>().Data().UserInfo; }

void FillIn(std::string& text, std::string_view placeholder, const std::string& value) {
    // Continues after the inserted value, so a value containing the placeholder cannot cause an
    // endless loop.
    for (size_t at = 0; (at = text.find(placeholder, at)) != text.npos; at += value.size())
        text.replace(at, placeholder.size(), value);
}

}  // namespace

void HandleLink(std::string url, Callback<void()> onLinkComplete) {
    // The placeholder is "[Admiral]" in escaped form; key 42 and role Ann give "[42] Ann", escaped
    // in turn.
    FillIn(url, "%5BAdmiral%5D", EscapeForUri("[" + Reader().key() + "] " + Reader().role().name()));
    if (Lower(url).starts_with("wv-http")) {
        const double opened = Clock::Instance().real.Now();
        return WebViewManager::ShowWebView(url.substr(3), Unguarded([=] {
                                               if (Clock::Instance().real.Now() > opened) onLinkComplete();
                                           }));
    }
    RedirectUtil::OpenURL(url);
    onLinkComplete();
}

std::string ReplaceEmailContent(std::string text) {
    constexpr std::string_view kBegin = "{{body}}", kEnd = "{{/body}}";
    const size_t begin = text.find(kBegin);
    // With no start marker, begin is npos and this search fails too, so one check covers both
    // markers.
    const size_t end = text.find(kEnd, begin);
    if (end == text.npos) return text;
    std::string body = text.substr(begin + kBegin.size(), end - begin - kBegin.size());
    // The details go in before the body is escaped, so their special characters are escaped too.
    FillIn(body, "{{deviceid}}", DeviceId());
    FillIn(body, "{{playerid}}", Reader().key());
    FillIn(body, "{{platform}}", "Linux");
    FillIn(body, "{{version}}", VersionManager::Instance().GetAppVersionStr());
    return text.replace(begin, end + kEnd.size() - begin, "body=" + EscapeForUri(body));
}
