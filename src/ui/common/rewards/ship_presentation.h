// Presents received ships one after another on the port's stage, and then shows the cards of all items.
#pragma once

#include "engine/scene/component.h"
#include "framework/scene/timeline_signals.h"
#include "items/common_item_data.h"

// ShipPresentation refers to these four types only through Ref and std::shared_ptr members or
// references, so forward declarations do here.
class LobbyShipCameraController;
class LobbyShipLoader;
class ShipItemData;
class UIShipReceivedWindow;

class ShipPresentation : public Component {
public:
    // ShowReceiveItemsWindowCommand moves its list in here, and passes true for skipsOpening only
    // with its type BUILD_SHIP.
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

    // Static, so all instances share this one reference; inline lets the header itself define it.
    static inline Ref<ShipPresentation> sRunning;
    Ref<LobbyShipCameraController> mStage;
    CommonItemList mRewardItems;
    // The shared pointers keep the data of the ships alive as long as this list holds them,
    // whatever becomes of mRewardItems.
    std::vector<std::shared_ptr<ShipItemData>> mShipList;
    size_t mCurrentShipIndex = 0;
    bool mSkipsOpening = false, mWantsStars = false;
    Ref<UIShipReceivedWindow> mShipReceivedWindow;
    ReceivedShipSignalType mLastReceivedShipSignal = ReceivedShipSignalType::None;
    Ref<LobbyShipLoader> mLastShip;
};
