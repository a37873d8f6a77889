#include "engine/transfer.h"

#include <curl/curl.h>

namespace {

bool IsOnThisMachine(const std::string& url) {
    std::string host;
    CURLU* parts = curl_url();
    char* text = nullptr;
    curl_url_set(parts, CURLUPART_URL, url.c_str(), 0);
    if (curl_url_get(parts, CURLUPART_HOST, &text, 0) == CURLUE_OK) host = text;
    curl_free(text);
    curl_url_cleanup(parts);
    return host == "127.0.0.1" || host == "localhost" || host == "[::1]";
}

}  // namespace

void PrepareTransfer(void* curl, const std::string& url) {
    const bool isOnThisMachine = IsOnThisMachine(url);
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, isOnThisMachine ? "http,https,ftp" : "https,ftp");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, isOnThisMachine ? "http,https" : "https");
    // Requires encryption for ftp addresses too.
    if (!isOnThisMachine) curl_easy_setopt(curl, CURLOPT_USE_SSL, CURLUSESSL_ALL);
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, 15L);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    if (!trustedAuthorities.empty()) curl_easy_setopt(curl, CURLOPT_CAINFO, trustedAuthorities.c_str());
}
