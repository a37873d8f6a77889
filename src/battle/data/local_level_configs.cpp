/*
 * Registers the test and tutorial assets by name, so that text files can contain them.
 */
#include "battle/data/local_level_configs.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) {
    types.AddRecord<TestModeConfigAsset>("TestModeConfigAsset");
    types.AddRecord<TestShipListConfigAsset>("TestShipListConfigAsset");
    types.AddRecord<TutorialModeConfigAsset>("TutorialModeConfigAsset");
}
