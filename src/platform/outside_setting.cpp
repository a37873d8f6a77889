/*
 * Registers OutsideSetting as a text record and hands out the asset from one fixed path.
 */
#include "platform/outside_setting.h"

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/scene/prefab.h"

const OutsideSetting& OutsideSetting::Instance() { return KeptAsset<OutsideSetting>("Resources/OutsideSetting.asset"); }

GATHERED(TextTypes& types) { types.AddRecord<OutsideSetting>("OutsideSetting"); }
