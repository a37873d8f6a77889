// The packages that are loaded: their components, pictures and sounds, found by address, and the classes that stand for
// components. An address is "ui://Common/Panel", or the ids of both in one word, "ui://jdqkc2r1k3o50".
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
    std::string url;  // with ids
    Package* package;
    pugi::xml_node source;
};

class Package {
public:
    using ReadFile = Callback<std::optional<std::string>(const std::string& name)>;  // a picture, a sound

    // The description holds a whole folder of content/ui, as tools/make_ui writes it. Throws when it cannot be read.
    Package(const std::string& description, ReadFile readFile);

    const std::string& Name() const { return mName; }
    const std::string& Id() const { return mId; }
    const std::vector<std::string>& Needs() const { return mNeeds; }  // names of other packages
    bool IsPersistent() const { return mIsPersistent; }               // stays loaded when the scene changes
    const std::vector<std::unique_ptr<PackageItem>>& Items() const { return mItems; }

    const PackageItem* Find(std::string_view nameOrId) const;
    Picture GetPicture(const PackageItem& item);
    void ForgetPictures() { mPictures.clear(); }          // they are read again when they are needed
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

    Package& Add(const std::string& description, Package::ReadFile readFile = nullptr);  // replaces one of that name
    Package* Get(std::string_view nameOrId) const;
    void Remove(std::string_view name);  // what was made of it stays as it is
    void RemoveAll();

    const PackageItem* Find(std::string_view url) const;
    // With ids, the form that addresses are compared in; and with names, for the log. Unknown ones stay as they are.
    std::string NormalizeUrl(const std::string& url) const;
    std::string ReadableUrl(const std::string& url) const;

    // Makes the component, or an image of the picture. Null, with a line in the log, when there is none.
    Object* Create(const std::string& url);
    // The same once its package is loaded, in a later frame. The callback gets null when it fails.
    void CreateLater(const std::string& package, const std::string& url, Callback<void(Object*)> onCreated);
    // Loads a package and what it needs; set by whoever knows where packages come from.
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
