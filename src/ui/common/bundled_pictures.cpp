/*
 * Resolves a picture address in a fixed order: full URL, bundled asset, then the picture server.
 * Each route ends in the callback.
 */
#include "ui/common/bundled_pictures.h"

#include "base/log.h"
#include "framework/assets/bundled_asset.h"
#include "framework/assets/versions.h"
#include "services/operator_data/download_image_helper.h"

void LoadBundledPicture(const std::string& url, Callback<void(std::shared_ptr<Image>)> onLoaded) {
    const auto download = [&](const std::string& address) {
        DownloadImageHelper::Instance().LoadFromCacheOrDownload(
            address, Unguarded([onLoaded](const std::shared_ptr<Image>& image) { onLoaded(image); }));
    };
    if (url.find("://") != url.npos) return download(url);
    const Versions& versions = Versions::Instance();
    // WebP is preferred: if both "a.webp" and "a.png" are listed, only the first is loaded.
    for (const char* extension : {".webp", ".png"}) {
        if (!versions.Contains(url + extension)) continue;
        const auto loading = BundledAsset::LoadAsync(url + extension);
        if (!loading) return onLoaded(nullptr);
        // The cast yields null if the loaded asset is not an Image, so the callback must accept
        // null.
        return loading->WhenDone(
            Unguarded([asset = loading.get(), onLoaded] { onLoaded(std::dynamic_pointer_cast<Image>(asset->asset)); }));
    }
    if (!versions.ImagesURL.empty()) return download(versions.ImagesURL + url);
    LogError("There is no picture {}", url);
    onLoaded(nullptr);
}
