// A picture from the web, with a spinner until it is loaded. The layout may define the URL: data="url=…".
#pragma once

#include "ui/common/UI_ImageLoaderFromNetwork_Layout.h"

namespace common {

class UI_ImageLoaderFromNetwork : public UI_ImageLoaderFromNetwork_Layout {
public:
    const std::string& GetUrl() const;
    void SetUrl(const std::string& url);

private:
    void OnConstructed() override;
    void AutoLoadUrl(const std::string& url) { SetUrl(url); }
};

}  // namespace common
