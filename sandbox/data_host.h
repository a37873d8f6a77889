// The web server for data that the game's operators publish, such as events: a list of versions, and a file for each
// version of each kind of data.
#pragma once

#include <google/protobuf/message_lite.h>

#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "sandbox/web_thread.h"

namespace sandbox {

class DataHost {
public:
    static constexpr char kPictures[] = "pictures/";  // folder in the URL, and in content/sandbox

    DataHost();
    void Update();  // publishes data that has changed, e.g. activities on a new day

    const std::string& Url() const { return mUrl; }

    // Publishes a message as a file. The version replaces the {} in the file's name.
    void Publish(const std::string& key, const std::string& file, const std::string& version,
                 const google::protobuf::MessageLite& record);
    void PublishFile(const std::string& name, std::string bytes);
    void Set(const std::string& key, const std::string& value);

    std::vector<std::string> TakeRequests();  // names of the files requested since the last call

private:
    void Answer(const httplib::Request& request, httplib::Response& response);

    std::map<std::string, uint32_t> mOwnVersions;  // the last published version of each kind of data

    std::mutex mMutex;
    std::map<std::string, std::string> mVersions;
    std::map<std::string, std::string> mFiles;
    std::vector<std::string> mRequests;

    httplib::Server mServer;
    std::string mUrl;
    WebThread mThread;
};

}  // namespace sandbox
