/*
 * Makes the box collider available as a component in text files.
 */
#include "engine/box_collider.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) { types.AddComponent<BoxCollider>("BoxCollider"); }
