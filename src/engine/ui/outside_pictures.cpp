/*
 * Looks for a picture in the image atlas first; otherwise the replaceable function `load` fetches
 * it from the web or the assets, and the result enters the atlas under its URL, where the next
 * call finds it. On failure the callback gets a part without an image.
 */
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
    HttpClient::Instance().Send(request, Unguarded([url, onLoaded](const HttpAnswer& answer) {
                                    std::shared_ptr<::Image> image;
                                    // An error while decoding is only logged, so onLoaded still
                                    // runs, with a null image.
                                    if (answer.IsOk())
                                        RunAndLogErrors([&] { image = ::Image::FromBytes(answer.body); });
                                    else LogWarning("The picture {} did not arrive: {}", url, answer.error);
                                    onLoaded(image);
                                }));
}

void Load(const std::string& url, const OnLoaded& onLoaded) {
    if (url.find("://") != url.npos) return LoadFromWeb(url, onLoaded);
    Assets& assets = Assets::Instance();
    // The path is tried as it stands first, so a URL that already has its extension works too.
    for (const char* extension : {"", ".png", ".jpg", ".webp"})
        if (assets.ReadFile(url + extension)) return onLoaded(assets.Load<::Image>(url + extension));
    LogError("There is no picture {}", url);
    onLoaded(nullptr);
}

}  // namespace

OutsidePictures::OutsidePictures() : load(&Load) {}

void OutsidePictures::Get(const std::string& url, Callback<void(const ImagePart&)> onLoaded) {
    if (const ImagePart known = ImageAtlas::Instance().Find(url); known.image) return onLoaded(known);
    load(url, Unguarded([url, onLoaded](const std::shared_ptr<::Image>& image) {
             onLoaded(image ? ImageAtlas::Instance().Add(image, url) : ImagePart());
         }));
}

}  // namespace ui
