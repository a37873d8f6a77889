/*
 * Reuses copies of objects instead of creating and destroying them each time. Each original has a
 * stock with a list of free copies, and mInstances records for each copy its stock and whether it
 * is spawned. Spawn takes a free copy or makes one, Despawn switches it off and returns it, and
 * LateUpdate despawns those whose time is up.
 */
#include "engine/scene/spawn_pool.h"

#include <algorithm>

#include "base/clock.h"
#include "base/gathered.h"
#include "engine/scene/prefab.h"

void SpawnPool::Awake() {
    if (contents.empty()) return;
    SceneObject& shelf = SceneObject::Create("Shelf", &Group());
    shelf.SetActive(false);  // prevents Awake of copies before they are spawned
    for (const auto& [prefab, count] : contents) {
        if (!prefab) continue;
        const size_t stock = StockOf(*prefab->root);
        for (int i = 0; i < count; ++i) {
            SceneObject& copy = MakeCopy(stock, Vector3(0), kNoRotation, shelf);
            // Without this, SetParent in Spawn would wake the copy under an active parent before
            // it is placed.
            copy.SetActive(false);
            mStocks[stock].free.push_back(&copy);
        }
    }
}

SceneObject& SpawnPool::Group() {
    if (!mGroup) mGroup = &SceneObject::Create(poolName + "Pool", &Owner());
    return *mGroup;
}

// Returns an index, not a reference, because mStocks may reallocate when another original is
// added.
size_t SpawnPool::StockOf(SceneObject& original) {
    for (size_t i = 0; i < mStocks.size(); ++i)
        if (mStocks[i].original == &original) return i;
    mStocks.push_back({&original, {}});
    return mStocks.size() - 1;
}

SceneObject* SpawnPool::FindTemplate(std::string_view name) const {
    for (const Stock& stock : mStocks)
        if (stock.original && stock.original->Name() == name) return stock.original;
    return nullptr;
}

SceneObject& SpawnPool::MakeCopy(size_t stock, const Vector3& position, const Quaternion& rotation,
                                 SceneObject& parent) {
    // Forget copies that other code has destroyed.
    std::erase_if(mInstances, [](const auto& entry) { return !entry.second.object; });
    SceneObject& copy = SceneObject::Instantiate(*mStocks[stock].original, position, rotation, &parent);
    mInstances[&copy] = {&copy, stock, false};
    return copy;
}

SceneObject& SpawnPool::Spawn(SceneObject& original, const Vector3& position, const Quaternion& rotation,
                              SceneObject* parent) {
    if (!parent) parent = &Group();
    const size_t stock = StockOf(original);
    SceneObject* instance = nullptr;
    // Takes the copy returned last and drops entries whose object was destroyed: from A, B and a
    // dead one, the dead one is discarded and B is used.
    for (auto& free = mStocks[stock].free; !instance && !free.empty(); free.pop_back()) instance = free.back();
    if (instance) {
        instance->SetParent(parent, KeepPlace::Local);
        // KeepPlace::Local kept the scale that the copy had, so the original's is restored.
        instance->SetLocalScale(original.LocalScale());
        instance->SetPosition(position);
        instance->SetRotation(rotation);
    } else {
        instance = &MakeCopy(stock, position, rotation, *parent);
    }
    // Set before activation, so that OnEnable can already despawn the object.
    mInstances.at(instance).isSpawned = true;
    instance->SetActive(true);
    return *instance;
}

bool SpawnPool::IsSpawned(const SceneObject& instance) const {
    const auto found = mInstances.find(&instance);
    return found != mInstances.end() && found->second.object && found->second.isSpawned;
}

void SpawnPool::Despawn(SceneObject& instance, SceneObject* parent, KeepPlace keep) {
    // Also keeps a copy from entering the free list twice.
    if (!IsSpawned(instance)) return;
    Instance& record = mInstances.at(&instance);
    record.isSpawned = false;
    const size_t stock = record.stock;
    // A pending despawn must not hit the next use: with one due at 5 s, a copy returned at 2 s and
    // spawned again at 3 s would vanish at 5 s.
    std::erase_if(mTimed, [&](const TimedDespawn& timed) { return timed.instance == &instance; });
    const Ref<SceneObject> living = &instance;
    instance.SetActive(false);
    // A component's OnDisable may have destroyed the object or cleared the pool.
    if (!living || !mInstances.contains(&instance)) return;
    instance.SetParent(parent ? parent : &Group(), keep);
    // Comes last, so that a Spawn in OnDisable cannot hand out this copy while it is being put
    // away.
    mStocks[stock].free.push_back(living);
}

void SpawnPool::DespawnAfter(float gameSeconds, SceneObject& instance, SceneObject* parent, KeepPlace keep) {
    if (IsSpawned(instance)) mTimed.push_back({&instance, parent, keep, Clock::Instance().game.Now() + gameSeconds});
}

void SpawnPool::LateUpdate() {
    const auto isDue = [now = Clock::Instance().game.Now()](const TimedDespawn& timed) { return timed.due <= now; };
    // Searches from the start each time, because Despawn itself removes entries from mTimed.
    for (auto next = mTimed.begin(); (next = std::ranges::find_if(mTimed, isDue)) != mTimed.end();) {
        const TimedDespawn timed = std::move(*next);
        mTimed.erase(next);
        if (timed.instance) Despawn(*timed.instance, timed.parent, timed.keep);
    }
}

// Destroys spawned copies too, at the end of the frame. The group object stays for later copies.
void SpawnPool::Clear() {
    for (const auto& [address, instance] : mInstances)
        if (instance.object) instance.object->Destroy();
    mInstances.clear();
    mStocks.clear();
    mTimed.clear();
}

GATHERED(TextTypes& types) { types.AddComponent<SpawnPool>("SpawnPool"); }
