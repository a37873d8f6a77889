// Reads assets directly from a zip archive, which may be part of a larger file.
#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/assets.h"

struct zip;

// A file used without conversion, such as a database.
struct BytesAsset : Asset {
    std::string bytes;
};
std::shared_ptr<Asset> LoadBytesAsset(const std::string& bytes, const std::string& path);

class BundleFile : public AssetSource {
public:
    // Throws if there is no archive at this offset. A size of 0 means up to the end of the file.
    explicit BundleFile(const std::filesystem::path& file, uint64_t offset = 0, int64_t size = 0);
    // The bytes must stay valid while the bundle is open.
    static std::unique_ptr<BundleFile> InMemory(std::string_view bytes);
    ~BundleFile() override;

    std::optional<std::string> Read(const std::string& path) const override;
    std::vector<std::string> Paths() const;

private:
    explicit BundleFile(zip* archive) : mArchive(archive) {}

    zip* mArchive;
};
