// Prefabs and scenes: object trees in the format of engine/assets/text_file.h. An object's own settings are position,
// euler, scale, layer, tag, active, static and from. `from` names a base prefab, whose objects and components can be
// changed here.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/singleton.h"
#include "engine/assets/asset.h"
#include "engine/scene/scene_object.h"

struct Prefab : Asset {
    std::unique_ptr<SceneObject> root;
};

struct SceneFile : Asset {
    std::vector<std::unique_ptr<SceneObject>> roots;
};

// Finds the C++ class for a class name in a text asset; see engine/asset_types.h.
class TextTypes : public Singleton<TextTypes> {
public:
    template <class T>
    void AddComponent(const std::string& name) {
        mComponents[name] = &TypeOf<T>();
    }

    template <class T>  // for classes derived from DataAsset
    void AddRecord(const std::string& name) {
        mRecords[name] = [](const TextFields& fields, const FieldReader& reader) -> std::shared_ptr<Asset> {
            auto record = std::make_shared<T>();
            reader.ReadAll(fields, *record);
            return record;
        };
    }

    const ComponentType* FindComponent(const std::string& name) const;

private:
    friend std::shared_ptr<Asset> LoadTextAsset(const std::string& text, const std::string& path);

    std::unordered_map<std::string, const ComponentType*> mComponents;
    std::unordered_map<std::string, std::shared_ptr<Asset> (*)(const TextFields&, const FieldReader&)> mRecords;
};

// For ".prefab", ".scene" and ".asset" files.
std::shared_ptr<Asset> LoadTextAsset(const std::string& text, const std::string& path);
