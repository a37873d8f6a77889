// The modal box for questions and errors.
//
//     CommonMessageBoxData().SetLocId("LOC_TITLE", "LOC_DONE", CommonMessageBoxType::ConfirmOkAndClose).Show();
//
// See player_agrees.h to wait for the player's answer.
#pragma once

#include "config/loc.h"
#include "protocol/any_message.h"
#include "ui/common/refusal_text.h"
#include "ui/framework/ui_window.h"

class UniversalItemData;
struct item_raw;

namespace common {
class UI_Component_MessageBox;
}

enum class CommonMessageBoxType {
    Confirm = 1,
    Cancel = 2,
    CostItemStyleConfirm = 4,
    Close = 8,  // a tap outside the box also cancels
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

std::string LocOrEmpty(const std::string& key);
std::string RetCodeText(protocol::RetCode code);  // returns the code's number if it has no name

struct CommonMessageBoxData {
    std::string Title, Message, ErrorMessage;  // displayed texts, not keys
    std::string ConfirmButtonText, CancelButtonText;
    CommonMessageBoxType MessageBoxType = CommonMessageBoxType::Confirm;
    Callback<void()> onConfirm, onCancel;
    CommonMessageErrorInfo ErrorInfo;
    std::shared_ptr<UniversalItemData> CostItem;
    bool CheckCost = false;  // if true, the player can only confirm if they can pay

    static CommonMessageBoxData sGetTempMessageBoxData() { return {}; }
    static void sReturnTempMessageBoxData(CommonMessageBoxData* data);
    void Init() { *this = {}; }

    // Takes keys of the common text table. With an empty title key, the box has no title.
    CommonMessageBoxData& SetLocId(const std::string& titleLocId, const std::string& messageLocId,
                                   CommonMessageBoxType messageBoxType = CommonMessageBoxType::Confirm,
                                   Callback<void()> onConfirm = {}, Callback<void()> onCancel = {},
                                   const std::string& confirmButtonTextLocId = "LOC_CONFIRM",
                                   const std::string& cancelButtonTextLocId = "LOC_CANCEL");
    // Takes keys of the text table `Table` for the title and the message.
    template <class Table>
    CommonMessageBoxData& SetLocId(const std::string& titleLocId, const std::string& messageLocId,
                                   CommonMessageBoxType messageBoxType = CommonMessageBoxType::Confirm,
                                   Callback<void()> onConfirm = {}, Callback<void()> onCancel = {},
                                   const std::string& confirmButtonTextLocId = "LOC_CONFIRM",
                                   const std::string& cancelButtonTextLocId = "LOC_CANCEL") {
        SetLocId("", "", messageBoxType, std::move(onConfirm), std::move(onCancel), confirmButtonTextLocId,
                 cancelButtonTextLocId);
        Title = Loc<Table>(titleLocId);
        Message = Loc<Table>(messageLocId);
        return *this;
    }
    CommonMessageBoxData& SetConfirmButtonLocText(const std::string& locId);
    CommonMessageBoxData& SetCancelButtonLocText(const std::string& locId);
    CommonMessageBoxData& Set(std::string title, std::string message,
                              CommonMessageBoxType messageBoxType = CommonMessageBoxType::Confirm,
                              Callback<void()> onConfirm = {}, Callback<void()> onCancel = {}, std::string error = "");
    CommonMessageBoxData& Set(std::string title, std::string message, CommonMessageBoxType messageBoxType,
                              Callback<void()> onConfirm, Callback<void()> onCancel, std::string confirmButtonText,
                              std::string cancelButtonText, std::string error = "",
                              CommonMessageErrorInfo errorInfo = {});
    // If isMsgLocId is false, the message is a text instead of a key.
    CommonMessageBoxData& SetCostMessageBox(const std::string& titleLocId, const std::string& messageOrLocId,
                                            std::shared_ptr<UniversalItemData> cost, Callback<void()> onConfirm,
                                            Callback<void()> onCancel = {}, bool checkCost = true,
                                            bool isMsgLocId = true);
    // When the box is open, call UICommonMessageBox::SetBuyConfirmButtonText to set the price.
    CommonMessageBoxData& SetBuyMessageBox(const std::string& titleLocId, const std::string& messageLocId,
                                           Callback<void()> onCostBtn, Callback<void()> onCancel = {},
                                           const std::string& cancelLocId = "LOC_CANCEL");
    void Show(Callback<void(UICommonMessageBox*)> onShown = {}) const;

    static void ShowErrorMessageBox(const std::string& cmd, int errorCode, const std::string& messageLocId,
                                    const std::string& extraError = "", const std::string& titleLocId = "LOC_ERROR",
                                    CommonMessageBoxType messageBoxType = CommonMessageBoxType::Confirm,
                                    Callback<void()> onConfirm = {}, Callback<void()> onCancel = {},
                                    const std::string& confirmButtonText = "LOC_CONFIRM",
                                    const std::string& cancelButtonText = "LOC_CANCEL");

    // Does nothing and returns false if `retCode` is RcOk.
    template <class Answer>
    static bool TryShowServerErrorMessageBox(
        protocol::RetCode retCode, const std::string& title, const std::string& messageLocId = "",
        CommonMessageBoxType messageBoxType = CommonMessageBoxType::ConfirmOkAndClose, Callback<void()> onConfirm = {},
        Callback<void()> onCancel = {}, const std::string& confirmButtonText = "LOC_CONFIRM",
        const std::string& cancelButtonText = "LOC_CANCEL") {
        if (retCode == protocol::RcOk) return false;
        ShowErrorMessageBox(protocol::MessageName(kMessageId<Answer>), retCode,
                            messageLocId.empty() ? RefusalText(retCode) : messageLocId, RetCodeText(retCode), title,
                            messageBoxType, std::move(onConfirm), std::move(onCancel), confirmButtonText,
                            cancelButtonText);
        return true;
    }
};

// There is only one box: a new one replaces it, and the previous callbacks never run.
class UICommonMessageBox : public WindowOf<common::UI_Component_MessageBox> {
public:
    static void Show(const CommonMessageBoxData& data, Callback<void(UICommonMessageBox*)> onShown = {});
    static bool IsOpen();  // also true while the box is loading

    UICommonMessageBox();
    void Set(const CommonMessageBoxData& data);

    void SetTitle(const std::string& title);
    void SetBoxType(CommonMessageBoxType type);
    void SetMessage(const std::string& message);
    void SetConfirmButtonText(const std::string& text);
    void SetCancelButtonText(const std::string& text);
    void SetConfirmButtonTextLocId(const std::string& locId) { SetConfirmButtonText(LocOrEmpty(locId)); }
    void SetCancelButtonTextLocId(const std::string& locId) { SetCancelButtonText(LocOrEmpty(locId)); }
    void SetErrorMessage(const CommonMessageBoxData& data);
    void SetErrorInfo(const CommonMessageErrorInfo& errorInfo) { mData.ErrorInfo = errorInfo; }
    void SetCostConfirmButtonText(const std::string& text, const std::shared_ptr<UniversalItemData>& costItem,
                                  bool checkCost);
    void SetBuyConfirmButtonText(const std::string& locId, const item_raw& item, int count, bool costEnough);
    void OnClickDeviceBackButton() override;

private:
    void Init() override;
    void OnHide() override;
    void FitWords();  // resizes the text area to its content, up to a limit
    void FitFrame();
    void Answer(const Callback<void()>& callback);

    CommonMessageBoxData mData;
};
