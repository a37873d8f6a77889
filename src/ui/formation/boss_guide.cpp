/*
 * Shows a button if a guide address is configured, and opens the guide in a web view on a click.
 */
#include "ui/formation/boss_guide.h"

#include "base/log.h"
#include "config/localization_manager.h"
#include "engine/ui/object.h"
#include "services/account/account_server.h"
#include "ui/common/web_view.h"

void BindBossGuide(ui::Object& button, Callback<std::string()> page) {
    // Decided once, at binding, whereas page() and the language are read at each click.
    button.SetVisible(!AccountServer::Instance().BossGuidUrl.empty());
    button.onClick.Add(&button, [page] {
        // The result of page() must already contain the "?", because "&lang=" follows it.
        const std::string url = fmt::format("{}{}&lang={}", AccountServer::Instance().BossGuidUrl, page(),
                                            LocalizationManager::Instance().CurrentLanguageStr());
        LogInfo("WebView Opening! {}", url);
        WebViewManager::ShowWebView(url, Unguarded([url] { LogInfo("WebView Closed! {}", url); }),
                                    Unguarded([url] { LogInfo("WebView Refreshed! {}", url); }));
    });
}
