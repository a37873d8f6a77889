// Base classes of the services that exist during the whole run.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <utility>

#include "base/class_name.h"
#include "base/log.h"
#include "base/singleton.h"
#include "base/tracked.h"

namespace protocol {
class PlayerLoginAckMsg;
}

struct IPlayer {
    virtual ~IPlayer() = default;
    virtual void InitOnLogin(const protocol::PlayerLoginAckMsg&) {}
    virtual void ClearOnLogout() {}
};

struct IMgr : IPlayer {
    virtual void Init() {}
    virtual void Start() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void FixedUpdate() {}
    virtual void OnDestroy() {}
    virtual void InitOnLoadScene() {}
    virtual void OnClickDeviceBackButton() {}
};

template <class T>
class ManagerBase : public IMgr, public Tracked, public Singleton<T> {};

// A manager that creates objects by tag. Attribute is a struct with the text Tag and any other data that the manager
// needs for a class. Each class registers itself in its .cpp file:
//     GATHERED(SceneViewManager& views) { views.AddClass<LobbySceneView>({.Tag = "Port", .IsDefault = false}); }
template <class T, class Product, class Attribute, class... Args>
class ManagerBaseWithAttr : public ManagerBase<T> {
public:
    struct ClassData {
        Attribute attribute;
        std::unique_ptr<Product> (*create)(Args...);
    };

    // Registers a class by its tag. Replaces an earlier class with the same tag.
    template <class Class>
    void AddClass(Attribute attribute) {
        const std::string tag(attribute.Tag);
        ClassDataMap.insert_or_assign(tag,
                                      ClassData{std::move(attribute), [](Args... args) -> std::unique_ptr<Product> {
                                                    return std::make_unique<Class>(std::forward<Args>(args)...);
                                                }});
    }

    const ClassData* GetCalssData(const std::string& tag) const {
        const auto found = ClassDataMap.find(tag);
        return found == ClassDataMap.end() ? nullptr : &found->second;
    }

    std::unique_ptr<Product> CreateInstance(const std::string& tag, Args... args) const {
        if (const ClassData* data = GetCalssData(tag)) return data->create(std::forward<Args>(args)...);
        LogError("没有找到:{} -{}", tag, ClassName<Product>());
        return nullptr;
    }

protected:
    std::unordered_map<std::string, ClassData> ClassDataMap;
};
