// Extracts the bundles of an archive to the download folder, on a separate thread. The archive is a sequence of records
// with little-endian numbers:
//
//     name of the bundle, path of its file    strings: the length in groups of seven bits, then the bytes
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

    // Bytes a second, to keep the game responsive; 0 for no limit.
    static inline std::atomic<int64_t> MaxBandwidth = 10 << 20;

    Event<const std::string&, float> updated;  // the current file and its progress

private:
    class Worker;

    void OnStart() override;
    void Update() override;

    const std::string mArchive;
    std::shared_ptr<Worker> mWorker;
    std::string mFile;
};
