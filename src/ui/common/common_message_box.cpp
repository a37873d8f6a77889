#include "ui/common/common_message_box.h"

#include <date/date.h>

#include "engine/ui/controller.h"
#include "engine/ui/graph.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/texts.h"
#include "framework/assets/version_manager.h"
#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "scenes/scene_load_manager.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_Button_Brass.h"
#include "ui/common/UI_Button_Close.h"
#include "ui/common/UI_Button_Common.h"
#include "ui/common/UI_Component_MessageBox.h"
#include "ui/common/email_util.h"
#include "ui/common/prices/price_buttons.h"
#include "ui/framework/ui_window_manager.h"

namespace {

const auto kPriceBox = static_cast<CommonMessageBoxType>(static_cast<int>(CommonMessageBoxType::CostItemStyleConfirm) |
                                                         static_cast<int>(CommonMessageBoxType::Cancel) |
                                                         static_cast<int>(CommonMessageBoxType::Close));

std::string PlayerKey() {
    const auto* user = ServiceManager::Instance().GetService<UserService>();
    return user ? user->Data().UserInfo.key() : "";
}

}  // namespace

CommonMessageBoxData& CommonMessageBoxData::Set(std::string title, std::string message,
                                                CommonMessageBoxType messageBoxType, Callback<void()> confirm,
                                                Callback<void()> cancel) {
    Title = std::move(title);
    Message = std::move(message);
    MessageBoxType = messageBoxType;
    onConfirm = std::move(confirm);
    onCancel = std::move(cancel);
    ConfirmButtonText = "LOC_CONFIRM";
    CancelButtonText = "LOC_CANCEL";
    return *this;
}

CommonMessageBoxData& CommonMessageBoxData::SetLocId(const std::string& titleLocId, const std::string& messageLocId,
                                                     CommonMessageBoxType messageBoxType, Callback<void()> confirm,
                                                     Callback<void()> cancel, const std::string& confirmButtonTextLocId,
                                                     const std::string& cancelButtonTextLocId) {
    Set(titleLocId, messageLocId, messageBoxType, std::move(confirm), std::move(cancel));
    return SetConfirmButtonLocText(confirmButtonTextLocId).SetCancelButtonLocText(cancelButtonTextLocId);
}

CommonMessageBoxData& CommonMessageBoxData::SetConfirmButtonLocText(const std::string& locId) {
    ConfirmButtonText = locId;
    return *this;
}

CommonMessageBoxData& CommonMessageBoxData::SetCancelButtonLocText(const std::string& locId) {
    CancelButtonText = locId;
    return *this;
}

CommonMessageBoxData& CommonMessageBoxData::SetCostMessageBox(const std::string& titleLocId,
                                                              const std::string& messageOrLocId,
                                                              std::shared_ptr<UniversalItemData> cost,
                                                              Callback<void()> confirm, Callback<void()> cancel,
                                                              bool checkCost) {
    Set(titleLocId, messageOrLocId, kPriceBox, std::move(confirm), std::move(cancel));
    CostItem = std::move(cost);
    CheckCost = checkCost;
    return *this;
}

CommonMessageBoxData& CommonMessageBoxData::SetBuyMessageBox(const std::string& titleLocId,
                                                             const std::string& messageLocId,
                                                             Callback<void()> onCostBtn, Callback<void()> cancel,
                                                             const std::string& cancelLocId) {
    return SetLocId(titleLocId, messageLocId, kPriceBox, std::move(onCostBtn), std::move(cancel), "", cancelLocId);
}

void CommonMessageBoxData::Show(Callback<void(UICommonMessageBox*)> onShown) const {
    UIWindowManager::Instance().ShowWindow<UICommonMessageBox>(
        {}, Unguarded([data = *this, onShown](UICommonMessageBox* box) {
            box->Set(data);
            onShown(box);
        }));
}

void CommonMessageBoxData::ShowErrorMessageBox(const std::string& cmd, int errorCode, const std::string& messageLocId,
                                               const std::string& extraError, const std::string& titleLocId,
                                               CommonMessageBoxType messageBoxType, Callback<void()> onConfirm,
                                               Callback<void()> onCancel, const std::string& confirmButtonText,
                                               const std::string& cancelButtonText) {
    CommonMessageBoxData data;
    data.SetLocId(titleLocId, messageLocId, messageBoxType, std::move(onConfirm), std::move(onCancel),
                  confirmButtonText, cancelButtonText);
    const auto time = date::format("%F %T", date::floor<std::chrono::seconds>(TimeManager::Instance().ServerUtcTime()));
    data.ErrorMessage = fmt::format("{} [Code:{} | Ext:{}] [UID: {} | {} UTC | {}]  ", cmd, errorCode, extraError,
                                    PlayerKey(), time, VersionManager::Instance().GetClientVersionDesc());
    data.ErrorInfo = {cmd, errorCode, extraError};
    data.Show();
}

void UICommonMessageBox::Init() {
    UIWindow::Init();
    mMain = GetComponent<common::UI_Component_MessageBox>();
    mMain->m_Confirm->onClick.Add(this, [this] { Answer(mData.onConfirm); });
    mMain->m_CostConfirm->AddClickListener(Guard(this, [this] { Answer(mData.onConfirm); }));
    mMain->m_Cancel->onClick.Add(this, [this] { Answer(mData.onCancel); });
    mMain->m_Close->onClick.Add(this, [this] { Answer(mData.onCancel); });
    mMain->m_Contact->onClick.Add(this, [this] { EmailUtil::SendErrorEmail(&mData.ErrorInfo); });
}

// A box that only asks to confirm cannot be left without that.
void UICommonMessageBox::OnClickDeviceBackButton() {
    const bool canCancel = Has(mData.MessageBoxType, CommonMessageBoxType::Cancel) ||
                           Has(mData.MessageBoxType, CommonMessageBoxType::Close);
    if (canCancel && CanUseDeviceBackButton()) Answer(mData.onCancel);
}

// The box is gone before the answer is heard, so that this may open another one.
void UICommonMessageBox::Answer(const Callback<void()>& callback) {
    const Callback<void()> answer = callback;
    Hide();
    answer();
}

void UICommonMessageBox::Set(const CommonMessageBoxData& data) {
    mData = data;
    // One that tells of a broken connection must not go with the scene that is about to be replaced.
    MaskAsDontDestroyOnLoad = !SceneLoadManager::Instance().CurrentLoadingScene().empty();
    const bool canClose = Has(data.MessageBoxType, CommonMessageBoxType::Close);
    ui::SetAuthoredText(*mMain->m_title, data.Title);
    mMain->m_Title->SetSelectedIndex(!data.Title.empty());
    ui::SetAuthoredText(*mMain->m_Message, data.Message);
    mMain->m_Confirm->SetVisible(Has(data.MessageBoxType, CommonMessageBoxType::Confirm));
    ui::SetAuthoredText(*mMain->m_Confirm, data.ConfirmButtonText);
    mMain->m_Cancel->SetVisible(Has(data.MessageBoxType, CommonMessageBoxType::Cancel));
    ui::SetAuthoredText(*mMain->m_Cancel, data.CancelButtonText);
    mMain->m_CostConfirm->SetVisible(Has(data.MessageBoxType, CommonMessageBoxType::CostItemStyleConfirm));
    if (data.CostItem) SetCost();
    mMain->m_Close->SetVisible(canClose);
    mMain->m_Backdrop->onClick.Clear();
    if (canClose) mMain->m_Backdrop->onClick.Add(this, [this] { Answer(mData.onCancel); });

    const bool isRefusal =
        data.ErrorInfo.Cmd == "HttpLoginCheck" && (data.ErrorInfo.ErrorCode == 0 || data.ErrorInfo.ErrorCode == -1);
    mMain->m_Error->SetText(data.ErrorMessage);
    const bool showsError = !isRefusal && !data.ErrorMessage.empty();
    mMain->m_Error->SetVisible(showsError);
    mMain->m_Contact->SetVisible(showsError);
    ui::SetAuthoredText(*mMain->m_Contact, "LOC_CONTACT_US");
}

void UICommonMessageBox::SetCost() {
    common::UI_Button_CommonWithValue& button = *mMain->m_CostConfirm;
    ui::SetAuthoredText(button, mData.ConfirmButtonText);
    button.SetDisableCheckEnough(!mData.CheckCost);
    button.SetUniversalItem(mData.CostItem);
    button.SetEnabled(true);
    button.SetItemEnough(true);
    if (mData.CheckCost) button.CheckUniversalItemEnough();
}

void UICommonMessageBox::SetBuyConfirmButtonText(const std::string& locId, const item_raw& item, int count,
                                                 bool costEnough) {
    common::UI_Button_CommonWithValue& button = *mMain->m_CostConfirm;
    ui::SetAuthoredText(button, locId);
    button.SetDisableCheckEnough(true);
    button.SetUniversalItem(std::make_shared<UniversalItemData>(item.id, count));
    button.SetEnabled(costEnough);
    button.m_cost_state->SetSelectedIndex(!costEnough);
}
