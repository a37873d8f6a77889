#include "engine/assets/bundle_file.h"
#include "base/gathered.h"
#include "engine/assets/assets.h"

#include <zip.h>

#include <algorithm>

std::shared_ptr<Asset> LoadBytesAsset(const std::string& bytes, const std::string&) {
    auto asset = std::make_shared<BytesAsset>();
    asset->bytes = bytes;
    return asset;
}

namespace {

template <class MakeSource>
zip* OpenArchive(const std::string& name, MakeSource makeSource) {
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = makeSource(&error);
    zip* archive = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    const std::string reason = source ? zip_error_strerror(&error) : "it is missing or too short";
    zip_error_fini(&error);
    if (archive) return archive;
    if (source) zip_source_free(source);
    throw std::runtime_error(fmt::format("{}: {}", name, reason));
}

}  // namespace

BundleFile::BundleFile(const std::filesystem::path& file, uint64_t offset, int64_t size)
    : mArchive(OpenArchive(file, [&](zip_error_t* error) {
          return zip_source_file_create(file.c_str(), offset, size > 0 ? size : -1, error);
      })) {}

std::unique_ptr<BundleFile> BundleFile::InMemory(std::string_view bytes) {
    return std::unique_ptr<BundleFile>(new BundleFile(OpenArchive("bundle in memory", [&](zip_error_t* error) {
        return zip_source_buffer_create(bytes.data(), bytes.size(), 0, error);
    })));
}

BundleFile::~BundleFile() { zip_discard(mArchive); }

std::optional<std::string> BundleFile::Read(const std::string& path) const {
    zip_stat_t entry;
    if (zip_stat(mArchive, path.c_str(), 0, &entry) != 0) return std::nullopt;
    zip_file_t* file = zip_fopen_index(mArchive, entry.index, 0);
    if (!file) return std::nullopt;
    constexpr zip_uint64_t kStep = 16 << 20;  // read in steps, because a damaged archive may claim any size
    std::string content;
    zip_int64_t got = 1;
    for (size_t read = 0; read < entry.size && got > 0; content.resize(read)) {
        content.resize(read + std::min(kStep, entry.size - read));
        got = zip_fread(file, content.data() + read, content.size() - read);
        read += static_cast<size_t>(std::max<zip_int64_t>(got, 0));
    }
    const bool whole = content.size() == entry.size;
    const bool sound = zip_fclose(file) == 0;  // false if the checksum is wrong
    if (whole && sound) return content;
    LogError("{} is damaged", path);
    return std::nullopt;
}

std::vector<std::string> BundleFile::Paths() const {
    std::vector<std::string> paths;
    for (zip_int64_t i = 0; i < zip_get_num_entries(mArchive, 0); ++i) paths.emplace_back(zip_get_name(mArchive, i, 0));
    return paths;
}

GATHERED(Assets& assets) {
    for (const char* extension : {".bytes", ".xml"}) assets.AddLoader(extension, LoadBytesAsset);
}
