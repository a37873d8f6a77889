#include "engine/round_colliders.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) {
    types.AddComponent<CapsuleCollider>("CapsuleCollider");
    types.AddComponent<SphereCollider>("SphereCollider");
}
