// Tasks that the player completes by binding the account.
#include "base/gathered.h"
#include "services/tasks/client_tasks.h"
#include "services/tasks/task_data.h"

namespace {

// Shared by the binding tasks: subclasses listen to their event and pass on whether it counts as a
// binding.
class ClientBindingTask : public ClientTaskHandlerBase {
protected:
    void ReportBinding(bool isBound) {
        // Progress is 0 or 1, and stays 0 unless int_param1 is 1. Since only an increase is
        // reported, an event that doesn't count can't lower the progress. From 0, a binding
        // reports 1, which finishes a task with a total of 1.
        const int progress = isBound && mTaskData->TaskTargetRaw()->int_param1 == 1;
        if (!mTaskData->IsFinished() && progress > mTaskData->TaskProgressCount())
            OnUpdateClientTaskProgress(progress, progress >= mTaskData->TaskTotalProgressCount());
    }
};

class ClientTaskBindAccount : public ClientBindingTask {
    void RegisterTaskEvent() override {
        mEventListener->OnBindAccountListener.Add(this, &ClientTaskBindAccount::OnBindAccount);
    }
    void UnregisterTaskEvent() override { mEventListener->OnBindAccountListener.Remove(this); }
    void OnBindAccount(protocol::ChannelType channelType) {
        // Other channels give progress 0 and so report nothing.
        ReportBinding(channelType == protocol::ChannelType_FaceBook);
    }
};

class ClientTaskBindEmail : public ClientBindingTask {
    void RegisterTaskEvent() override {
        mEventListener->OnBindEmailListener.Add(this, &ClientTaskBindEmail::OnBindEmail);
    }
    void UnregisterTaskEvent() override { mEventListener->OnBindEmailListener.Remove(this); }
    void OnBindEmail() { ReportBinding(true); }
};

}  // namespace

GATHERED(ClientTaskKinds& kinds) {
    kinds.Add<ClientTaskBindAccount>(ClientTaskTypes::ClientTaskBindAccount);
    kinds.Add<ClientTaskBindEmail>(ClientTaskTypes::ClientTaskBindEmail);
}
