// Asynchronous requests to web servers. Callbacks run on the main thread.
#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/singleton.h"
#include "base/tracked.h"

struct HttpAnswer {
    long status = 0;                             // 0 if the server has not answered
    std::string body;                            // empty if it was written to the request's `file`
    std::string error;                           // empty on success
    std::map<std::string, std::string> headers;  // by name, in lower case

    bool IsOk() const { return error.empty(); }  // false also for a status of 400 or more
    std::string Header(const std::string& name) const;
};

struct HttpRequest {
    std::string url;
    std::vector<std::pair<std::string, std::string>> headers;
    std::vector<std::pair<std::string, std::string>> form;
    std::string body;               // data to post, if there is no form
    std::filesystem::path file;     // if set, receives the body of the answer
    double timeout = 30;            // for the whole request, in seconds
    size_t largestBody = 64 << 20;  // bytes after decompression; a longer answer is an error
    // Called when more of the body has arrived. Returning false aborts the request.
    Callback<bool(const HttpAnswer& soFar)> onMore = {};
};

class HttpClient : public Singleton<HttpClient>, public Tracked {
public:
    HttpClient();
    ~HttpClient();

    // Returns an id for Cancel. Cancelled requests do not call back.
    int64_t Send(HttpRequest request, Callback<void(const HttpAnswer&)> onAnswer);
    void Cancel(int64_t id);

    bool IsBusy() const { return !mTransfers.empty(); }
    void WaitForAnswers();  // the requests' callbacks run in the next frame

private:
    struct Transfer;

    void StepWithNextFrame();
    void Step();
    bool ShowMore(Transfer& transfer);
    void Finish(int64_t id, int result);

    void* mMulti;
    std::map<int64_t, std::unique_ptr<Transfer>> mTransfers;
    int64_t mLastId = 0;
    bool mStepIsDue = false;
};
