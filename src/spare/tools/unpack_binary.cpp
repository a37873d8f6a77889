/*
 * Runs the extraction on a worker thread and reports it from the operation's updates. The worker
 * walks through the archive record by record, compares known bundles with the manifests, skips
 * files that are already in place and writes the others under a temporary name first. It shares
 * its state through two atomics, a file name behind a mutex, and an error text that hasEnded
 * publishes. Update() polls these, raises the event and finishes the operation.
 */
#include "spare/tools/unpack_binary.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <unordered_map>

#include "base/worker_thread.h"
#include "framework/assets/bandwidth_limit.h"
#include "framework/assets/checksum.h"
#include "framework/assets/versions.h"

class UnpackBinary::Worker : public WorkerThread {
public:
    // Runs on the thread that starts the operation, so the worker thread itself doesn't read the
    // manifests. If several list a bundle of the same name, emplace keeps the first.
    explicit Worker(const std::string& archive)
        : mPath(archive), mFolder(Versions::Instance().GetDownloadDataPath("")) {
        for (const auto& manifest : Versions::Instance().Manifests())
            for (const auto& bundle : manifest->bundles) mBundles.emplace(bundle->name, bundle);
    }

    void ThreadProc(const std::stop_token& token) override {
        mToken = token;
        try {
            Unpack();
        } catch (const std::exception& failure) {
            error = failure.what();
        }
        // Must come last: once it is set, the other thread may read the error, which has no lock.
        hasEnded = true;
    }

    std::string CurrentFile() {
        const std::scoped_lock lock(mMutex);
        return mFile;
    }

    std::atomic<bool> hasEnded = false;
    std::atomic<float> progress = 0;
    std::string error;  // read it only after hasEnded is set

private:
    void Unpack() {
        mArchive.open(mPath, std::ios::binary);
        if (!mArchive) throw std::runtime_error("File not found.");
        mArchive.exceptions(std::ios::failbit | std::ios::badbit);  // throws if the archive is truncated
        const auto length = static_cast<int64_t>(std::filesystem::file_size(mPath));
        // A mismatch with a manifest ends the loop through the error text, damage through an
        // exception.
        while (error.empty() && mArchive.tellg() < length && !mToken.stop_requested()) {
            UnpackFile(length);
            progress = static_cast<float>(mArchive.tellg()) / static_cast<float>(length);
        }
        mArchive.close();
        // A stopped run keeps its archive, and so does one that ended with an exception, which
        // never gets here.
        if (!mToken.stop_requested()) std::filesystem::remove(mPath);
    }

    void UnpackFile(int64_t archiveLength) {
        const std::string bundleName = ReadText(archiveLength);
        const std::string file =
            // Use only the file name, so that the file stays in the folder.
            std::filesystem::path(ReadText(archiveLength)).filename();
        const auto crc = ReadNumber<uint32_t>();
        const auto size = ReadNumber<int64_t>();
        // The size is compared with the bytes left after this header, before anything is read or
        // skipped. A path that ends in a slash has an empty file name.
        if (size < 0 || size > archiveLength - mArchive.tellg() || file.empty() || file == "..")
            throw std::runtime_error(mPath + " is damaged");
        // A bundle that no manifest lists is unpacked with just the checksum of its own record.
        if (const auto known = mBundles.find(bundleName); known != mBundles.end()) {
            if (size != known->second->size) error = "manifestBundle.size != size";
            else if (crc != known->second->crc) error = "manifestBundle.crc != crc";
            if (!error.empty()) return;
        }
        {
            const std::scoped_lock lock(mMutex);
            mFile = file;
        }
        const auto target = mFolder / file;
        std::error_code missing;
        // For a missing file, file_size returns the largest uintmax_t, which no valid size equals.
        // Comparing sizes first saves computing the checksum of a file that can't match.
        if (std::filesystem::file_size(target, missing) == static_cast<uintmax_t>(size) &&
            ComputeCRC32(target) == crc) {
            // Moves past the content to the start of the next record.
            mArchive.seekg(size, std::ios::cur);
            return;
        }
        // The target is replaced only by a complete file with the right checksum. A stop in the
        // middle of the copy leaves a short file, which fails the checksum and is removed below.
        const std::filesystem::path fresh = target.string() + ".new";
        try {
            CopyTo(fresh, size);
            if (ComputeCRC32(fresh) != crc) throw std::runtime_error(file + " is damaged");
            std::filesystem::rename(fresh, target);
        } catch (...) {
            // Takes an error code so that a failed removal can't replace the exception being
            // handled.
            std::filesystem::remove(fresh, missing);
            throw;
        }
    }

    void CopyTo(const std::filesystem::path& file, int64_t size) {
        std::filesystem::create_directories(file.parent_path());
        std::ofstream out(file, std::ios::binary);
        std::array<char, 4096> buffer;
        while (size > 0 && !mToken.stop_requested()) {
            // 10000 bytes, for example, go in pieces of 4096, 4096 and 1808.
            const auto length = std::min<int64_t>(size, buffer.size());
            mArchive.read(buffer.data(), length);
            out.write(buffer.data(), length);
            // MaxBandwidth is read again for each piece, so a change takes effect in the middle of
            // a file.
            mLimit.Spend(length, MaxBandwidth, mToken);
            size -= length;
        }
        // The output stream doesn't throw but remembers a failure, so this one test covers the
        // writes above too.
        if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
    }

    template <class T>
    T ReadNumber() {
        T number;
        mArchive.read(reinterpret_cast<char*>(&number), sizeof number);
        return number;
    }

    // The lowest seven bits come first, and a byte below 0x80 ends the length: 0xAC 0x02 gives 44
    // + (2 << 7) = 300. Five bytes at most are read, and the length is checked before memory is
    // allocated for it.
    std::string ReadText(int64_t longest) {
        int64_t length = 0;
        for (int shift = 0; shift < 35; shift += 7) {
            const int next = mArchive.get();
            length |= int64_t{next & 0x7F} << shift;
            if (next < 0x80) break;
        }
        if (length > longest) throw std::runtime_error(mPath + " is damaged");
        std::string text(static_cast<size_t>(length), '\0');
        mArchive.read(text.data(), length);
        return text;
    }

    const std::string mPath;
    const std::filesystem::path mFolder;
    std::unordered_map<std::string, BundleInfo> mBundles;
    std::ifstream mArchive;
    std::stop_token mToken;
    BandwidthLimit mLimit;
    // Guards mFile only.
    std::mutex mMutex;
    std::string mFile;
};

UnpackBinary::~UnpackBinary() {
    if (mWorker) mWorker->Dispose();
}

void UnpackBinary::OnStart() {
    mWorker = std::make_shared<Worker>(mArchive);
    mWorker->Start();
}

void UnpackBinary::Update() {
    progress = mWorker->progress;
    // Raises the event only when the file has changed since the last update, so files that came
    // and went in between aren't reported.
    if (const std::string file = mWorker->CurrentFile(); file != mFile) {
        mFile = file;
        updated.Raise(mFile, progress);
    }
    if (mWorker->hasEnded) Finish(mWorker->error);
}
