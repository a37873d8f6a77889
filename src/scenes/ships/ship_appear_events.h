// Tells code what the timeline that presents a ship has come to.
#pragma once

#include "base/event.h"
#include "framework/scene/timeline_signals.h"

class LobbyShipAppearEventHandler : public SignalReceiver {
public:
    Event<const Vector3&, float> OnRotateGunListener;  // the target, and the time that the turn takes
    Event<const std::string&> OnGunShootListener;      // the muzzle's effect
    Event<float> OnResetGunRotationListener;
    Event<ReceivedShipSignalType> OnReceivedShipListener;

    void RotateGunToTarget(const Vector3& targetPos, float time) { OnRotateGunListener.Raise(targetPos, time); }
    void GunShoot(const std::string& muzzleEffectPath) { OnGunShootListener.Raise(muzzleEffectPath); }
    void ResetGunRotation(float deltaTime) { OnResetGunRotationListener.Raise(deltaTime); }
    void ReceiveShip(ReceivedShipSignalType signalType) { OnReceivedShipListener.Raise(signalType); }

    void OnNotify(const SignalEmitter& signal) override;
};

// Stands beside a timeline's player, and passes all its markers on.
class ShipAppearSignalRelay : public SignalReceiver {
public:
    Ref<LobbyShipAppearEventHandler> Handler;
    FIELDS(Handler)

    void OnNotify(const SignalEmitter& signal) override {
        if (Handler) Handler->OnNotify(signal);
    }
};
