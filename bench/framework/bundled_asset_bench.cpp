// A thousand small assets of one bundle, compared with reading the same files only with libzip.
#include "framework/assets/bundled_asset.h"

#include <benchmark/benchmark.h>
#include <zip.h>

#include <filesystem>

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "framework/assets/version_update.h"

namespace {

// Packs a thousand text files of 500 bytes into a bundle and times reading them all, directly with
// libzip and through BundledAsset. Both benchmarks create a Packed before their timed loop; it
// builds a temporary folder and deletes it when the benchmark ends. The packing and both reading
// loops share this count, so the paths asked for exist in the bundle.
constexpr int kCount = 1000;

// Must match the file names and the target folder that Packed gives to the packing tool:
// source/7.txt becomes Assets/InnerResources/Texts/7.txt.
std::string PathOf(int index) { return "Assets/InnerResources/Texts/" + std::to_string(index) + ".txt"; }

struct Packed {
    Packed() : folder(std::filesystem::temp_directory_path() / "bundled-asset-bench") {
        for (int i = 0; i < kCount; ++i)
            WriteFile(folder / "source" / (std::to_string(i) + ".txt"),
                      std::string(500, static_cast<char>('a' + i % 26)));
        // The path of the tool is relative, so the benchmark must be started in the folder that
        // contains "tools".
        const std::string command = "tools/pack_content " + folder.string() + "/content " + folder.string() +
                                    "/source=Assets/InnerResources/Texts";
        if (std::system(command.c_str()) != 0) std::abort();
        // Expects all files in one bundle, because ReadWithLibzip opens only the one kept here.
        for (const auto& entry : std::filesystem::directory_iterator(folder / "content/Bundles"))
            if (entry.path().extension() == ".bundle") bundle = entry.path();
    }
    ~Packed() { std::filesystem::remove_all(folder); }

    std::filesystem::path folder, bundle;
};

void ReadWithLibzip(benchmark::State& state) {
    const Packed packed;
    for (auto _ : state) {
        zip_t* archive = zip_open(packed.bundle.c_str(), ZIP_RDONLY, nullptr);
        for (int i = 0; i < kCount; ++i) {
            zip_stat_t entry;
            zip_stat(archive, PathOf(i).c_str(), 0, &entry);
            // The index from zip_stat spares a second search by name, and the size lets a single
            // read fetch the whole file.
            zip_file_t* file = zip_fopen_index(archive, entry.index, 0);
            std::string content(entry.size, '\0');
            benchmark::DoNotOptimize(zip_fread(file, content.data(), content.size()));
            zip_fclose(file);
        }
        zip_discard(archive);
    }
}

void LoadAssets(benchmark::State& state) {
    const Packed packed;
    Folders::Instance().readOnly = packed.folder / "content";
    Folders::Instance().writable = packed.folder / "writable";
    Assets::Instance().AddLoader(".txt", LoadBytesAsset);
    InitializeVersions();
    for (auto _ : state) {
        // Holds all assets until the clock is paused, so that no release falls into the measured
        // time.
        std::vector<std::shared_ptr<BundledAsset>> loaded;
        for (int i = 0; i < kCount; ++i) loaded.push_back(BundledAsset::Load(PathOf(i)));
        if (!loaded.back()->IsOk()) state.SkipWithError("not loaded");
        // The clean-up is not measured. The assets are released, a few frames pass, and unused
        // ones are unloaded, so that the next iteration loads them again instead of finding them
        // in memory.
        state.PauseTiming();
        loaded.clear();
        for (int i = 0; i < 3; ++i) Frame::Instance().Step(0.02);
        BundledAsset::UnloadUnused();
        state.ResumeTiming();
    }
    DestroySingletons();
}

}  // namespace

BENCHMARK(ReadWithLibzip)->Unit(benchmark::kMicrosecond);
BENCHMARK(LoadAssets)->Unit(benchmark::kMicrosecond);
