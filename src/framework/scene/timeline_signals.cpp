/*
 * Registers the receivers as components and the emitters as signals, each under its own name. They
 * work in pairs, because a receiver reacts only to its own type of emitter.
 */
#include "framework/scene/timeline_signals.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

// The receivers are aliases for instances of one template, so each instance needs its own entry,
// with the alias as its name.
GATHERED(TextTypes& types) {
    types.AddComponent<SignalReceiverForGunShoot>("SignalReceiverForGunShoot");
    types.AddComponent<SignalReceiverForReceivedShip>("SignalReceiverForReceivedShip");
    types.AddComponent<SignalReceiverForRotateGun>("SignalReceiverForRotateGun");
    types.AddComponent<SignalReceiverWithFloat>("SignalReceiverWithFloat");
    types.AddComponent<SignalReceiverWithInt>("SignalReceiverWithInt");
    types.AddComponent<SignalReceiverWithString>("SignalReceiverWithString");
}

// A new emitter type needs an entry here and one for its receiver above.
GATHERED(SignalTypes& signals) {
    signals.Add<SignalEmitterForGunShoot>("SignalEmitterForGunShoot");
    signals.Add<SignalEmitterForReceivedShip>("SignalEmitterForReceivedShip");
    signals.Add<SignalEmitterForRotateGun>("SignalEmitterForRotateGun");
    signals.Add<SignalEmitterWithFloat>("SignalEmitterWithFloat");
    signals.Add<SignalEmitterWithInt>("SignalEmitterWithInt");
    signals.Add<SignalEmitterWithString>("SignalEmitterWithString");
}
