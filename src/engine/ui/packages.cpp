/*
 * Reads UI packages from XML, finds their items by URL and creates objects from them. A package
 * keeps its parsed XML and its items; pictures are read at the first GetPicture and then kept.
 * Packages owns the packages, and removing one frees its items, so pointers from Find must not
 * outlive it. Create and CreateLater go from the URL through Find to the item.
 */
#include "engine/ui/packages.h"

#include <algorithm>
#include <chrono>

#include "base/clock.h"
#include "base/log.h"
#include "engine/draw/image_atlas.h"
#include "engine/ui/image.h"
#include "engine/ui/xml/attributes.h"
#include "engine/ui/xml/component_reader.h"

namespace ui {

namespace {

constexpr std::string_view kScheme = "ui://";
constexpr size_t kPackageIdLength = 8;

}  // namespace

// --- One package

Package::Package(const std::string& description, ReadFile readFile) : mReadFile(std::move(readFile)) {
    if (const auto result = mDescription.load_string(description.c_str()); !result)
        throw std::runtime_error(fmt::format("a UI package cannot be read: {}", result.description()));
    const pugi::xml_node root = mDescription.child("package");
    mName = root.attribute("name").value();
    mId = root.attribute("id").value();
    mNeeds = Split(root.attribute("needs").value(), ' ');
    mIsPersistent = root.attribute("persistent").as_bool();
    for (const auto& [tag, kind] : {std::pair{"component", PackageItem::Component},
                                    {"image", PackageItem::Picture},
                                    {"sound", PackageItem::Sound}})
        for (const pugi::xml_node& node : root.children(tag)) {
            const std::string name = node.attribute("name").value(), id = node.attribute("id").value();
            // Items are held by pointer because the indexes and the kept pictures refer to their
            // addresses, which must not change when mItems grows.
            const auto& item = mItems.emplace_back(std::make_unique<PackageItem>(PackageItem{
                kind, name, id, id.empty() ? fmt::format("ui://{}/{}", mName, name) : fmt::format("ui://{}{}", mId, id),
                this, node}));
            mByName.emplace(item->name, item.get());
            if (!id.empty()) mById.emplace(item->id, item.get());
        }
}

const PackageItem* Package::Find(std::string_view nameOrId) const {
    for (const auto* index : {&mByName, &mById})
        if (const auto found = index->find(nameOrId); found != index->end()) return found->second;
    return nullptr;
}

Picture Package::GetPicture(const PackageItem& item) {
    const auto [found, isNew] = mPictures.try_emplace(&item);
    Picture& picture = found->second;
    // The entry exists before the file is read, so after a failure later calls return the empty
    // picture and do not read and log again.
    if (!isNew || item.kind != PackageItem::Picture) return picture;
    RunAndLogErrors([&] {
        const std::string file = item.source.attribute("file").value();
        const auto bytes = mReadFile(file);
        if (!bytes)
            throw std::runtime_error(fmt::format("The picture {} of the UI package {} is missing", file, mName));
        // Reuses the picture in the atlas if the package was loaded before. The hash detects pictures changed by an
        // update.
        const std::string name = fmt::format("{}/{} {}", mName, file, std::hash<std::string>()(*bytes));
        ImageAtlas& atlas = ImageAtlas::Instance();
        picture.part = atlas.Find(name);
        if (!picture.part.image) picture.part = atlas.Add(::Image::FromBytes(*bytes), name);
        picture.size =
            ReadVector(item.source.attribute("size"), {picture.part.pixels.width, picture.part.pixels.height});
        // One number counts for all four sides, four numbers for one side each; with any other
        // count the borders stay as they are.
        const std::vector<float> borders = ReadNumbers(item.source.attribute("borders"));
        if (borders.size() == 1) picture.borders = {borders[0], borders[0], borders[0], borders[0]};
        if (borders.size() == 4) picture.borders = {borders[0], borders[1], borders[2], borders[3]};
    });
    return picture;
}

std::string Package::GetSound(const PackageItem& item) const {
    // A missing file gives an empty string, with no error.
    return mReadFile(item.source.attribute("file").value()).value_or("");
}

// --- All packages

Packages::Packages() {
    // The kept pictures refer to parts of the atlas, so they must be forgotten when it is cleared.
    ImageAtlas::Instance().onClear.Add(this, [this] {
        for (const auto& package : mPackages) package->ForgetPictures();
    });
}

Package& Packages::Add(const std::string& description, Package::ReadFile readFile) {
    // Read before the older package of this name is removed: if the constructor throws, the older
    // one stays.
    auto package = std::make_unique<Package>(description, std::move(readFile));
    Remove(package->Name());
    return *mPackages.emplace_back(std::move(package));
}

Package* Packages::Get(std::string_view nameOrId) const {
    for (const auto& package : mPackages)
        if (package->Name() == nameOrId || package->Id() == nameOrId) return package.get();
    return nullptr;
}

void Packages::Remove(std::string_view name) {
    std::erase_if(mPackages, [=](const auto& package) { return package->Name() == name; });
}

void Packages::RemoveAll() { mPackages.clear(); }

const PackageItem* Packages::Find(std::string_view url) const {
    if (!url.starts_with(kScheme)) return nullptr;
    url.remove_prefix(kScheme.size());
    const size_t slash = url.find('/');
    const std::string_view packageName = url.substr(0, slash == url.npos ? kPackageIdLength : slash);
    const Package* package = Get(packageName);
    return package ? package->Find(url.substr(packageName.size() + (slash != url.npos))) : nullptr;
}

// Turns the spellings of an item's URL, by name or by id, into a single one, so that results can
// be compared. An unknown URL comes back unchanged.
std::string Packages::NormalizeUrl(const std::string& url) const {
    const PackageItem* item = Find(url);
    return item ? item->url : url;
}

std::string Packages::ReadableUrl(const std::string& url) const {
    const PackageItem* item = Find(url);
    return item ? fmt::format("ui://{}/{}", item->package->Name(), item->name) : url;
}

Packages::Maker Packages::FindMaker(const std::string& url) const {
    // Compares the whole string, so the URL must be spelled as it was when the maker was entered.
    const auto found = mMakers.find(url);
    return found == mMakers.end() ? nullptr : found->second;
}

Object* Packages::Create(const std::string& url) {
    const PackageItem* item = Find(url);
    if (!item || item->kind == PackageItem::Sound) {
        LogError("There is no UI component {}", url);
        return nullptr;
    }
    Object* created = nullptr;
    RunAndLogErrors([&] {
        if (item->kind == PackageItem::Component) {
            created = MakeComponent(*item);
            // `created` is already set, so if OnConstructed throws, the error is logged and the
            // component is still returned.
            static_cast<Component*>(created)->OnConstructed();
        } else {
            created = Make<Image>(item->url);
        }
    });
    return created;
}

// Creates the object one frame after the loader has called back, or one frame from now without a
// loader, so onCreated does not run inside this call. It gets null if the package is still missing
// after loading or if Create fails.
void Packages::CreateLater(const std::string& package, const std::string& url, Callback<void(Object*)> onCreated) {
    // `start` is taken now, so the logged time includes the loading and the wait for the frame.
    const auto create = Unguarded([package, url, onCreated, start = std::chrono::steady_clock::now()] {
        Packages& packages = Packages::Instance();
        const bool isGone = packages.loader && !packages.Get(package);
        Object* created = isGone ? nullptr : packages.Create(url);
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        if (created) LogInfo("{} is there after {:.0f} ms", Packages::Instance().ReadableUrl(url), time.count());
        onCreated(created);
    });
    const auto createNextFrame = Unguarded([create] { Clock::Instance().frames.After(1, create); });
    if (loader) loader(package, createNextFrame);
    else createNextFrame();
}

}  // namespace ui
