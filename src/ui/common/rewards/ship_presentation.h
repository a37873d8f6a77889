// Presents received ships on the stage, one after another, led by its timeline and the player's taps. Then come the
// cards of all items. It stands on the stage, and so ends with the port at the latest.
#pragma once

#include "engine/scene/component.h"
#include "framework/scene/timeline_signals.h"
#include "items/common_item_data.h"

class LobbyShipCameraController;
class LobbyShipLoader;
class ShipItemData;
class UIShipReceivedWindow;

class ShipPresentation : public Component {
public:
    // Without ships, or away from the port, there are only the cards. Items that come meanwhile join those before.
    static void Show(CommonItemList items, bool skipsOpening);

    void OnDestroy() override;

private:
    void Begin();
    void ShowShip(size_t index);
    void PlayFrom(ReceivedShipSignalType signal);
    void SkipAll();
    void OnTap();
    void OnSignal(ReceivedShipSignalType signal);
    void GoOn();
    void ShowStars(bool areShown);
    void LoadCurrentShip();
    void OnShipLoaded(LobbyShipLoader& loader);
    void ReleaseShip();
    void Claim();

    static inline Ref<ShipPresentation> sRunning;
    Ref<LobbyShipCameraController> mStage;
    CommonItemList mRewardItems;
    std::vector<std::shared_ptr<ShipItemData>> mShipList;
    size_t mCurrentShipIndex = 0;
    bool mSkipsOpening = false, mWantsStars = false;
    Ref<UIShipReceivedWindow> mShipReceivedWindow;
    ReceivedShipSignalType mLastReceivedShipSignal = ReceivedShipSignalType::None;
    Ref<LobbyShipLoader> mLastShip;
};
