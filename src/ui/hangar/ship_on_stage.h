// A window's ship on the lobby's stage: its model, downloaded if necessary, and the surrounding scene.
#pragma once

#include <memory>

#include "base/task.h"

class LobbyShipLoader;
class ShipItemData;

class ShipOnStage : public Tracked {
public:
    Callback<void()> onFetched;  // called when the ship's files are on the device
    Callback<void(LobbyShipLoader&)> onShipLoaded;
    Callback<void()> onSceneLoaded, onAllLoaded;  // also called after a failure

    Task<> Load(std::shared_ptr<ShipItemData> ship, bool useGacha);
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
