// Connects the download window with the service that fetches the ships.
#pragma once

#include "framework/my_facade.h"
#include "services/assets_loading/assets_loading_service.h"

class AssetsLoadingWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;
    void Init() override;

    Event<bool> onTakeRewardRsp;  // whether the player has got it
    Event<const AssetsLoadingService::Progress&> onDownloadUpdated;
    Event<> onDownloadCompleted;

private:
    void OnTakeRewardRsp(const protocol::TakeAssetsLoadingRewardAckMsg& answer);
};
