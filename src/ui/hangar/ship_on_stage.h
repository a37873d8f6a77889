// A window's ship on the lobby's stage: her model, fetched if need be, and the scene around her.
#pragma once

#include <memory>

#include "base/task.h"

class LobbyShipLoader;
class ShipItemData;

class ShipOnStage : public Tracked {
public:
    Callback<void()> onFetched;  // she needs no download any more
    Callback<void(LobbyShipLoader&)> onShipLoaded;
    Callback<void()> onSceneLoaded, onAllLoaded;  // also when it could not be had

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
