// Raises events for the timeline that presents a ship.
#pragma once

#include "base/event.h"
#include "framework/scene/timeline_signals.h"

class LobbyShipAppearEventHandler : public SignalReceiver {
public:
    Event<const Vector3&, float> OnRotateGunListener;  // target and duration
    Event<const std::string&> OnGunShootListener;      // path of the muzzle effect
    Event<float> OnResetGunRotationListener;
    Event<ReceivedShipSignalType> OnReceivedShipListener;

    void RotateGunToTarget(const Vector3& targetPos, float time) { OnRotateGunListener.Raise(targetPos, time); }
    void GunShoot(const std::string& muzzleEffectPath) { OnGunShootListener.Raise(muzzleEffectPath); }
    void ResetGunRotation(float deltaTime) { OnResetGunRotationListener.Raise(deltaTime); }
    void ReceiveShip(ReceivedShipSignalType signalType) { OnReceivedShipListener.Raise(signalType); }

    void OnNotify(const SignalEmitter& signal) override;
};

// Forwards all signals of the timeline that plays on the same object to the Handler.
class ShipAppearSignalRelay : public SignalReceiver {
public:
    Ref<LobbyShipAppearEventHandler> Handler;
    FIELDS(Handler)

    void OnNotify(const SignalEmitter& signal) override {
        if (Handler) Handler->OnNotify(signal);
    }
};
