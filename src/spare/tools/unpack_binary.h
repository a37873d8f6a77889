// Puts the bundles of an archive into the download folder, on a thread of its own. The archive is a row of records, its
// numbers little-endian:
//
//     name of the bundle, path of its file    a text each: its length in groups of seven bits, then its bytes
//     crc, size                               of the file: 4 and 8 bytes
//     the file
#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "base/event.h"
#include "framework/assets/operation.h"

class UnpackBinary : public Operation {
public:
    explicit UnpackBinary(std::string archive) : mArchive(std::move(archive)) {}
    ~UnpackBinary() override;

    static inline std::atomic<int64_t> MaxBandwidth = 10
                                                      << 20;  // bytes a second, so that the game goes on; 0 is no limit

    Event<const std::string&, float> updated;  // the file that has begun, and how far it is

private:
    class Worker;

    void OnStart() override;
    void Update() override;

    const std::string mArchive;
    std::shared_ptr<Worker> mWorker;
    std::string mFile;
};
