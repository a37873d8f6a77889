// Images that the operators publish. All are cached on the device, so a changed image needs a new URL.
#pragma once

#include <list>
#include <memory>
#include <string>

#include "engine/draw/image.h"
#include "framework/manager_base.h"

class DownloadImageHelper : public ManagerBase<DownloadImageHelper> {
public:
    void Init() override { ClearCache(); }

    // Calls back with null if there is no such image.
    void LoadFromCacheOrDownload(const std::string& url, Callback<void(const std::shared_ptr<Image>&)> callback);

    std::shared_ptr<Image> GetCachedTexture(const std::string& address);  // from memory or from the device, or null
    void ClearCache() { mRecent.clear(); }                                // keeps the files on the device

private:
    void SetTexture(const std::string& address, const std::string& data);
    void Remember(const std::string& address, std::shared_ptr<Image> image);

    std::list<std::pair<std::string, std::shared_ptr<Image>>> mRecent;  // by URL, the most recently used first
};
