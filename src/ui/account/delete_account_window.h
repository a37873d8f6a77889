// Lets the player request the deletion of the account, and cancel it during the waiting period.
#pragma once

#include <optional>

#include "base/task.h"
#include "ui/common/ui_loading.h"

namespace lobby {
class UI_DeletionAccount_Panel;
class UI_DeletionAccount_Panel_Transition;
}  // namespace lobby

class UIDeleteAccountWindow : public WindowOf<lobby::UI_DeletionAccount_Panel_Transition> {
    lobby::UI_DeletionAccount_Panel& Panel() const;
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void UpdateAccountState();
    Task<> OnDeleteClick();
    Task<> OnCancelClick();
    Task<> ChangeDeletion(bool deletes);

    std::string mKeyword;  // the word that the player must type to confirm
    std::optional<BusyIndicator> mBusy;
};
