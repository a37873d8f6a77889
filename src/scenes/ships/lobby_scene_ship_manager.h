// Shows the player's defence team in the port, on fast devices. Without a team, shows the strongest ships.
#pragma once

#include <memory>
#include <vector>

#include "base/tracked.h"

class LobbyShipLoader;
class LobbyShipManager;
class ShipItemData;

class LobbySceneShipManager : public Tracked {
public:
    explicit LobbySceneShipManager(LobbyShipManager& shipManager) : mShipManager(shipManager) {}

    static LobbySceneShipManager* Current();  // null unless the port is the main scene

    void OnShow();
    void OnHide();
    void Dispose();
    bool ShowShips() const { return mNeedLoadPvpDefenceShips; }

private:
    void ListDefendShips();
    void TryLoadShips();
    void Place(LobbyShipLoader& loader, size_t slot);
    void ReleaseShips();

    LobbyShipManager& mShipManager;
    std::vector<std::shared_ptr<ShipItemData>> mDefendShips;
    bool mNeedLoadPvpDefenceShips = true;
};
