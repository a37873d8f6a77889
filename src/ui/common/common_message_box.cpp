/*
 * Builds descriptions of message boxes and shows them in one shared window. Show parks the
 * description in NextBox, and the window takes it from there once it is ready, so the latest
 * request wins. The window copies it into mData, sets its controls from that copy, and reads the
 * callbacks from it when the player answers. Errors take the same path, with a line of diagnostic
 * details added, and are also reported to analytics.
 */
#include "ui/common/common_message_box.h"

#include <date/date.h>

#include "base/clock.h"
#include "config/loc.h"
#include "engine/ui/scroll_pane.h"
#include "framework/assets/version_manager.h"
#include "framework/text/markup_text.h"
#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "scenes/scene_load_manager.h"
#include "services/analytics/lobby_events.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_Component_MessageBox.h"
#include "ui/common/email_util.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// 4 | 2 | 8 = 14. The plain Confirm bit is absent, so the price button takes the place of the
// normal confirm button.
const auto kPriceBox = static_cast<CommonMessageBoxType>(static_cast<int>(CommonMessageBoxType::CostItemStyleConfirm) |
                                                         static_cast<int>(CommonMessageBoxType::Cancel) |
                                                         static_cast<int>(CommonMessageBoxType::Close));

// The box to show when the window has loaded. A later request replaces it.
struct NextBox : Singleton<NextBox> {
    // Empty when no request is waiting to be displayed.
    std::optional<CommonMessageBoxData> data;
    Callback<void(UICommonMessageBox*)> onShown;
    double frame = 0;  // number of the frame in which the box was requested
};

// Empty if there is no user service, so that an error can be shown without one.
std::string PlayerKey() {
    const auto* user = ServiceManager::Instance().GetService<UserService>();
    return user ? user->Data().UserInfo.key() : "";
}

}  // namespace

// Skips the lookup for an empty key, which lets callers leave a title or label blank.
std::string LocOrEmpty(const std::string& key) { return key.empty() ? "" : Loc(key); }

std::string RetCodeText(protocol::RetCode code) {
    return protocol::RetCode_IsValid(code) ? protocol::RetCode_Name(code) : std::to_string(code);
}

// There is no pool behind this: it only resets the object to its defaults. Null is ignored.
void CommonMessageBoxData::sReturnTempMessageBoxData(CommonMessageBoxData* data) {
    if (data) data->Init();
}

CommonMessageBoxData& CommonMessageBoxData::Set(std::string title, std::string message,
                                                CommonMessageBoxType messageBoxType, Callback<void()> confirm,
                                                Callback<void()> cancel, std::string error) {
    return Set(std::move(title), std::move(message), messageBoxType, std::move(confirm), std::move(cancel),
               Loc("LOC_CONFIRM"), Loc("LOC_CANCEL"), std::move(error));
}

CommonMessageBoxData& CommonMessageBoxData::Set(std::string title, std::string message,
                                                CommonMessageBoxType messageBoxType, Callback<void()> confirm,
                                                Callback<void()> cancel, std::string confirmButtonText,
                                                std::string cancelButtonText, std::string error,
                                                CommonMessageErrorInfo errorInfo) {
    // Sets everything except CostItem and CheckCost. A reused object therefore keeps its earlier
    // price until it is overwritten or Init is called.
    Title = std::move(title);
    Message = std::move(message);
    MessageBoxType = messageBoxType;
    onConfirm = std::move(confirm);
    onCancel = std::move(cancel);
    ConfirmButtonText = std::move(confirmButtonText);
    CancelButtonText = std::move(cancelButtonText);
    ErrorMessage = std::move(error);
    ErrorInfo = std::move(errorInfo);
    return *this;
}

CommonMessageBoxData& CommonMessageBoxData::SetLocId(const std::string& titleLocId, const std::string& messageLocId,
                                                     CommonMessageBoxType messageBoxType, Callback<void()> confirm,
                                                     Callback<void()> cancel, const std::string& confirmButtonTextLocId,
                                                     const std::string& cancelButtonTextLocId) {
    // This Set also clears ErrorMessage and ErrorInfo and fills in the default labels, which the
    // next line replaces.
    Set(LocOrEmpty(titleLocId), LocOrEmpty(messageLocId), messageBoxType, std::move(confirm), std::move(cancel));
    return SetConfirmButtonLocText(confirmButtonTextLocId).SetCancelButtonLocText(cancelButtonTextLocId);
}

CommonMessageBoxData& CommonMessageBoxData::SetConfirmButtonLocText(const std::string& locId) {
    ConfirmButtonText = LocOrEmpty(locId);
    return *this;
}

CommonMessageBoxData& CommonMessageBoxData::SetCancelButtonLocText(const std::string& locId) {
    CancelButtonText = LocOrEmpty(locId);
    return *this;
}

CommonMessageBoxData& CommonMessageBoxData::SetCostMessageBox(const std::string& titleLocId,
                                                              const std::string& messageOrLocId,
                                                              std::shared_ptr<UniversalItemData> cost,
                                                              Callback<void()> confirm, Callback<void()> cancel,
                                                              bool checkCost, bool isMsgLocId) {
    Set(LocOrEmpty(titleLocId), isMsgLocId ? LocOrEmpty(messageOrLocId) : messageOrLocId, kPriceBox, std::move(confirm),
        std::move(cancel));
    // Having a CostItem is what makes the window fill the price button by itself.
    CostItem = std::move(cost);
    CheckCost = checkCost;
    return *this;
}

CommonMessageBoxData& CommonMessageBoxData::SetBuyMessageBox(const std::string& titleLocId,
                                                             const std::string& messageLocId,
                                                             Callback<void()> onCostBtn, Callback<void()> cancel,
                                                             const std::string& cancelLocId) {
    // The confirm label stays empty and no CostItem is set, so the price button gets its text and
    // price only from SetBuyConfirmButtonText.
    return SetLocId(titleLocId, messageLocId, kPriceBox, std::move(onCostBtn), std::move(cancel), "", cancelLocId);
}

void UICommonMessageBox::Show(const CommonMessageBoxData& data, Callback<void(UICommonMessageBox*)> onShown) {
    NextBox::Instance().data = data;
    NextBox::Instance().frame = Clock::Instance().frames.Now();
    NextBox::Instance().onShown = std::move(onShown);
    // Captures nothing and reads NextBox when it runs. If two requests are made before the window
    // is ready, the first run shows the second request and the next run finds no data and returns.
    UIWindowManager::Instance().ShowWindow<UICommonMessageBox>([](UICommonMessageBox* box) {
        NextBox& next = NextBox::Instance();
        if (!next.data) return;
        // The data is taken out before it is used, so a request made from onShown is stored as a
        // new one and not erased.
        box->Set(*std::exchange(next.data, {}));
        // Runs after Set, so the caller can override texts or set a price on the finished box.
        std::exchange(next.onShown, {})(box);
    });
}

bool UICommonMessageBox::IsOpen() {
    const NextBox& next = NextBox::Instance();
    // A request counts as open in its own frame and the next one: if made in frame 100, it counts
    // in 100 and 101 while its data is still waiting. After that, the state of the window decides.
    const bool waitsForBlur = next.data && Clock::Instance().frames.Now() <= next.frame + 1;
    const auto* box = UIWindowManager::Instance().GetWindow<UICommonMessageBox>();
    // A window that is still loading is not visible yet but will show a box soon, so it counts as
    // open.
    return waitsForBlur || (box && (box->Visible() || !box->IsLoaded()));
}

void CommonMessageBoxData::Show(Callback<void(UICommonMessageBox*)> onShown) const {
    UICommonMessageBox::Show(*this, std::move(onShown));
}

void CommonMessageBoxData::ShowErrorMessageBox(const std::string& cmd, int errorCode, const std::string& messageLocId,
                                               const std::string& extraError, const std::string& titleLocId,
                                               CommonMessageBoxType messageBoxType, Callback<void()> onConfirm,
                                               Callback<void()> onCancel, const std::string& confirmButtonText,
                                               const std::string& cancelButtonText) {
    CommonMessageBoxData data;
    data.SetLocId(titleLocId, messageLocId, messageBoxType, std::move(onConfirm), std::move(onCancel),
                  confirmButtonText, cancelButtonText);
    // messageLocId may also be a text from the server, which must not be read as markup.
    if (data.Message == messageLocId) data.Message = Utils::EscapeMarkup(data.Message);
    // Rounds down to whole seconds, because %T would otherwise print the fraction too.
    const auto time = date::format("%F %T", date::floor<std::chrono::seconds>(TimeManager::Instance().ServerUtcTime()));
    // Must come after SetLocId, which clears ErrorMessage and ErrorInfo.
    data.ErrorMessage = fmt::format("{} [Code:{} | Ext:{}] [UID: {} | {} UTC | {}]  ", cmd, errorCode, extraError,
                                    PlayerKey(), time, VersionManager::Instance().GetClientVersionDesc());
    // Kept apart from the formatted text because the contact button's email and the check for
    // login refusals need the separate values.
    data.ErrorInfo = {cmd, errorCode, extraError};
    data.Show();
    HotfixThinkingAnalyticsHelper::TrackServerErrorMsg(cmd, errorCode, extraError);
    TrackAnalysisManager::Instance().TrackError(cmd, errorCode, extraError);
}

// The window outlives each box, so whatever one box changes must be reset by Set or OnHide before
// the next.
UICommonMessageBox::UICommonMessageBox() { mShouldDestroyOnHide = false; }

void UICommonMessageBox::Init() {
    UIWindow::Init();
    // The handlers read mData when clicked, so one registration serves every later box.
    mMain->m_Confirm->onClick.Add(this, [this] { Answer(mData.onConfirm); });
    mMain->m_CostConfirm->AddClickListener(Guard(this, [this] { Answer(mData.onConfirm); }));
    mMain->m_Cancel->onClick.Add(this, [this] { Answer(mData.onCancel); });
    mMain->m_Close->onClick.Add(this, [this] { Answer(mData.onCancel); });
    mMain->m_Contact->onClick.Add(this, [this] { EmailUtil::SendErrorEmail(&mData.ErrorInfo); });
    // The text area is fitted to its own content, the frame to the content of the whole box. Both
    // follow size events, so a text changed while the box is open is covered too.
    mMain->m_Words->m_Content->onSizeChanged.Add(this, &UICommonMessageBox::FitWords);
    mMain->m_Content->onSizeChanged.Add(this, &UICommonMessageBox::FitFrame);
}

void UICommonMessageBox::FitWords() {
    constexpr float kMost = 600;  // maximum height of the text, to keep the buttons on the screen
    // A content height of 450 is used as it is, while 900 gives 600 and leaves the rest to
    // scrolling.
    mMain->m_Words->SetHeight(std::min(mMain->m_Words->m_Content->Height(), kMost));
}

void UICommonMessageBox::FitFrame() {
    // Measured before the frame is resized, since the difference would be zero afterwards.
    const float grown = mMain->m_Content->Height() - mMain->m_Frame->Height();
    mMain->m_Frame->SetHeight(mMain->m_Content->Height());
    // Moves the button by half the change. If the frame grows from 400 to 500, y drops by 50; if
    // it shrinks, y rises.
    mMain->m_Close->SetPosition(mMain->m_Close->Position() - Vector2{0, grown / 2});
}

// Does nothing if the box has only a confirm button, which the player must press.
void UICommonMessageBox::OnClickDeviceBackButton() {
    // Cancel or Close is enough: ConfirmOkAndClose (9) contains Close, so the back button cancels
    // it.
    const bool canCancel = Has(mData.MessageBoxType, CommonMessageBoxType::Cancel) ||
                           Has(mData.MessageBoxType, CommonMessageBoxType::Close);
    if (canCancel && CanUseDeviceBackButton()) Answer(mData.onCancel);
}

// The callback may open another box, so close this one first.
void UICommonMessageBox::Answer(const Callback<void()>& callback) {
    // The parameter refers into mData, whose callbacks OnHide sets to null, so the copy is needed
    // to still have something to call after hiding.
    const Callback<void()> answer = callback;
    Hide();
    answer();
}

void UICommonMessageBox::OnHide() {
    UIWindow::OnHide();
    // The window object remains after hiding, so this releases whatever the callbacks captured. It
    // also means a callback must be copied before Hide.
    mData.onConfirm = mData.onCancel = nullptr;
}

void UICommonMessageBox::Set(const CommonMessageBoxData& data) {
    // The setters below may be called again later by the owner of the box, but the callbacks come
    // only from this copy.
    mData = data;
    // During a scene change, keep the box: it may report a lost connection.
    MaskAsDontDestroyOnLoad = !SceneLoadManager::Instance().CurrentLoadingScene().empty();
    SetTitle(data.Title);
    SetBoxType(data.MessageBoxType);
    SetCancelButtonText(data.CancelButtonText);
    SetConfirmButtonText(data.ConfirmButtonText);
    // Comes after the plain labels, as it writes the same text to the separate price button.
    // Without a CostItem, that button is not filled here.
    if (data.CostItem) SetCostConfirmButtonText(data.ConfirmButtonText, data.CostItem, data.CheckCost);
    SetMessage(data.Message);
    SetErrorMessage(data);
}

void UICommonMessageBox::SetTitle(const std::string& title) {
    mMain->m_title->SetText(title);
    // Index 1 is the state with a title, index 0 the one without.
    mMain->m_Title->SetSelectedIndex(!title.empty());
}

void UICommonMessageBox::SetBoxType(CommonMessageBoxType type) {
    // Stored again because this method can be called on its own, and the device back button
    // decides by the stored type.
    mData.MessageBoxType = type;
    mMain->m_Confirm->SetVisible(Has(type, CommonMessageBoxType::Confirm));
    mMain->m_Cancel->SetVisible(Has(type, CommonMessageBoxType::Cancel));
    mMain->m_CostConfirm->SetVisible(Has(type, CommonMessageBoxType::CostItemStyleConfirm));
    const bool canClose = Has(type, CommonMessageBoxType::Close);
    mMain->m_Close->SetVisible(canClose);
    // The window is reused, so the handler of an earlier box must go first. Otherwise handlers
    // would pile up, and a tap outside could cancel a box that has no Close.
    mMain->m_Backdrop->onClick.Clear();
    if (canClose) mMain->m_Backdrop->onClick.Add(this, [this] { Answer(mData.onCancel); });
}

void UICommonMessageBox::SetMessage(const std::string& message) {
    mMain->m_Words->m_Message->SetText(message);
    // Returns to the top, since the previous message may have been left scrolled down.
    mMain->m_Words->GetScrollPane()->SetShareY(0);
}
void UICommonMessageBox::SetConfirmButtonText(const std::string& text) { mMain->m_Confirm->SetText(text); }
void UICommonMessageBox::SetCancelButtonText(const std::string& text) { mMain->m_Cancel->SetText(text); }

// The text comes from the server, so its markup is not parsed.
void UICommonMessageBox::SetErrorMessage(const CommonMessageBoxData& data) {
    // For these two login results the box shows only its message, without the error line and
    // contact button. Another code, such as 5, shows both if there is an error text.
    const bool isRefusal =
        data.ErrorInfo.Cmd == "HttpLoginCheck" && (data.ErrorInfo.ErrorCode == 0 || data.ErrorInfo.ErrorCode == -1);
    const bool showsError = !isRefusal && !data.ErrorMessage.empty();
    mMain->m_Words->m_Error->SetText(data.ErrorMessage);
    mMain->m_Words->m_Error->SetVisible(showsError);
    mMain->m_Contact->SetVisible(showsError);
}

void UICommonMessageBox::SetCostConfirmButtonText(const std::string& text,
                                                  const std::shared_ptr<UniversalItemData>& costItem, bool checkCost) {
    common::UI_Button_CommonWithValue& button = *mMain->m_CostConfirm;
    button.SetText(text);
    // Set before the item, so that the button already knows whether to check the cost when it
    // receives one.
    button.SetDisableCheckEnough(!checkCost);
    button.SetUniversalItem(costItem);
    // Undoes a disabled or unaffordable state left by an earlier box. The check below then applies
    // the state for this price, so it must come last.
    button.SetEnabled(true);
    button.SetItemEnough(true);
    if (checkCost) button.CheckUniversalItemEnough();
}

void UICommonMessageBox::SetBuyConfirmButtonText(const std::string& locId, const item_raw& item, int count,
                                                 bool costEnough) {
    common::UI_Button_CommonWithValue& button = *mMain->m_CostConfirm;
    button.SetText(Loc(locId));
    // The caller has already decided whether the player can pay, so the button's own check is
    // switched off and costEnough is used instead.
    button.SetDisableCheckEnough(true);
    button.SetUniversalItem(std::make_shared<UniversalItemData>(item.id, count));
    button.SetEnabled(costEnough);
    // Index 0 means the cost can be paid, index 1 that it cannot.
    button.m_cost_state->SetSelectedIndex(!costEnough);
}

WINDOW(UICommonMessageBox, .layer = UILayerOrder::MESSAGE_BOX, .blurred = true)
