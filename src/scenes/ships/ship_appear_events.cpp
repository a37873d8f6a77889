/*
 * Turns timeline signals into the handler's events, chosen by the signal's dynamic type. The relay
 * passes signals on to a handler that may sit on another object.
 */
#include "scenes/ships/ship_appear_events.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

void LobbyShipAppearEventHandler::OnNotify(const SignalEmitter& signal) {
    // The first matching type wins, so a signal raises at most one event, and other types are
    // ignored.
    if (const auto* step = dynamic_cast<const SignalEmitterForReceivedShip*>(&signal)) ReceiveShip(step->Type);
    else if (const auto* shot = dynamic_cast<const SignalEmitterForGunShoot*>(&signal)) GunShoot(shot->MuzzleEffect);
    else if (const auto* turn = dynamic_cast<const SignalEmitterForRotateGun*>(&signal))
        RotateGunToTarget(turn->targetPosition, turn->time);
    else if (const auto* reset = dynamic_cast<const SignalEmitterWithFloat*>(&signal))
        ResetGunRotation(reset->parameter);
}

GATHERED(TextTypes& types) {
    types.AddComponent<LobbyShipAppearEventHandler>("LobbyShipAppearEventHandler");
    types.AddComponent<ShipAppearSignalRelay>("ShipAppearSignalRelay");
}
