// A window that displays a web address and opens it in the system's browser.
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
    void Close();  // calls the listener, unlike Hide()
    void OnClickDeviceBackButton() override { Close(); }

    Callback<void()> OnClickRefreshListener, OnClickCloseListener;

private:
    void Init() override;
    void LoadPage();

    std::vector<std::string> mHistory;
};

struct WebViewManager {
    // Does nothing, and never calls back, if the address is not http or https. Only one can be open.
    static void ShowWebView(const std::string& url, Callback<void()> onWebViewClose = {},
                            Callback<void()> onWebViewRefresh = {});
    static WebViewInstance* SWebViewInstance();  // null while closed

    static void Hide();
    static void Back();
    static void OnClose();
};
