/*
 * Switches between the spinner and the picture as the loader starts and ends, and loads the
 * layout's URL if there is one.
 */
#include "ui/common/widgets/image_loader_from_network.h"

#include "engine/ui/controller.h"
#include "engine/ui/loader.h"

namespace common {

void UI_ImageLoaderFromNetwork::OnConstructed() {
    // Both handlers are added before AutoLoadUrl, so they also see the load that it starts.
    m_ImageLoader->onLoadStart.Add(this, [this] { m_IsLoading->SetSelectedPage(Page_IsLoading::loading); });
    m_ImageLoader->onLoadEnd.Add(this, [this] { m_IsLoading->SetSelectedPage(Page_IsLoading::there); });
    const auto url = customData.find("url");
    // Other text is ignored here, but SetUrl takes it unchecked.
    if (url != customData.end() && url->second.starts_with("http") && url->second.find("://") != std::string::npos)
        AutoLoadUrl(url->second);
}

const std::string& UI_ImageLoaderFromNetwork::GetUrl() const { return m_ImageLoader->GetUrl(); }
void UI_ImageLoaderFromNetwork::SetUrl(const std::string& url) { m_ImageLoader->SetUrl(url); }

}  // namespace common
