// Pictures that the operators publish on the image host. The last ones stay in memory, all of them on the device: a
// changed picture needs an address of its own.
#pragma once

#include <list>
#include <memory>
#include <string>

#include "engine/draw/image.h"
#include "framework/manager_base.h"

class DownloadImageHelper : public ManagerBase<DownloadImageHelper> {
public:
    void Init() override { ClearCache(); }

    // Calls back with null when there is no such picture. An address may name the languages that the picture exists in:
    // ".../banner_png?img_lang=de,english".
    void LoadFromCacheOrDownload(const std::string& url, Callback<void(const std::shared_ptr<Image>&)> callback);

    std::shared_ptr<Image> GetCachedTexture(const std::string& address);  // from memory or from the device, or null
    void ClearCache() { mRecent.clear(); }                                // what lies on the device stays

private:
    void SetTexture(const std::string& address, const std::string& data);
    void Remember(const std::string& address, std::shared_ptr<Image> image);

    std::list<std::pair<std::string, std::shared_ptr<Image>>> mRecent;  // by address, the one used last in front
};
