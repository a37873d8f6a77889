#include "ui/common/bundled_pictures.h"

#include "framework/assets/bundled_asset.h"
#include "framework/assets/versions.h"
#include "framework/download_image_helper.h"

void LoadBundledPicture(const std::string& url, Callback<void(std::shared_ptr<Image>)> onLoaded) {
    if (url.find("://") != url.npos) {
        DownloadImageHelper::Instance().LoadFromCacheOrDownload(url, Unguarded([onLoaded](const std::shared_ptr<Image>& image) { onLoaded(image); }));
        return;
    }
    const std::string photo = url + ".webp";
    const auto loading = BundledAsset::LoadAsync(Versions::Instance().Contains(photo) ? photo : url + ".png");
    if (!loading) return onLoaded(nullptr);
    loading->WhenDone(Unguarded([asset = loading.get(), onLoaded] { onLoaded(std::dynamic_pointer_cast<Image>(asset->asset)); }));
}
