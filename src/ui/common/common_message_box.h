// The modal question and error box.
//
//     CommonMessageBoxData().SetLocId("LOC_TITLE", "LOC_REALLY", CommonMessageBoxType::ConfirmOkAndCancel, Guard(this,
//     …)).Show(); if (CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::DelMailAckMsg>(answer.ret(),
//     "LOC_ERROR")) return;
#pragma once

#include "base/class_name.h"
#include "config/localization_manager.h"
#include "ui/framework/ui_window.h"

class UniversalItemData;
struct item_raw;

namespace common {
class UI_Component_MessageBox;
}

enum class CommonMessageBoxType {  // which buttons there are
    Confirm = 1,
    Cancel = 2,
    CostItemStyleConfirm = 4,  // shows a price
    Close = 8,                 // and a tap beside the box cancels
    ConfirmOkAndCancel = Confirm | Cancel,
    ConfirmOkAndClose = Confirm | Close,
};

inline bool Has(CommonMessageBoxType type, CommonMessageBoxType button) {
    return (static_cast<int>(type) & static_cast<int>(button)) != 0;
}

struct CommonMessageErrorInfo {
    std::string Cmd;  // the request that failed
    int ErrorCode = 0;
    std::string ExtraError;
};

class UICommonMessageBox;

struct CommonMessageBoxData {
    std::string Title, Message, ErrorMessage;  // texts, or keys of the common text table
    std::string ConfirmButtonText, CancelButtonText;
    CommonMessageBoxType MessageBoxType = CommonMessageBoxType::Confirm;
    Callback<void()> onConfirm, onCancel;
    CommonMessageErrorInfo ErrorInfo;
    std::shared_ptr<UniversalItemData> CostItem;  // the price on the confirm button
    bool CheckCost = false;                       // it only confirms what the player can pay

    // Keys of the common text table. An empty title key gives a box without a title.
    CommonMessageBoxData& SetLocId(const std::string& titleLocId, const std::string& messageLocId,
                                   CommonMessageBoxType messageBoxType = CommonMessageBoxType::Confirm,
                                   Callback<void()> onConfirm = {}, Callback<void()> onCancel = {},
                                   const std::string& confirmButtonTextLocId = "LOC_CONFIRM",
                                   const std::string& cancelButtonTextLocId = "LOC_CANCEL");
    // The title and the message are keys of another text table.
    template <class Table>
    CommonMessageBoxData& SetLocId(const std::string& titleLocId, const std::string& messageLocId,
                                   CommonMessageBoxType messageBoxType = CommonMessageBoxType::Confirm,
                                   Callback<void()> onConfirm = {}, Callback<void()> onCancel = {},
                                   const std::string& confirmButtonTextLocId = "LOC_CONFIRM",
                                   const std::string& cancelButtonTextLocId = "LOC_CANCEL") {
        SetLocId("", "", messageBoxType, std::move(onConfirm), std::move(onCancel), confirmButtonTextLocId,
                 cancelButtonTextLocId);
        Title = LocalizationManager::Instance().GetLocalizedString<Table>(titleLocId);
        Message = LocalizationManager::Instance().GetLocalizedString<Table>(messageLocId);
        return *this;
    }
    CommonMessageBoxData& SetConfirmButtonLocText(const std::string& locId);
    CommonMessageBoxData& SetCancelButtonLocText(const std::string& locId);
    CommonMessageBoxData& Set(std::string title, std::string message,
                              CommonMessageBoxType messageBoxType = CommonMessageBoxType::Confirm,
                              Callback<void()> onConfirm = {}, Callback<void()> onCancel = {});
    // Asks whether to pay. The message is a key or the text itself.
    CommonMessageBoxData& SetCostMessageBox(const std::string& titleLocId, const std::string& messageOrLocId,
                                            std::shared_ptr<UniversalItemData> cost, Callback<void()> onConfirm,
                                            Callback<void()> onCancel = {}, bool checkCost = true);
    // The same, but the caller puts the price on the open box: UICommonMessageBox::SetBuyConfirmButtonText.
    CommonMessageBoxData& SetBuyMessageBox(const std::string& titleLocId, const std::string& messageLocId,
                                           Callback<void()> onCostBtn, Callback<void()> onCancel = {},
                                           const std::string& cancelLocId = "LOC_CANCEL");
    void Show(Callback<void(UICommonMessageBox*)> onShown = {}) const;

    // With a line for the support desk that tells what failed, for whom and when.
    static void ShowErrorMessageBox(const std::string& cmd, int errorCode, const std::string& messageLocId,
                                    const std::string& extraError = "", const std::string& titleLocId = "LOC_ERROR",
                                    CommonMessageBoxType messageBoxType = CommonMessageBoxType::Confirm,
                                    Callback<void()> onConfirm = {}, Callback<void()> onCancel = {},
                                    const std::string& confirmButtonText = "LOC_CONFIRM",
                                    const std::string& cancelButtonText = "LOC_CANCEL");

    // False, and no box, when the server's answer was good. Messages are told apart by the answer's class.
    template <class Answer>
    static bool TryShowServerErrorMessageBox(
        protocol::RetCode retCode, const std::string& title, const std::string& messageLocId = "",
        CommonMessageBoxType messageBoxType = CommonMessageBoxType::ConfirmOkAndClose, Callback<void()> onConfirm = {},
        Callback<void()> onCancel = {}, const std::string& confirmButtonText = "LOC_CONFIRM",
        const std::string& cancelButtonText = "LOC_CANCEL") {
        if (retCode == protocol::RcOk) return false;
        const std::string answer = ClassName<Answer>();
        ShowErrorMessageBox(answer.substr(answer.rfind(':') + 1), retCode,
                            messageLocId.empty() ? LocalizationManager::GetSystemErrorLoc(retCode) : messageLocId,
                            protocol::RetCode_Name(retCode), title, messageBoxType, std::move(onConfirm),
                            std::move(onCancel), confirmButtonText, cancelButtonText);
        return true;
    }
};

// There is one: the next box takes the place of the one that is open, whose callbacks never run.
class UICommonMessageBox : public UIWindow {
public:
    explicit UICommonMessageBox(std::string url) : UIWindow(std::move(url)) { mShouldDestroyOnHide = false; }
    void Set(const CommonMessageBoxData& data);
    void SetBuyConfirmButtonText(const std::string& locId, const item_raw& item, int count, bool costEnough);
    void OnClickDeviceBackButton() override;

private:
    void Init() override;
    void SetCost();
    void Answer(const Callback<void()>& callback);

    common::UI_Component_MessageBox* mMain = nullptr;
    CommonMessageBoxData mData;
};
