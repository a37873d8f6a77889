/*
 * Downloads a bundle into memory, checks it against the manifest's checksum and then opens it for
 * reading. The operation finishes only in OnAnswer(), with an error if any of these steps fails.
 */
#include "framework/assets/web_bundle.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/http.h"
#include "framework/assets/checksum.h"

void WebBundle::OnStart() {
    HttpRequest request{.url = Versions::Instance().GetBundlePathOrURL(*mInfo).pathOrURL,
                        .timeout = 300,
                        .largestBody = static_cast<size_t>(mInfo->size)};
    request.onMore = Guard(this, [this](const HttpAnswer& soFar) {
        // For example, 250 of 1000 bytes give 0.25.
        progress = static_cast<float>(soFar.body.size()) / static_cast<float>(mInfo->size);
        return true;
    });
    HttpClient::Instance().Send(std::move(request), Guard(this, &WebBundle::OnAnswer));
}

void WebBundle::OnAnswer(const HttpAnswer& answer) {
    if (!answer.IsOk()) return Finish(answer.error);
    // Checked before opening, so damaged content never becomes readable.
    if (ComputeCRC32OfBytes(answer.body) != mInfo->crc) return Finish(mInfo->nameWithAppendHash + " is damaged");
    mContent = answer.body;
    try {
        mFile = BundleFile::InMemory(mContent);
        Finish();
    } catch (const std::exception& error) {
        Finish(error.what());
    }
}

void WebBundle::CompleteNow() {
    if (!IsDone()) throw std::logic_error(fmt::format("{} is still on its way", mInfo->nameWithAppendHash));
}

// Returns nothing for every path until the bundle has been opened, and also after a failed
// download.
std::optional<std::string> WebBundle::Read(const std::string& path) const {
    return mFile ? mFile->Read(path) : std::nullopt;
}
