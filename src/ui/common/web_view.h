// Shows web pages. The game has no browser: a window displays the address and opens it in the system's browser. While
// open, it blocks touches on everything behind it.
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
    void Close();  // Hide() does not call the listener
    void OnClickDeviceBackButton() override { Close(); }

    Callback<void()> OnClickRefreshListener, OnClickCloseListener;

private:
    void Init() override;
    void LoadPage();

    std::vector<std::string> mHistory;
};

struct WebViewManager {
    // Only accepts http and https. For other addresses it shows nothing and never calls back. Only one can be open.
    static void ShowWebView(const std::string& url, Callback<void()> onWebViewClose = {},
                            Callback<void()> onWebViewRefresh = {});
    static WebViewInstance* SWebViewInstance();  // null while closed

    static void Hide();
    static void Back();
    static void OnClose();
};
