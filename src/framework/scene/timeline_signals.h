// Timeline markers with a value. A receiver passes each marker to the scene's components that are listed for its
// signal.
#pragma once

#include "engine/motion/signal.h"
#include "engine/scene/scene_object.h"

// A receiver selects its listeners by the inherited asset alone. The parameter has no influence on
// the choice and reaches them unchanged.
struct SignalEmitterWithString : SignalEmitter {
    std::string parameter;
    FIELDS_AND_BASE(SignalEmitter, parameter)
};

// Emitters with different parameters are separate types because a receiver accepts them by type:
// one for integers ignores an emitter with a float.
struct SignalEmitterWithInt : SignalEmitter {
    int parameter = 0;
    FIELDS_AND_BASE(SignalEmitter, parameter)
};

struct SignalEmitterWithFloat : SignalEmitter {
    float parameter = 0;
    FIELDS_AND_BASE(SignalEmitter, parameter)
};

struct SignalEmitterForGunShoot : SignalEmitter {
    std::string MuzzleEffect;
    FIELDS_AND_BASE(SignalEmitter, MuzzleEffect)
};

struct SignalEmitterForRotateGun : SignalEmitter {
    Vector3 targetPosition{0};
    float time = 0;  // duration of the gun's rotation
    FIELDS_AND_BASE(SignalEmitter, targetPosition, time)
};

// None is -1, so Begain is 0 and DespawnStarEffect is 10. A name inserted in the middle shifts the
// numbers of those after it.
ENUM(ReceivedShipSignalType, None = -1, Begain, TapTips, End, Next, ShowDesc, Pause, Normal, HideTapTips, ShipPause,
     PlayStarEffect, DespawnStarEffect)

struct SignalEmitterForReceivedShip : SignalEmitter {
    ReceivedShipSignalType Type = ReceivedShipSignalType::None;
    FIELDS_AND_BASE(SignalEmitter, Type)
};

// Receives signals of one emitter type and passes them to the listeners registered for the
// signal's asset. A new kind of signal needs only an emitter type and an alias below, besides the
// registration.
template <class Emitter>
class SignalReceiverOf : public SignalReceiver {
public:
    // Base class for components that react to this type of signal. Each instance of the template
    // has its own Listener type, so a listener for integers cannot be listed in a receiver for
    // floats.
    struct Listener : Component {
        virtual void OnSignal(const Emitter& signal) = 0;
    };

    // Connects an asset with its listeners, which are called in the order of the list.
    struct SignalAssetEventPair {
        std::shared_ptr<SignalAsset> signalAsset;
        std::vector<Ref<Listener>> events;
        FIELDS(signalAsset, events)
    };
    std::vector<SignalAssetEventPair> signalAssetEventPairs;
    FIELDS(signalAssetEventPairs)

    void OnNotify(const SignalEmitter& notification) override {
        // The cast gives null for an emitter of another type, which is then ignored.
        const auto* signal = dynamic_cast<const Emitter*>(&notification);
        if (!signal) return;
        // The assets are compared by pointer, so the emitter and the pair must share the same
        // object. The search continues after a match: if two pairs have the same asset, the
        // listeners of both are called.
        for (const auto& pair : signalAssetEventPairs)
            if (pair.signalAsset == signal->asset)
                for (Listener* listener : pair.events)
                    if (listener) listener->OnSignal(*signal);
    }
};

using SignalReceiverWithString = SignalReceiverOf<SignalEmitterWithString>;
using SignalReceiverWithInt = SignalReceiverOf<SignalEmitterWithInt>;
using SignalReceiverWithFloat = SignalReceiverOf<SignalEmitterWithFloat>;
using SignalReceiverForGunShoot = SignalReceiverOf<SignalEmitterForGunShoot>;
using SignalReceiverForRotateGun = SignalReceiverOf<SignalEmitterForRotateGun>;
using SignalReceiverForReceivedShip = SignalReceiverOf<SignalEmitterForReceivedShip>;
