// A window's ship on the lobby's stage: her model, fetched if need be, and the scene around her.
#pragma once

#include "scenes/ships/lobby_ship_manager.h"

class ShipOnStage : public Tracked {
public:
    LobbyShipManager::OnLoaded onShipLoaded;
    Callback<void()> onSceneLoaded, onAllLoaded;  // also when it could not be had

    Task<> Load(LobbyShipManager::Ship ship, bool useGacha);
    bool IsLoading() const { return mIsShipLoading || mIsSceneLoading; }
    void StopWaiting() { mIsShipLoading = mIsSceneLoading = false; }

    static void LetPlayerTurnHer(bool isAllowed);
    static void PutAway();

private:
    void FrameEarlyShip() const;
    void OnPartLoaded();

    Ref<LobbyShipLoader> mCurrentShipLoader;
    bool mIsShipLoading = false, mIsSceneLoading = false;
};
