// Requests to web servers. They run beside the frames, and their answers come within a frame.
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
    long status = 0;                             // 0 when there was no answer
    std::string body;                            // empty when it went to a file
    std::string error;                           // why there is no usable answer; empty when all went well
    std::map<std::string, std::string> headers;  // by their names in small letters

    bool IsOk() const { return error.empty(); }         // a status of 400 or more is an error too
    std::string Header(const std::string& name) const;  // empty when it has none
};

struct HttpRequest {
    std::string url;
    std::vector<std::pair<std::string, std::string>> headers;
    std::vector<std::pair<std::string, std::string>> form;  // fields to post
    std::string body;                                       // to post as it stands, when there is no form
    std::filesystem::path file;                             // where the answer's body goes once it is whole, if given
    double timeout = 30;                                    // seconds for the whole request
    size_t largestBody = 64 << 20;                          // bytes, unpacked: a longer answer is an error
    // Whenever more of the body has come. Whether to go on: the rest is not wanted when it returns false or is gone.
    Callback<bool(const HttpAnswer& soFar)> onMore = {};
};

class HttpClient : public Singleton<HttpClient>, public Tracked {
public:
    HttpClient();
    ~HttpClient();

    // Returns a number for Cancel. The callback is not called for a cancelled request.
    int64_t Send(HttpRequest request, Callback<void(const HttpAnswer&)> onAnswer);
    void Cancel(int64_t id);

    bool IsBusy() const { return !mTransfers.empty(); }
    void WaitForAnswers();  // blocks until all are there; they come with the next frame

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
