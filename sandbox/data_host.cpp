/*
 * Serves game data and pictures to the client over HTTP on the local machine. The files are kept
 * in memory by name, and ver.json lists the current version for each key, from which a client can
 * tell what to download. Requests are answered while the game goes on publishing, so files,
 * versions and the list of requests are shared under mMutex.
 */
#include "sandbox/data_host.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>
#include <utility>

#include "base/log.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "sandbox/published.h"
#include "sandbox/stored_players.h"

namespace sandbox {

namespace {

// Returns a port that only depends on the path of the game's folder, because clients cache downloads by URL.
int PortOfThisGame() {
    constexpr int kFirst = 20'000, kPorts = 10'000;
    // Gives a port from 20000 to 29999. A hash of 1234567 leaves 4567 and so gives port 24567.
    return kFirst + static_cast<int>(std::hash<std::string>()(Folders::Instance().writable.string()) % kPorts);
}

}  // namespace

DataHost::DataHost() {
    // Runs before the server starts, so that the first request already finds the files and
    // versions.
    Update();
    const std::filesystem::path folder = StoredFolder();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder / kPictures))
        if (entry.is_regular_file()) PublishFile(entry.path().lexically_relative(folder), ReadFile(entry).value());

    mServer.Get(".*",
                [this](const httplib::Request& request, httplib::Response& response) { Answer(request, response); });
    mUrl = fmt::format("http://127.0.0.1:{}/", mThread.Start(mServer, PortOfThisGame()));
}

void DataHost::Update() {
    for (const auto& [key, kind] : Published().kinds) {
        // Stores the new version and compares the old one in a single step, so a kind is published
        // again only after its version changes.
        if (std::exchange(mOwnVersions[key], kind.version) == kind.version) continue;
        for (const std::string& name : kind.fileNames)
            PublishFile(fmt::format("{}_{}.data", name, kind.version), kind.bytes);
        // Set after the files are in place, because a client that sees the new version in ver.json
        // can ask for them right away.
        Set(key + "_ver", std::to_string(kind.version));
    }
}

void DataHost::Publish(const std::string& key, const std::string& file, const std::string& version,
                       const google::protobuf::MessageLite& record) {
    PublishFile(fmt::format(fmt::runtime(file), version), record.SerializeAsString());
    Set(key, version);
}

void DataHost::PublishFile(const std::string& name, std::string bytes) {
    const std::lock_guard lock(mMutex);
    mFiles[name] = std::move(bytes);
}

void DataHost::Set(const std::string& key, const std::string& value) {
    const std::lock_guard lock(mMutex);
    mVersions[key] = value;
}

std::vector<std::string> DataHost::TakeRequests() {
    const std::lock_guard lock(mMutex);
    return std::exchange(mRequests, {});
}

void DataHost::Answer(const httplib::Request& request, httplib::Response& response) {
    const std::lock_guard lock(mMutex);
    const std::string name = request.path.substr(request.path.find_first_not_of('/'));
    // Names that end in a 404 are recorded too.
    mRequests.push_back(name);
    if (name == "ver.json") response.set_content(nlohmann::json(mVersions).dump(), "application/json");
    else if (const auto file = mFiles.find(name); file != mFiles.end())
        response.set_content(file->second, "application/octet-stream");
    else response.status = 404;
    // The client shows no picture after a 404. Log an error to reveal misspelt names.
    if (response.status == 404 && name.starts_with(kPictures))
        LogError("There is no picture {}", name.substr(sizeof kPictures - 1));
}

}  // namespace sandbox
