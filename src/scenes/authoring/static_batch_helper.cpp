/*
 * Registers the marking component by name; its work happens in Awake().
 */
#include "scenes/authoring/static_batch_helper.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) { types.AddComponent<StaticBatchHelper>("StaticBatchHelper"); }
