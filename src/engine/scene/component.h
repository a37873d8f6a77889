// A part of a scene object. Its .cpp file registers the class in a GATHERED(TextTypes&) block.
#pragma once

#include <memory>
#include <string>
#include <type_traits>

#include "engine/assets/fields.h"

class Component;

struct ComponentType {
    std::unique_ptr<Component> (*create)();
    void (*read)(Component&, const TextFields&, const FieldReader&);
    void (*copyFields)(const Component& from, Component& to);
    void (*pointIntoCopy)(Component&, const CopiedThings&);
    int order;  // position in the late update; see late_order.h
    bool updates, updatesLate, updatesFixed;
};

class Component : public Tracked {
public:
    static constexpr int kOrder = 0;

    virtual ~Component() = default;

    // Awake is called once, when the object is first active, and Start before the first update.
    virtual void Awake() {}
    virtual void OnEnable() {}
    virtual void Start() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void FixedUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnBecameVisible() {}
    virtual void OnBecameInvisible() {}
    virtual void OnApplicationPause(bool) {}
    virtual void OnApplicationQuit() {}

    SceneObject& Owner() const { return *mOwner; }

    bool IsEnabled() const { return mEnabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return mRunning; }

private:
    friend class PrefabReader;
    friend class SceneObject;
    friend class SceneLoop;

    void Wake();
    void SetRunning(bool running);

    SceneObject* mOwner = nullptr;
    const ComponentType* mType = nullptr;
    bool mEnabled = true;
    bool mAwake = false;
    bool mStarted = false;
    bool mRunning = false;
};

template <class T>
const ComponentType& TypeOf() {
    static constexpr auto overrides = []<class Hook>(Hook) { return !std::is_same_v<Hook, void (Component::*)()>; };
    static const ComponentType type{[]() -> std::unique_ptr<Component> { return std::make_unique<T>(); },
                                    [](Component& component, const TextFields& fields, const FieldReader& reader) {
                                        if constexpr (HasFields<T>) reader.ReadAll(fields, static_cast<T&>(component));
                                        else if (!fields.empty())
                                            reader.Fail(fields[0].value, "this component has no fields");
                                    },
                                    [](const Component& from, Component& to) {
                                        if constexpr (HasFields<T>)
                                            CopyFields(static_cast<const T&>(from), static_cast<T&>(to));
                                    },
                                    [](Component& component, const CopiedThings& copies) {
                                        if constexpr (HasFields<T>) PointIntoCopy(static_cast<T&>(component), copies);
                                    },
                                    T::kOrder,
                                    overrides(&T::Update),
                                    overrides(&T::LateUpdate),
                                    overrides(&T::FixedUpdate)};
    return type;
}
