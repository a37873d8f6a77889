#include "engine/asset_types.h"

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/motion/signal.h"
#include "engine/scene/prefab.h"

void AddAssetTypes() {
    RunGathered(Assets::Instance());
    RunGathered(TextTypes::Instance());
    RunGathered(SignalTypes::Instance());
}
