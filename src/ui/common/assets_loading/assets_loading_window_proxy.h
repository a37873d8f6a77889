/*
 * Lets a window subscribe once to download events, while the proxy handles the service
 * subscriptions on show.
 */
#pragma once

#include "services/assets_loading/assets_loading_service.h"
#include "ui/framework/while_shown.h"

class AssetsLoadingWindowProxy : public ViewProxy {
public:
    using ViewProxy::ViewProxy;
    void RegisterMessageOnShow() override;

    Event<const AssetsLoadingService::Progress&> onDownloadUpdated;
    Event<> onDownloadCompleted;
};
