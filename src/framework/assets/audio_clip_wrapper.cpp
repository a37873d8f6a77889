/*
 * Registers AudioClipWrapper by name as a record type for text.
 */
#include "framework/assets/audio_clip_wrapper.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) { types.AddRecord<AudioClipWrapper>("AudioClipWrapper"); }
