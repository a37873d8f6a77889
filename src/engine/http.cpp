/*
 * Runs web requests through one curl multi handle, driven by the frame clock. Send stores a
 * Transfer under a new id, gives its curl handle to the multi handle and schedules Step. Step lets
 * curl work, finishes completed transfers, passes newly arrived data to onMore and schedules
 * itself again while transfers remain. A Transfer owns its curl handle, header list and temporary
 * file, so erasing it from mTransfers releases them all.
 */
#include "engine/http.h"

#include <curl/curl.h>

#include <cstdio>
#include <string_view>

#include "base/clock.h"
#include "base/log.h"
#include "base/text.h"
#include "base/under_way.h"
#include "engine/transfer.h"
#include "engine/uri.h"

struct HttpClient::Transfer {
    ~Transfer() {
        curl_slist_free_all(headers);
        curl_easy_cleanup(curl);
        if (out) std::fclose(out);
        if (!unfinished.empty()) std::remove(unfinished.c_str());
    }

    // Receives body data from curl, which passes the byte count as the third argument. Any result
    // other than that count makes curl abort the transfer. The length is added before the check,
    // so IsTooLong is still true when Finish looks for the cause.
    static size_t Take(const char* data, size_t, size_t size, void* self) {
        auto& transfer = *static_cast<Transfer*>(self);
        transfer.length += size;
        if (transfer.IsTooLong()) return 0;
        if (!transfer.request.file.empty()) return transfer.out ? std::fwrite(data, 1, size, transfer.out) : 0;
        transfer.answer.body.append(data, size);
        return size;
    }

    bool IsTooLong() const { return length > request.largestBody; }

    // Gives the downloaded file its final name. Returns an error message, empty on success.
    std::string KeepFile() {
        // Closing flushes buffered data, so a full disk may show only here. It comes before the
        // rename, and clearing `out` keeps the destructor from closing the file twice.
        const bool written = std::fclose(std::exchange(out, nullptr)) == 0;
        std::error_code failure;
        if (written) std::filesystem::rename(unfinished, request.file, failure);
        return written && !failure ? "" : "cannot write " + request.file.string();
    }

    void ReadHead() {
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &answer.status);
        // The -1 selects the last response after redirects. Names are stored in lower case and
        // looked up unchanged by Header, so callers must ask for "content-type". If a name
        // repeats, its last value stays.
        for (curl_header* header = nullptr; (header = curl_easy_nextheader(curl, CURLH_HEADER, -1, header));)
            answer.headers[Lower(header->name)] = header->value;
    }

    HttpRequest request;
    Callback<void(const HttpAnswer&)> onAnswer;
    HttpAnswer answer;
    size_t length = 0, shown = 0;  // bytes of the body received, and those already passed to onMore
    CURL* curl = curl_easy_init();
    curl_slist* headers = nullptr;
    std::FILE* out = nullptr;
    std::string unfinished;  // temporary name of the incomplete download
    char reason[CURL_ERROR_SIZE] = "";
};

namespace {

std::string UrlEncoded(const std::vector<std::pair<std::string, std::string>>& form) {
    std::string text;
    for (const auto& [name, value] : form)
        text += (text.empty() ? "" : "&") + EscapeForUri(name) + "=" + EscapeForUri(value);
    return text;
}

}  // namespace

std::string HttpAnswer::Header(const std::string& name) const {
    const auto found = headers.find(name);
    return found == headers.end() ? "" : found->second;
}

HttpClient::HttpClient() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    mMulti = curl_multi_init();
}

HttpClient::~HttpClient() {
    while (!mTransfers.empty()) Cancel(mTransfers.begin()->first);
    curl_multi_cleanup(mMulti);
}

int64_t HttpClient::Send(HttpRequest request, Callback<void(const HttpAnswer&)> onAnswer) {
    const int64_t id = ++mLastId;
    // Curl keeps pointers to the error buffer, the body and the Transfer itself. The Transfer is
    // therefore allocated on its own and keeps its address until it is erased.
    Transfer& transfer = *(mTransfers[id] = std::make_unique<Transfer>());
    transfer.request = std::move(request);
    transfer.onAnswer = std::move(onAnswer);
    const HttpRequest& sent = transfer.request;
    CURL* curl = transfer.curl;

    PrepareTransfer(curl, sent.url);
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(sent.timeout * 1000));
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, transfer.reason);
    // Lets Step get from a finished curl handle back to the entry in mTransfers.
    curl_easy_setopt(curl, CURLOPT_PRIVATE, reinterpret_cast<void*>(id));

    for (const auto& [name, value] : sent.headers)
        transfer.headers = curl_slist_append(transfer.headers, (name + ": " + value).c_str());
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, transfer.headers);
    if (!sent.form.empty()) {
        // The encoded form is a temporary string, so curl must copy it. The body below is not
        // copied, but lives in the Transfer as long as the handle does.
        curl_easy_setopt(curl, CURLOPT_COPYPOSTFIELDS, UrlEncoded(sent.form).c_str());
    } else if (!sent.body.empty()) {
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(sent.body.size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, sent.body.data());
    }
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Transfer::Take);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &transfer);
    if (!sent.file.empty()) {
        // Downloads under a temporary name, so an existing file stays intact until KeepFile
        // replaces it. After a failure or Cancel, the destructor removes the partial file.
        transfer.unfinished = sent.file.string() + ".new";
        std::error_code ignored;
        std::filesystem::create_directories(sent.file.parent_path(), ignored);
        transfer.out = std::fopen(transfer.unfinished.c_str(), "wb");
    }
    curl_multi_add_handle(mMulti, curl);
    StepWithNextFrame();
    return id;
}

void HttpClient::Cancel(int64_t id) {
    const auto found = mTransfers.find(id);
    if (found == mTransfers.end()) return;
    // The handle has to leave the multi handle before erasing the Transfer cleans it up. Erasing
    // also destroys the callback, so it cannot run later.
    curl_multi_remove_handle(mMulti, found->second->curl);
    mTransfers.erase(found);
}

void HttpClient::WaitForAnswers() {
    // Only moves data, sleeping up to 100 ms while nothing happens. Completion messages stay
    // queued in curl until Step reads them.
    for (int running = 0; IsBusy() && curl_multi_perform(mMulti, &running) == CURLM_OK && running > 0;)
        curl_multi_poll(mMulti, nullptr, 0, 100, nullptr);
}

void HttpClient::StepWithNextFrame() {
    // Keeps at most one Step scheduled, however many requests are sent in a frame. Step clears the
    // flag first, so a callback that sends a request can schedule the next one.
    if (std::exchange(mStepIsDue, true)) return;
    Clock::Instance().frames.After(1, Guard(this, &HttpClient::Step));
}

void HttpClient::Step() {
    mStepIsDue = false;
    underWay.work = "a web request";
    int running = 0, waiting = 0;
    curl_multi_perform(mMulti, &running);
    while (const CURLMsg* message = curl_multi_info_read(mMulti, &waiting)) {
        if (message->msg != CURLMSG_DONE) continue;
        void* id = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &id);
        // Copied first, because the message becomes invalid when Finish removes the handle.
        const int result = message->data.result;
        RunAndLogErrors([&] { Finish(reinterpret_cast<int64_t>(id), result); });
    }
    // Ids are collected first, because Finish erases from the map this loop walks through.
    std::vector<int64_t> unwanted;
    for (const auto& [id, transfer] : mTransfers)
        if (!ShowMore(*transfer)) unwanted.push_back(id);
    for (const int64_t id : unwanted) RunAndLogErrors([&] { Finish(id, CURLE_ABORTED_BY_CALLBACK); });
    if (!mTransfers.empty()) StepWithNextFrame();
}

bool HttpClient::ShowMore(Transfer& transfer) {
    const size_t length = transfer.answer.body.size();
    // Remembers the new length and stops if nothing was added. Downloads to a file leave the body
    // empty, so they never reach onMore.
    if (!transfer.request.onMore || length == std::exchange(transfer.shown, length)) return true;
    transfer.ReadHead();
    bool isWanted = false;
    RunAndLogErrors([&] { isWanted = transfer.request.onMore(transfer.answer); });
    return isWanted;
}

void HttpClient::Finish(int64_t id, int result) {
    Transfer& transfer = *mTransfers.at(id);
    transfer.ReadHead();
    HttpAnswer answer = std::move(transfer.answer);
    // Checked before the result, because curl reports an overlong body only as a failed write.
    // KeepFile comes last, so an error page with status 404 never replaces the requested file.
    if (transfer.IsTooLong())
        answer.error = fmt::format("the answer is longer than {} bytes", transfer.request.largestBody);
    else if (result != CURLE_OK)
        answer.error = *transfer.reason ? transfer.reason : curl_easy_strerror(static_cast<CURLcode>(result));
    else if (answer.status >= 400) answer.error = fmt::format("the server answered with status {}", answer.status);
    else if (!transfer.request.file.empty()) answer.error = transfer.KeepFile();
    const auto onAnswer = std::move(transfer.onAnswer);
    // Answer and callback were moved out because this destroys the Transfer. The callback runs
    // last and may send or cancel requests itself.
    Cancel(id);
    onAnswer(answer);
}
