#include "engine/scene/prefab.h"

#include <set>

#include "base/gathered.h"
#include "engine/assets/assets.h"

class PrefabReader {
public:
    explicit PrefabReader(const std::string& path) : mPath(path) {}

    std::unique_ptr<SceneObject> Read(const TextBlock& block) {
        auto root = ReadObject(block, nullptr);
        const FieldReader reader(mPath, root.get());  // references can be resolved now, because all objects exist
        for (const auto& [component, fields] : mFields) component->mType->read(*component, *fields, reader);
        mFields.clear();
        return root;
    }

private:
    [[noreturn]] void Fail(int line, const std::string& what) const {
        throw std::runtime_error(fmt::format("{}, line {}: {}", mPath, line, what));
    }

    std::unique_ptr<SceneObject> ReadObject(const TextBlock& block, SceneObject* existing) {
        std::unique_ptr<SceneObject> made;
        if (!existing) {
            made = Start(block);
            existing = made.get();
        }
        ReadSettings(block, *existing);
        for (const TextBlock& part : block.blocks) {
            if (part.type != "object") {
                ReadComponent(part, *existing);
            } else if (SceneObject* child = part.name.empty() ? nullptr : existing->FindChild(part.name)) {
                ReadObject(part, child);
            } else {
                existing->mChildren.push_back(ReadObject(part, nullptr));
                existing->mChildren.back()->mParent = existing;
            }
        }
        return made;
    }

    std::unique_ptr<SceneObject> Start(const TextBlock& block) {
        const TextValue* from = block.Find("from");
        if (!from) return std::unique_ptr<SceneObject>(new SceneObject(block.name));
        const auto base = Assets::Instance().Load<Prefab>(from->text);
        if (!base) Fail(from->line, "no prefab " + from->text);
        CopiedThings copies;
        auto object = base->root->Copy(copies);
        if (!block.name.empty()) object->mName = block.name;
        return object;
    }

    void ReadSettings(const TextBlock& block, SceneObject& object) const {
        const FieldReader reader(mPath, nullptr);
        for (const auto& [name, value] : block.fields) {
            if (name == "position") reader.Read(value, object.mPosition);
            else if (name == "euler") reader.Read(value, object.mRotation);
            else if (name == "scale") reader.Read(value, object.mScale);
            else if (name == "layer") reader.Read(value, object.layer);
            else if (name == "tag") reader.Read(value, object.tag);
            else if (name == "active") reader.Read(value, object.mActive);
            else if (name == "static") reader.Read(value, object.isStatic);
            else if (name != "from") Fail(value.line, "unknown setting " + name);
        }
    }

    void ReadComponent(const TextBlock& block, SceneObject& object) {
        const ComponentType* type = TextTypes::Instance().FindComponent(block.type);
        if (!type) Fail(block.line, "unknown component " + block.type);
        Component* component = nullptr;
        for (const auto& own : object.mComponents)
            // Changes a component of the base prefab instead of adding one.
            if (own->mType == type && !mRead.contains(own.get())) component = own.get();
        if (!component) component = &object.AddComponent(*type);
        mRead.insert(component);
        mFields.emplace_back(component, &block.fields);
    }

    const std::string& mPath;
    std::vector<std::pair<Component*, const TextFields*>> mFields;
    std::set<const Component*> mRead;
};

const ComponentType* TextTypes::FindComponent(const std::string& name) const {
    const auto found = mComponents.find(name);
    return found == mComponents.end() ? nullptr : found->second;
}

std::shared_ptr<Asset> LoadTextAsset(const std::string& text, const std::string& path) {
    const auto blocks = ParseTextFile(text, path);
    if (path.ends_with(".scene")) {
        auto scene = std::make_shared<SceneFile>();
        for (const TextBlock& block : blocks) scene->roots.push_back(PrefabReader(path).Read(block));
        return scene;
    }
    if (blocks.size() != 1) throw std::runtime_error(path + " does not hold one thing");
    if (blocks[0].type == "object") {
        auto prefab = std::make_shared<Prefab>();
        prefab->root = PrefabReader(path).Read(blocks[0]);
        return prefab;
    }
    const auto& records = TextTypes::Instance().mRecords;
    const auto found = records.find(blocks[0].type);
    if (found == records.end()) throw std::runtime_error(fmt::format("{}: unknown kind {}", path, blocks[0].type));
    return found->second(blocks[0].fields, FieldReader(path, nullptr));
}

GATHERED(Assets& assets) {
    for (const char* extension : {".prefab", ".scene", ".asset"}) assets.AddLoader(extension, LoadTextAsset);
}
