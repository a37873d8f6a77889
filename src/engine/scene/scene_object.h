// An object in a scene, owned by the engine; other code keeps a Ref.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"

class Scene;

enum class KeepPlace { World, Local };  // position to keep when the parent changes
enum class Inactive { Skip, Include };

class SceneObject : public Tracked {
public:
    // Adds the object to the active scene, or below the parent.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);

    // Copies a prefab or an existing object, with all objects below, and calls Awake of the copy.
    static SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
    static SceneObject& Instantiate(const SceneObject& original, const Vector3& position, const Quaternion& rotation,
                                    SceneObject* parent = nullptr);

    // Searches all loaded scenes, active objects first.
    static SceneObject* Find(std::string_view name);

    ~SceneObject();

    const std::string& Name() const { return mName; }
    void SetName(std::string name) { mName = std::move(name); }

    bool IsActiveSelf() const { return mActive; }
    bool IsActive() const;  // false if the object or an ancestor is inactive
    void SetActive(bool active);

    void Destroy();                    // at the end of the frame
    void DestroyAfter(float seconds);  // in game time
    void DestroyNow();
    void KeepOnLoad();  // keeps the object when another scene is loaded

    Scene* GetScene() const { return mScene; }  // null for an object of a prefab

    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 EulerAngles() const { return ToEuler(Rotation()); }
    Vector3 LossyScale() const;
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    void SetEulerAngles(const Vector3& degrees) { SetRotation(FromEuler(degrees)); }

    const Vector3& LocalPosition() const { return mPosition; }
    const Quaternion& LocalRotation() const { return mRotation; }
    Vector3 LocalEulerAngles() const { return ToEuler(mRotation); }
    const Vector3& LocalScale() const { return mScale; }
    void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalEulerAngles(const Vector3& degrees) { SetLocalRotation(FromEuler(degrees)); }
    void SetLocalScale(const Vector3& scale);

    Vector3 Forward() const { return Rotation() * kForward; }
    Vector3 Right() const { return Rotation() * kRight; }
    Vector3 Up() const { return Rotation() * kUp; }
    void LookAt(const Vector3& point, const Vector3& up = kUp) { SetRotation(LookRotation(point - Position(), up)); }
    // Rotates about the object's own axes.
    void Rotate(const Vector3& degrees) { SetLocalRotation(mRotation * FromEuler(degrees)); }
    void RotateAround(const Vector3& worldAxis, float degrees);

    const Matrix& LocalToWorld() const;
    Matrix WorldToLocal() const { return glm::inverse(LocalToWorld()); }
    Vector3 PointToWorld(const Vector3& point) const { return Vector3(LocalToWorld() * Vector4(point, 1)); }
    Vector3 PointToLocal(const Vector3& point) const { return Vector3(WorldToLocal() * Vector4(point, 1)); }
    Vector3 DirectionToWorld(const Vector3& direction) const { return Rotation() * direction; }
    Vector3 DirectionToLocal(const Vector3& direction) const { return glm::inverse(Rotation()) * direction; }

    SceneObject* Parent() const { return mParent; }
    SceneObject& Root();
    void SetParent(SceneObject* parent, KeepPlace keep);  // null: to the top level of its scene
    int ChildCount() const { return static_cast<int>(mChildren.size()); }
    SceneObject& Child(int index) const { return *mChildren.at(index); }
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return mChildren; }
    // Finds inactive objects too, by a path such as "A/B/C".
    SceneObject* FindChild(std::string_view path) const;

    template <class T>
    T& AddComponent() {
        return static_cast<T&>(AddComponent(TypeOf<T>()));
    }
    Component& AddComponent(const ComponentType& type);
    const std::vector<std::unique_ptr<Component>>& Components() const { return mComponents; }

    // T can also be a base class or an interface of the component.
    template <class T>
    T* GetComponent() const {
        for (const auto& component : mComponents)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template <class T>
    T& FindOrAddComponent() {
        T* found = GetComponent<T>();
        return found ? *found : AddComponent<T>();
    }
    template <class T>
    T* GetComponentInParents() const {  // including this object
        for (const SceneObject* object = this; object; object = object->mParent)
            if (T* found = object->GetComponent<T>()) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetComponentsInChildren(Inactive inactive) const {  // this object's components come first
        std::vector<T*> found;
        Collect(found, inactive);
        return found;
    }
    template <class T>
    T* GetComponentInChildren(Inactive inactive) const {
        const auto found = GetComponentsInChildren<T>(inactive);
        return found.empty() ? nullptr : found[0];
    }
    void DestroyComponent(Component& component);  // at the end of the frame

    int layer = 0;  // 0 to 31
    std::string tag;
    bool isStatic = false;

private:
    friend class Component;
    friend class PrefabReader;
    friend class Scene;
    friend class SceneLoop;
    friend class Scenes;

    explicit SceneObject(std::string name) : mName(std::move(name)) {}

    std::unique_ptr<SceneObject> Copy(CopiedThings& copies) const;
    SceneObject& Insert(std::unique_ptr<SceneObject> object, SceneObject* parent);
    std::unique_ptr<SceneObject> TakeOut();
    void EnterScene(Scene* scene);
    void UpdateActive(bool parentActive);
    void EndTree();  // calls OnDisable and OnDestroy, and makes all references to the tree null
    void RemoveComponent(Component& component);
    void MarkMoved();

    template <class T>
    void Collect(std::vector<T*>& found, Inactive inactive) const {
        if (inactive == Inactive::Skip && !mActive) return;
        for (const auto& component : mComponents)
            if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
        for (const auto& child : mChildren) child->Collect(found, inactive);
    }

    std::string mName;
    SceneObject* mParent = nullptr;
    Scene* mScene = nullptr;
    std::vector<std::unique_ptr<SceneObject>> mChildren;
    std::vector<std::unique_ptr<Component>> mComponents;
    Vector3 mPosition{0}, mScale{1};
    Quaternion mRotation = kNoRotation;
    mutable Matrix mLocalToWorld{1};
    mutable bool mMoved = true;
    bool mActive = true;
    bool mActiveInScene = false;
};

template <class T>
T* ComponentOf(SceneObject& object) {
    return object.GetComponent<T>();
}
