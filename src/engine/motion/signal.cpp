/*
 * Registers the signal asset and the basic marker for text files.
 */
#include "engine/motion/signal.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) { types.AddRecord<SignalAsset>("SignalAsset"); }

GATHERED(SignalTypes& signals) { signals.Add<SignalEmitter>("SignalEmitter"); }
