#include "engine/ui/outside_pictures.h"

#include "base/log.h"
#include "engine/assets/assets.h"
#include "engine/draw/image_atlas.h"
#include "engine/http.h"

namespace ui {

namespace {

using OnLoaded = Callback<void(std::shared_ptr<::Image>)>;

void LoadFromWeb(const std::string& url, const OnLoaded& onLoaded) {
    HttpRequest request;
    request.url = url;
    HttpClient::Instance().Send(
        request, Unguarded([url, onLoaded](const HttpAnswer& answer) {
            std::shared_ptr<::Image> image;
            if (answer.IsOk())
                RunAndLogErrors([&] {
                    image =
                        ::Image::FromBytes({reinterpret_cast<const uint8_t*>(answer.body.data()), answer.body.size()});
                });
            else LogWarning("The picture {} did not arrive: {}", url, answer.error);
            onLoaded(image);
        }));
}

void Load(const std::string& url, const OnLoaded& onLoaded) {
    if (url.find("://") != url.npos) return LoadFromWeb(url, onLoaded);
    Assets& assets = Assets::Instance();
    for (const char* extension : {"", ".png", ".jpg", ".webp"})
        if (assets.ReadFile(url + extension)) return onLoaded(assets.Load<::Image>(url + extension));
    LogError("There is no picture {}", url);
    onLoaded(nullptr);
}

}  // namespace

OutsidePictures::OutsidePictures() : load(&Load) {}

void OutsidePictures::Get(const std::string& url, Callback<void(const ImagePart&)> onLoaded) {
    if (const auto known = mPacked.find(url); known != mPacked.end())
        if (auto page = known->second.page.lock()) return onLoaded({std::move(page), known->second.pixels});
    load(url, Unguarded([this, url, onLoaded](const std::shared_ptr<::Image>& image) {
             if (!image) return onLoaded({});
             const ImagePart part = ImageAtlas::Instance().Add(image);
             if (part.image != image) mPacked[url] = {part.image, part.pixels};
             onLoaded(part);
         }));
}

}  // namespace ui
