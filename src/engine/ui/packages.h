// Components, pictures and sounds by URL. A URL contains names, "ui://Common/Panel", or the ids of the package and the
// item, "ui://jdqkc2r1k3o50".
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/singleton.h"
#include "engine/ui/component.h"
#include "engine/ui/picture.h"

namespace ui {

class Package;

struct PackageItem {
    enum Kind { Component, Picture, Sound } kind;
    std::string name, id;
    std::string url;  // contains the ids of the package and the item
    Package* package;
    pugi::xml_node source;
};

class Package {
public:
    using ReadFile = Callback<std::optional<std::string>(const std::string& name)>;  // reads a picture or a sound

    // `description` is XML that tools/make_ui writes for a folder of content/ui. Throws if it is invalid.
    Package(const std::string& description, ReadFile readFile);

    const std::string& Name() const { return mName; }
    const std::string& Id() const { return mId; }
    const std::vector<std::string>& Needs() const { return mNeeds; }  // names of the packages it depends on
    bool IsPersistent() const { return mIsPersistent; }               // stays loaded when the scene changes
    const std::vector<std::unique_ptr<PackageItem>>& Items() const { return mItems; }

    const PackageItem* Find(std::string_view nameOrId) const;
    Picture GetPicture(const PackageItem& item);
    void ForgetPictures() { mPictures.clear(); }          // they are read again when needed
    std::string GetSound(const PackageItem& item) const;  // the file's bytes

private:
    pugi::xml_document mDescription;
    std::string mName, mId;
    std::vector<std::string> mNeeds;
    bool mIsPersistent;
    ReadFile mReadFile;
    std::vector<std::unique_ptr<PackageItem>> mItems;
    std::unordered_map<std::string_view, const PackageItem*> mByName, mById;
    std::unordered_map<const PackageItem*, Picture> mPictures;
};

class Packages : public Singleton<Packages>, public Tracked {
public:
    Packages();

    // Replaces a package of the same name.
    Package& Add(const std::string& description, Package::ReadFile readFile = nullptr);
    Package* Get(std::string_view nameOrId) const;
    void Remove(std::string_view name);  // objects created from the package stay
    void RemoveAll();

    const PackageItem* Find(std::string_view url) const;
    // NormalizeUrl returns a URL with ids, for comparisons, and ReadableUrl one with names, for the log. Unknown URLs
    // stay unchanged.
    std::string NormalizeUrl(const std::string& url) const;
    std::string ReadableUrl(const std::string& url) const;

    // Returns a component or an image. Logs an error and returns null if it is missing.
    Object* Create(const std::string& url);
    // Loads the package and calls Create in a later frame. The callback gets null on failure.
    void CreateLater(const std::string& package, const std::string& url, Callback<void(Object*)> onCreated);
    // Loads a package and its dependencies; set by the game.
    Callback<void(const std::string& package, Callback<void()> onLoaded)> loader;

    // --- Classes
    using Maker = Component* (*)();
    void Bind(std::string_view url, Maker maker) { mMakers[std::string(url)] = maker; }
    template <class T>
    void Bind(std::string_view url) {
        Bind(url, []() -> Component* { return Make<T>(); });
    }
    Maker FindMaker(const std::string& url) const;

private:
    std::vector<std::unique_ptr<Package>> mPackages;
    std::unordered_map<std::string, Maker> mMakers;
};

template <class T>
T* CreateAs(std::string_view url) {
    return dynamic_cast<T*>(Packages::Instance().Create(std::string(url)));
}

template <class T>
void CreateLaterAs(const std::string& package, std::string_view url, Callback<void(T*)> onCreated) {
    Packages::Instance().CreateLater(package, std::string(url),
                                     Unguarded([onCreated](Object* created) { onCreated(dynamic_cast<T*>(created)); }));
}

}  // namespace ui
