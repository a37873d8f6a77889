/*
 * Lets the player exchange a promo code for items, and blocks input while a wait is running.
 * DuePromoPage asks the service which page applies; RefreshWindow shows that page and starts or
 * stops the timer, and OnTick updates the remaining time until the page changes. An exchange sends
 * the trimmed code, refreshes the page and then shows the items received or a toast.
 */
#include "ui/profile/promo_code_window.h"

#include "base/trimmed.h"
#include "config/localized_units.h"
#include "items/common_item_data.h"
#include "protocol/player/promo_code.pb.h"
#include "services/profile/promo_code_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_PromoCode_Main_Transition.h"
#include "ui/lobby/lobby_window.h"

namespace {

using PromoPage = lobby::UI_PromoCode_Main::Page_c1;

// The countdown takes precedence: if both waits are running, the waiting page is shown first and
// the cool-down follows if it is still running.
PromoPage DuePromoPage() {
    if (Service<PromoCodeService>().IsCountDown()) return PromoPage::waiting;
    return Service<PromoCodeService>().IsInputErrorCDTime() ? PromoPage::cool_down : PromoPage::input;
}

}  // namespace

void UIPromoCodeWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_PromoCode_Main->m_Button_Close});
    mMain->m_PromoCode_Main->m_Button_Common->onClick.Add(this, [this] { OnExchangeClick(); });
    mMain->m_PromoCode_Main->m_InputBox->SetInputTipsLocId("LOC_PROMO_CODE_INPUT_BOX_TIPS");
}

void UIPromoCodeWindow::OnShow() {
    UIWindow::OnShow();
    RefreshWindow();
}

void UIPromoCodeWindow::RefreshWindow() {
    lobby::UI_PromoCode_Main& box = *mMain->m_PromoCode_Main;
    const PromoPage page = DuePromoPage();
    box.m_c1->SetSelectedPage(page);
    box.m_Button_Common->SetEnabled(page == PromoPage::input);
    // The timer, with a period of 1000 ms, is only needed while a wait is shown. Returning here
    // also leaves the input text alone.
    if (page != PromoPage::input) return Every(1000, &UIPromoCodeWindow::OnTick);
    StopTimer(&UIPromoCodeWindow::OnTick);
    box.m_InputBox->m_InputText->SetText("");
}

void UIPromoCodeWindow::OnTick() {
    lobby::UI_PromoCode_Main& box = *mMain->m_PromoCode_Main;
    const PromoPage page = DuePromoPage();
    // When a wait ends or turns into the other one, RefreshWindow switches the page and settles
    // the timer, so the time left is only written for the page on display.
    if (page != box.m_c1->SelectedPage()) return RefreshWindow();
    const int64_t left = page == PromoPage::waiting ? Service<PromoCodeService>().GetLeftTime()
                                                    : Service<PromoCodeService>().GetLeftErrorCDTime();
    box.m_title->SetText(HotfixUtils::TimeToLocString(left));
}

Task<> UIPromoCodeWindow::OnExchangeClick() {
    ui::Input& input = *mMain->m_PromoCode_Main->m_InputBox->m_InputText;
    const std::string code = Trimmed(input.GetText());
    if (code.empty()) co_return Toast::ShowLocId("LOC_PROMO_CODE_INVALID_TIPS");
    // Emptied before the request, so a second click during the wait finds no code and gets the
    // toast instead of sending the same code twice.
    input.SetText("");
    const auto answer =
        co_await AskServer(Service<PromoCodeService>().SendExchangePromoCodeReqMsg(code), OnRefusal::Ignore);
    // Comes before the answer is examined, because a failed attempt can start a wait just as a
    // successful one can.
    RefreshWindow();
    if (!answer) co_return Toast::ShowLocId("LOC_PROMO_CODE_INVALID_TIPS");
    CommonItemList items;
    // Items for which no data can be created are left out of the reward list.
    for (const auto& item : answer->items())
        if (auto known = CommonItemData::CreateCommonItemData(item)) items.push_back(std::move(known));
    UIClaimItemsWindow::Show(std::move(items));
    // The lobby window may not exist, in which case there are no red points to refresh.
    if (auto* lobby = UIWindowManager::Instance().GetWindow<UILobbyWindow>()) lobby->NeedRefreshRedPoints();
}

WINDOW(UIPromoCodeWindow, .layer = UILayerOrder::POP, .blurred = true)
