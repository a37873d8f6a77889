/*
 * Keeps the tree of objects: who owns whom, where each object is, which objects are active and how
 * they end. Create and Instantiate build an object outside any scene, and Insert then hands it to
 * its parent or the active scene and wakes it last. Each object stores its local placement and
 * computes its world matrix when asked. Hooks called from here may change the tree, so state is
 * settled before they run and checked again afterwards. Destroyed objects leave the tree at once,
 * but SceneLoop keeps their memory until FreeDestroyed.
 */
#include "engine/scene/scene_object.h"

#include <algorithm>

#include "base/clock.h"
#include "base/task.h"
#include "engine/scene/scene_loop.h"
#include "engine/scene/scenes.h"

namespace {

// Searches depth first, an object before its children. An object that does not match is still
// searched below, since an inactive object can be under an active one.
template <class Matches>
SceneObject* FindIn(const std::vector<std::unique_ptr<SceneObject>>& objects, bool active, const Matches& matches) {
    for (const auto& object : objects) {
        if (object->IsActive() == active && matches(*object)) return object.get();
        if (SceneObject* found = FindIn(object->Children(), active, matches)) return found;
    }
    return nullptr;
}

template <class Matches>
SceneObject* FindEverywhere(bool active, const Matches& matches) {
    for (const auto& scene : Scenes::Instance().All())
        if (SceneObject* found = FindIn(scene->Roots(), active, matches)) return found;
    return nullptr;
}

}  // namespace

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    std::unique_ptr<SceneObject> object(new SceneObject(std::move(name)));
    // The pointer for the call is read before the argument is moved, so Insert runs on the object
    // that it receives.
    return object->Insert(std::move(object), parent);
}

SceneObject& SceneObject::Instantiate(const SceneObject& original, SceneObject* parent) {
    CopiedThings copies;
    auto copy = original.Copy(copies);
    return copy->Insert(std::move(copy), parent);
}

SceneObject& SceneObject::Instantiate(const SceneObject& original, const Vector3& position, const Quaternion& rotation,
                                      SceneObject* parent) {
    CopiedThings copies;
    auto copy = original.Copy(copies);
    // Placement is set before Insert, so that Awake already sees it. Position and rotation are
    // world values: below an unrotated, unscaled parent at (10, 0, 0), position (12, 0, 0) becomes
    // the local position (2, 0, 0).
    copy->mPosition = parent ? parent->PointToLocal(position) : position;
    copy->mRotation = parent ? glm::inverse(parent->Rotation()) * rotation : rotation;
    return copy->Insert(std::move(copy), parent);
}

SceneObject* SceneObject::Find(std::string_view name) {
    const auto matches = [&](const SceneObject& object) { return object.mName == name; };
    SceneObject* active = FindEverywhere(true, matches);
    return active ? active : FindEverywhere(false, matches);
}

SceneObject::~SceneObject() = default;

// Copies the whole tree before its references, because components of the tree can refer to each other.
std::unique_ptr<SceneObject> SceneObject::Copy(CopiedThings& copies) const {
    // An empty map marks the top call, so callers must pass a new map for each tree.
    const bool isRoot = copies.empty();
    std::unique_ptr<SceneObject> copy(new SceneObject(mName));
    copies[this] = copy.get();
    copy->mPosition = mPosition;
    copy->mRotation = mRotation;
    copy->mScale = mScale;
    copy->mActive = mActive;
    copy->layer = layer;
    copy->tag = tag;
    copy->isStatic = isStatic;
    for (const auto& component : mComponents) {
        // The copy is not active in a scene yet, so AddComponent does not wake the component
        // before its fields are copied.
        Component& added = copy->AddComponent(*component->mType);
        added.mEnabled = component->mEnabled;
        component->mType->copyFields(*component, added);
        copies[component.get()] = &added;
    }
    for (const auto& child : mChildren) {
        copy->mChildren.push_back(child->Copy(copies));
        copy->mChildren.back()->mParent = copy.get();
    }
    if (isRoot)
        for (Component* component : copy->GetComponentsInChildren<Component>(Inactive::Include))
            component->mType->pointIntoCopy(*component, copies);
    return copy;
}

SceneObject& SceneObject::Insert(std::unique_ptr<SceneObject> object, SceneObject* parent) {
    SceneObject& inserted = *object;
    // A parent that belongs to a prefab has no scene; the new object then has none either and
    // stays asleep.
    Scene* scene = parent ? parent->mScene : &Scenes::Instance().Active();
    inserted.mParent = parent;
    (parent ? parent->mChildren : scene->mRoots).push_back(std::move(object));
    inserted.EnterScene(scene);
    inserted.MarkMoved();
    // Must be last, because Awake may move or destroy the object. The returned reference still
    // points to valid memory then, since DestroyNow only hands the object to SceneLoop.
    inserted.UpdateActive(parent ? parent->mActiveInScene : true);
    return inserted;
}

void SceneObject::EnterScene(Scene* scene) {
    mScene = scene;
    for (const auto& child : mChildren) child->EnterScene(scene);
}

// Passes ownership to the caller and leaves mParent and mScene as they were. The object needs a
// parent or a scene, because its owner's list is found through them.
std::unique_ptr<SceneObject> SceneObject::TakeOut() {
    auto& siblings = mParent ? mParent->mChildren : mScene->mRoots;
    const auto found = std::ranges::find(siblings, this, [](const auto& sibling) { return sibling.get(); });
    auto taken = std::move(*found);
    siblings.erase(found);
    return taken;
}

bool SceneObject::IsActive() const {
    for (const SceneObject* object = this; object; object = object->mParent)
        if (!object->mActive) return false;
    return true;
}

void SceneObject::SetActive(bool active) {
    mActive = active;
    // Outside a scene only the flag changes; Insert or the scene load applies it later.
    if (mScene) UpdateActive(mParent ? mParent->mActiveInScene : true);
}

// Awake, OnEnable and OnDisable may activate, move or destroy any object, including this one.
void SceneObject::UpdateActive(bool parentActive) {
    const bool active = parentActive && mActive && mScene;
    // Objects below depend on this result, so if it is unchanged they need no visit.
    if (active == mActiveInScene) return;
    mActiveInScene = active;
    const auto life = Life();
    // Uses an index because a hook may add components and so reallocate the list.
    for (size_t i = 0; i < mComponents.size(); ++i) {
        if (active) {
            mComponents[i]->Wake();
        } else {
            mComponents[i]->SetRunning(false);
            Tasks::Instance().StopAllOf(*mComponents[i]);
        }
        // If a hook ended this object or switched it back, the nested call has already dealt with
        // the rest, and going on would undo its work.
        if (!*life || mActiveInScene != active) return;
    }
    for (size_t i = 0; i < mChildren.size(); ++i) {
        mChildren[i]->UpdateActive(active);
        if (!*life || mActiveInScene != active) return;
    }
}

void SceneObject::Destroy() { SceneLoop::Instance().mToDestroy.push_back(this); }

void SceneObject::DestroyAfter(float seconds) {
    Clock::Instance().game.After(seconds, Guard(this, &SceneObject::Destroy));
}

void SceneObject::DestroyNow() {
    // A second call after the object has ended does nothing.
    if (!*Life()) return;
    auto keep = TakeOut();
    EndTree();
    SceneLoop::Instance().Keep(std::move(keep));
}

// Works in passes over the whole tree: first all components stop, then those that were awake get
// OnDestroy, and only then do references become null. An OnDestroy can therefore still reach the
// other components of the tree.
void SceneObject::EndTree() {
    mActiveInScene = false;
    const auto components = GetComponentsInChildren<Component>(Inactive::Include);
    for (Component* component : components) component->SetRunning(false);
    for (Component* component : components)
        if (component->mAwake) RunAndLogErrors([&] { component->OnDestroy(); });
    for (Component* component : components) component->EndLife();
    // Takes itself as a parameter because a lambda cannot call itself by name.
    const auto endLives = [](SceneObject& object, const auto& self) -> void {
        object.EndLife();
        for (const auto& child : object.mChildren) self(*child, self);
    };
    endLives(*this, endLives);
}

// Moves the whole tree of the root, not just this object. TakeOut must come before EnterScene,
// since it finds the old list through mScene.
void SceneObject::KeepOnLoad() {
    SceneObject& root = Root();
    Scene* kept = Scenes::Instance().All()[0].get();
    if (root.mScene == kept || !root.mScene) return;
    auto object = root.TakeOut();
    kept->mRoots.push_back(std::move(object));
    root.EnterScene(kept);
}

Vector3 SceneObject::Position() const { return Vector3(LocalToWorld()[3]); }

Quaternion SceneObject::Rotation() const { return mParent ? mParent->Rotation() * mRotation : mRotation; }

// Takes the lengths of the matrix's first three columns, so the result has no negative parts: a
// scale of (-2, 1, 1) gives (2, 1, 1).
Vector3 SceneObject::LossyScale() const {
    const Matrix& matrix = LocalToWorld();
    return {glm::length(Vector3(matrix[0])), glm::length(Vector3(matrix[1])), glm::length(Vector3(matrix[2]))};
}

void SceneObject::SetPosition(const Vector3& position) {
    SetLocalPosition(mParent ? mParent->PointToLocal(position) : position);
}

void SceneObject::SetRotation(const Quaternion& rotation) {
    SetLocalRotation(mParent ? glm::inverse(mParent->Rotation()) * rotation : rotation);
}

void SceneObject::SetLocalPosition(const Vector3& position) {
    mPosition = position;
    MarkMoved();
}

void SceneObject::SetLocalRotation(const Quaternion& rotation) {
    mRotation = glm::normalize(rotation);
    MarkMoved();
}

void SceneObject::SetLocalScale(const Vector3& scale) {
    mScale = scale;
    MarkMoved();
}

void SceneObject::RotateAround(const Vector3& worldAxis, float degrees) {
    const Vector3 axis = Normalized(worldAxis);
    // Multiplying from the left turns about the world axis. The position stays, and an axis that
    // comes out as zero changes nothing.
    if (axis != Vector3(0)) SetRotation(glm::angleAxis(glm::radians(degrees), axis) * Rotation());
}

// Recomputes the matrix only after a move. The parent is brought up to date first, so an object is
// never up to date below one that is marked.
const Matrix& SceneObject::LocalToWorld() const {
    if (mMoved) {
        const Matrix local = Placement(mPosition, mRotation, mScale);
        mLocalToWorld = mParent ? mParent->LocalToWorld() * local : local;
        mMoved = false;
    }
    return mLocalToWorld;
}

void SceneObject::MarkMoved() {
    // An object that is marked has only marked objects below it, so the walk can stop here.
    // Several moves between two reads cost one walk.
    if (mMoved) return;
    mMoved = true;
    for (const auto& child : mChildren) child->MarkMoved();
}

SceneObject& SceneObject::Root() {
    SceneObject* object = this;
    while (object->mParent) object = object->mParent;
    return *object;
}

void SceneObject::SetParent(SceneObject* parent, KeepPlace keep) {
    for (SceneObject* above = parent; above; above = above->mParent)
        if (above == this) throw std::logic_error(mName + " cannot be below itself");
    // World values must be read before the parent changes.
    const Vector3 position = Position(), scale = LossyScale();
    const Quaternion rotation = Rotation();
    auto object = TakeOut();
    Scene* scene = parent ? parent->mScene : mScene;
    mParent = parent;
    (parent ? parent->mChildren : scene->mRoots).push_back(std::move(object));
    if (scene != mScene) EnterScene(scene);
    // With KeepPlace::Local the local values stay as they are, so the object moves along to the
    // new parent's space.
    if (keep == KeepPlace::World) {
        mPosition = parent ? parent->PointToLocal(position) : position;
        mRotation = parent ? glm::normalize(glm::inverse(parent->Rotation()) * rotation) : rotation;
        const Vector3 parentScale = parent ? parent->LossyScale() : Vector3(1);
        // A world scale of 6 below a parent of scale 2 gives a local 3. Where the parent's scale
        // is 0, the old local value stays.
        for (int i = 0; i < 3; ++i)
            if (parentScale[i] != 0) mScale[i] = scale[i] / parentScale[i];
    }
    // MarkMoved would return at once for a marked object, so the mark is cleared first.
    mMoved = false;
    MarkMoved();
    UpdateActive(parent ? parent->mActiveInScene : true);
}

SceneObject* SceneObject::FindChild(std::string_view path) const {
    // For "A/B" the name is "A" and the search continues below with "B". If several children are
    // called "A", the next one is tried when the first has no "B".
    const std::string_view name = path.substr(0, path.find('/'));
    for (const auto& child : mChildren)
        if (child->mName == name) {
            if (name.size() == path.size()) return child.get();
            if (SceneObject* found = child->FindChild(path.substr(name.size() + 1))) return found;
        }
    return nullptr;
}

Component& SceneObject::AddComponent(const ComponentType& type) {
    Component& component = *mComponents.emplace_back(type.create());
    component.mOwner = this;
    component.mType = &type;
    // In an inactive object the component sleeps until UpdateActive wakes it.
    if (mActiveInScene) component.Wake();
    return component;
}

void SceneObject::DestroyComponent(Component& component) {
    SceneLoop::Instance().mComponentsToDestroy.push_back(&component);
}

void SceneObject::RemoveComponent(Component& component) {
    component.SetRunning(false);
    if (component.mAwake) RunAndLogErrors([&] { component.OnDestroy(); });
    component.EndLife();
    // Searched only now, because the hooks above may have changed the list. The component moves to
    // mDeadComponents, so that code still running in it keeps valid memory.
    const auto found = std::ranges::find(mComponents, &component, [](const auto& own) { return own.get(); });
    if (found == mComponents.end()) return;
    SceneLoop::Instance().mDeadComponents.push_back(std::move(*found));
    mComponents.erase(found);
}
