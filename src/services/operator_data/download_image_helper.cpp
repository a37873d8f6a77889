/*
 * Turns a published image URL into a decoded image by trying memory first, then the device's
 * files, then the network. The URL is first rewritten into an address that carries the version and
 * language, and this one string is the key in memory, the source of the file name and the base of
 * the request. A download must decode before it is kept, so a broken answer reaches neither memory
 * nor the device.
 */
#include "services/operator_data/download_image_helper.h"

#include <algorithm>
#include <string_view>

#include "base/base64.h"
#include "base/text.h"
#include "config/localization_manager.h"
#include "engine/assets/bundle_file.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/http.h"
#include "framework/assets/versions.h"

namespace {

// Counts decoded images in memory only, not files. An image that drops out stays alive for callers
// that still hold its pointer.
constexpr size_t kCacheCapacity = 10;
constexpr std::string_view kBundled = "_png";  // a URL with this ending leads to a bundle with one image

// The player's language, as named by the image host.
std::string LanguageName() {
    switch (LocalizationManager::Instance().CurrentLanguage) {
        case E_LANGUAGE::EN: return "english";
        case E_LANGUAGE::CHS: return "chinesesimplified";
        case E_LANGUAGE::CHT: return "chinesetraditional";
        case E_LANGUAGE::DE: return "german";
        case E_LANGUAGE::JA: return "japanese";
        case E_LANGUAGE::KO: return "korean";
        case E_LANGUAGE::FR: return "french";
        case E_LANGUAGE::IT: return "italian";
        case E_LANGUAGE::ES: return "spanish";
        case E_LANGUAGE::RU: return "russian";
        case E_LANGUAGE::PT: return "portuguese";
    }
    return "";
}

std::string WithEnding(std::string address, const std::string& ending) {
    // Steps over the inserted ending, which itself contains "_png". Without this step the search
    // would find it again and the address would grow forever.
    for (size_t at = 0; (at = address.find(kBundled, at)) != address.npos; at += ending.size())
        address.replace(at, kBundled.size(), ending);
    return address;
}

// Adds the version and the player's language, if img_lang lists it: for English players,
// "banner_png?img_lang=de,english" becomes "banner_v1_english_png".
std::string AddressFor(const std::string& url) {
    constexpr std::string_view kLanguages = "?img_lang=";
    const size_t end = url.find(kLanguages);
    // Without a language list, end is npos and substr keeps the whole URL.
    std::string address = url.substr(0, end);
    if (!address.ends_with(kBundled)) return address;
    if (!address.ends_with("_v1_png")) address = WithEnding(address, "_v1_png");
    if (end == url.npos) return address;

    const std::string language = LanguageName();
    const std::string languages = Lower(url.substr(end + kLanguages.size()));
    // The added commas make only whole names match: "de,english" becomes ",de,english,", which
    // contains ",english,", while a list with just "english2" does not.
    const bool isThere =
        ("," + languages.substr(0, languages.find(kLanguages)) + ",").find("," + language + ",") != std::string::npos;
    return isThere ? WithEnding(address, "_" + language + "_png") : address;
}

// Encodes the whole address, because its slashes would otherwise be read as folders.
std::filesystem::path FileOf(const std::string& address) { return Folders::Instance().writable / ToBase64Url(address); }

// Returns the bundle's image that has the file name from the URL, or else the bundle's first file.
std::shared_ptr<Image> ImageFromBundle(const std::string& address, const std::string& bytes) {
    const auto bundle = BundleFile::InMemory(bytes);
    // If there is no slash, rfind gives npos, and adding 1 wraps to 0, so the whole address is the
    // name. "banner_v1_english_png" then leads to "banner_v1_english.png" in the bundle.
    const std::string name = address.substr(address.rfind('/') + 1);
    auto file = bundle->Read(name.substr(0, name.find(kBundled)) + ".png");
    if (!file && !bundle->Paths().empty()) file = bundle->Read(bundle->Paths()[0]);
    return file ? Image::FromBytes(*file) : nullptr;
}

std::shared_ptr<Image> Decode(const std::string& address, const std::string& bytes) {
    std::shared_ptr<Image> image;
    RunAndLogErrors(
        [&] { image = address.ends_with(kBundled) ? ImageFromBundle(address, bytes) : Image::FromBytes(bytes); });
    return image;
}

}  // namespace

// The callback runs before this method returns if the URL is empty or the image is cached, and
// otherwise when the answer arrives. Callers must cope with both.
void DownloadImageHelper::LoadFromCacheOrDownload(const std::string& url,
                                                  Callback<void(const std::shared_ptr<Image>&)> callback) {
    if (url.empty()) return callback(nullptr);
    const std::string address = AddressFor(url);
    if (const auto image = GetCachedTexture(address)) return callback(image);
    HttpRequest request;
    // The platform is added to the request only. The cache key does without it, so later lookups
    // use the plain address.
    request.url = address.ends_with(kBundled) ? address + "_" + Lower(Versions::Instance().PlatformName) : address;
    HttpClient::Instance().Send(std::move(request), Guard(this, [this, address, callback](const HttpAnswer& answer) {
                                    if (answer.IsOk()) SetTexture(address, answer.body);
                                    callback(answer.IsOk() ? GetCachedTexture(address) : nullptr);
                                }));
}

std::shared_ptr<Image> DownloadImageHelper::GetCachedTexture(const std::string& address) {
    const auto found = std::ranges::find(mRecent, address, [](const auto& entry) { return entry.first; });
    if (found != mRecent.end()) {
        // Splicing moves the list node without copying it, so found stays valid for the next line.
        mRecent.splice(mRecent.begin(), mRecent, found);
        return found->second;
    }
    // A file that no longer decodes gives null, as a missing one does, so the image is downloaded
    // again and the file overwritten.
    const auto bytes = ReadFile(FileOf(address));
    auto image = bytes ? Decode(address, *bytes) : nullptr;
    if (image) Remember(address, image);
    return image;
}

void DownloadImageHelper::SetTexture(const std::string& address, const std::string& data) {
    auto image = Decode(address, data);
    if (!image) return LogError("Save texture error: {}", address);
    // Memory comes before the file, so the image can be shown even if writing fails.
    Remember(address, std::move(image));
    RunAndLogErrors([&] { WriteFile(FileOf(address), data); });
}

void DownloadImageHelper::Remember(const std::string& address, std::shared_ptr<Image> image) {
    // Removing the old entry first keeps each address unique. The list then grows by one at most,
    // so dropping one entry is enough: an 11th address pushes out the least recently used.
    std::erase_if(mRecent, [&](const auto& entry) { return entry.first == address; });
    mRecent.emplace_front(address, std::move(image));
    if (mRecent.size() > kCacheCapacity) mRecent.pop_back();
}
