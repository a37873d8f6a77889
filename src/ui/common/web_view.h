// Web pages for the player. The game has no browser of its own: a window shows the address and hands it to the
// system's. Until it is closed, it keeps touches from all that lies behind it.
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_WebViewController;
}

class WebViewInstance : public WindowOf<common::UI_WebViewController> {
public:
    void Show(const std::string& url);
    void Refresh();
    void GoBack();
    void Close();  // Hide() does not tell the listener
    void OnClickDeviceBackButton() override { Close(); }

    Callback<void()> OnClickRefreshListener, OnClickCloseListener;

private:
    void Init() override;
    void LoadPage();

    std::vector<std::string> mHistory;
};

struct WebViewManager {
    // Only for addresses of http and https: any other shows nothing, and nobody is called back. There is one at a time.
    static void ShowWebView(const std::string& url, Callback<void()> onWebViewClose = {},
                            Callback<void()> onWebViewRefresh = {});
    static WebViewInstance* SWebViewInstance();  // null while it is closed

    static void Hide();
    static void Back();
    static void OnClose();
};
