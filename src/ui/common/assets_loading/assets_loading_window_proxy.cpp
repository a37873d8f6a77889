/*
 * Forwards the download service's progress and completion events to the proxy's own events, using
 * listeners registered each time the window is shown.
 */
#include "ui/common/assets_loading/assets_loading_window_proxy.h"

#include "services/service_manager.h"

void AssetsLoadingWindowProxy::RegisterMessageOnShow() {
    auto& service = Service<AssetsLoadingService>();
    Listen(service.OnDownloadUpdated,
           [this](const AssetsLoadingService::Progress& progress) { onDownloadUpdated.Raise(progress); });
    Listen(service.OnDownloadCompleted, [this] { onDownloadCompleted.Raise(); });
}
