/*
 * Keeps a stack of addresses whose last entry is the current page. Show pushes an address and
 * GoBack drops one, and both end in LoadPage, which writes the address into the window and hands
 * it to RedirectUtil. The manager's functions reach the window through UIWindowManager: Hide
 * leaves the close listener alone, whereas OnClose goes through Close and calls it.
 */
#include "ui/common/web_view.h"

#include "base/text.h"
#include "framework/web/redirect_util.h"
#include "ui/common/UI_WebViewController.h"
#include "ui/framework/ui_window_manager.h"

void WebViewInstance::Init() {
    UIWindow::Init();
    EnableTrackEvent = false;
    mMain->m_Button_Refresh->onClick.Add(this, &WebViewInstance::Refresh);
    mMain->m_Button_Done->onClick.Add(this, &WebViewInstance::Close);
    mMain->m_Frame->m_Button_Close->onClick.Add(this, &WebViewInstance::Close);
}

void WebViewInstance::Show(const std::string& url) {
    if (url.empty()) return;
    mHistory.push_back(url);
    LoadPage();
}

void WebViewInstance::LoadPage() {
    if (mHistory.empty()) return;
    constexpr int kMostLetters = 160;
    const std::string& url = mHistory.back();
    // Only the label is shortened: an address of 200 UTF-16 units shows its first 160 and an
    // ellipsis, but OpenURL still gets all of it.
    mMain->m_Address->SetText(Utf16Length(url) <= kMostLetters ? url
                                                               : std::string(Utf16Start(url, kMostLetters)) + "…");
    RedirectUtil::OpenURL(url);
}

void WebViewInstance::Refresh() {
    LoadPage();
    OnClickRefreshListener();
}

void WebViewInstance::GoBack() {
    // The last entry is the current page, so going back takes two: from [a, b], b is dropped and a
    // is loaded again.
    if (mHistory.size() < 2) return;
    mHistory.pop_back();
    LoadPage();
}

void WebViewInstance::Close() {
    // The member is emptied before the call, so a listener that opens the window again can set a
    // new one without it being lost here.
    const Callback<void()> tell = std::exchange(OnClickCloseListener, {});
    Hide();
    tell();
}

void WebViewManager::ShowWebView(const std::string& url, Callback<void()> onWebViewClose,
                                 Callback<void()> onWebViewRefresh) {
    const std::string address = Lower(url);
    if (!url.empty() && !address.starts_with("http://") && !address.starts_with("https://"))
        return LogWarning("{} is no address of a web page", url);
    const auto setUp = [=](WebViewInstance* view) {
        view->Show(url);
        if (onWebViewRefresh) view->OnClickRefreshListener = onWebViewRefresh;
        view->OnClickCloseListener = onWebViewClose;
    };
    UIWindowManager::Instance().ShowWindow<WebViewInstance>(Unguarded(setUp));
}

WebViewInstance* WebViewManager::SWebViewInstance() { return UIWindowManager::Instance().GetWindow<WebViewInstance>(); }

void WebViewManager::Hide() {
    if (WebViewInstance* view = SWebViewInstance()) view->Hide();
}

void WebViewManager::Back() {
    if (WebViewInstance* view = SWebViewInstance()) view->GoBack();
}

void WebViewManager::OnClose() {
    if (WebViewInstance* view = SWebViewInstance()) view->Close();
}

WINDOW(WebViewInstance, .layer = UILayerOrder::POP)
