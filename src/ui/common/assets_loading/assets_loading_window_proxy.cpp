#include "ui/common/assets_loading/assets_loading_window_proxy.h"

#include "protocol/activity/activity_data.pb.h"
#include "services/service_manager.h"
#include "ui/common/common_message_box.h"
#include "ui/common/ui_loading.h"

void AssetsLoadingWindowProxy::Init() {
    auto& service = *ServiceManager::Instance().GetService<AssetsLoadingService>();
    service.OnTakeAssetsLoadingRewardAckMsgRsp.Add(this, &AssetsLoadingWindowProxy::OnTakeRewardRsp);
    service.OnDownloadUpdated.Add(
        this, [this](const AssetsLoadingService::Progress& progress) { onDownloadUpdated.Raise(progress); });
    service.OnDownloadCompleted.Add(this, [this] { onDownloadCompleted.Raise(); });
}

void AssetsLoadingWindowProxy::OnTakeRewardRsp(const protocol::TakeAssetsLoadingRewardAckMsg& answer) {
    UILoading::Hide();
    onTakeRewardRsp.Raise(!CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::TakeAssetsLoadingRewardAckMsg>(
        answer.ret(), "LOC_ERROR"));
}
