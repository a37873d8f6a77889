/*
 * Shows one crew or accessory in a popup that can also sell it or offer it for purchase. SetData
 * stores the crew and selects the view page; SetWindowType has to come after it, because it picks
 * the button's price from the stored crew. A tap on the button either raises the buy event for the
 * listeners or starts a sale, from the crew bag or the temporary bag depending on the crew's id.
 * Hiding drops the crew and the listeners, so both must be supplied again for the next showing.
 */
#include "ui/crews/crew_sell_tips_window.h"

#include "config/crews_info_raw.h"
#include "config/crews_set_info_raw.h"
#include "config/loc.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "protocol/crew/crew.pb.h"
#include "services/bag/temp_bag_service.h"
#include "services/crews/crew_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_CrewSellTipsMain.h"
#include "ui/common/UI_CrewSellTips_Attr.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_sale_question.h"
#include "ui/crews/crew_set_detail_window.h"
#include "ui/crews/crew_texts.h"
#include "ui/framework/ui_window_manager.h"

namespace {

using SellTips = common::UI_CrewSellTips;

// any_cast matches the exact type only, so a pointer stored as the base type needs its own
// attempt. Anything else, including an item that is not a crew, gives null.
std::shared_ptr<CrewItemData> CrewIn(const std::any& data) {
    if (const auto* crew = std::any_cast<std::shared_ptr<CrewItemData>>(&data)) return *crew;
    const auto* item = std::any_cast<std::shared_ptr<CommonItemData>>(&data);
    return item ? std::dynamic_pointer_cast<CrewItemData>(*item) : nullptr;
}

// Searches from the end of the list. An entry with the very same crew wins; failing that, the last
// one with equal config id and amount is taken. With ids 4, 7 and 9 all of this kind, the result
// is 7 if that holds the same crew, and 9 if none does.
std::optional<int> FindTempBagEntry(const TempBagService& tempBag, const CrewItemData& crew) {
    const std::vector<int>& ids = tempBag.Data().NewTempBagItemIdList;
    std::optional<int> ofItsKind;
    for (auto id = ids.rbegin(); id != ids.rend(); ++id) {
        const CommonItemList items = tempBag.GetItemsByTemBagId(*id);
        // An entry must hold exactly one item, since the sale request names the entry and not an
        // item within it.
        if (items.size() != 1 || items[0]->CfgId() != crew.CfgId() || items[0]->Amount != crew.Amount) continue;
        if (crew.IsSameCrew(*items[0])) return *id;
        if (!ofItsKind) ofItsKind = *id;
    }
    return ofItsKind;
}

}  // namespace

void UICrewSellTipsWindow::Init() {
    UIWindow::Init();
    mPanel = mMain->m_CrewSellTips;
    HideOnClick({mMain->m_Bg, mPanel->m_Bg->m_Button_Close, mPanel->m_Button_Keep, mPanel->m_Button_Cancel});
    mPanel->m_Button_Info->onClick.Add(this, &UICrewSellTipsWindow::OnInfoButtonClick);
    mPanel->m_Button_Sell->AddClickListener(Guard(this, [this] { OnButtonSellClick(); }));
}

void UICrewSellTipsWindow::OnHide() {
    UIWindow::OnHide();
    OnClickBuyButtonListener.Clear();
    mCrew = nullptr;
    // Back to the default, so that a purchase window doesn't pass its mode on to the next showing.
    mIsSellCrewWindow = true;
    // The event must be raised before it is cleared, or its listeners would not hear of the
    // closing.
    OnWindowClose.Raise();
    OnWindowClose.Clear();
}

void UICrewSellTipsWindow::SetData(std::any data) {
    mCrew = CrewIn(data);
    mPanel->m_c1->SetSelectedPage(SellTips::Page_c1::view);
    if (!mCrew) return;
    const crews_info_raw& kind = *mCrew->CrewsInfoRaw();
    // An accessory with a set type below the start of the accessory range is shown on the crew
    // page. Both name fields are filled either way, so the choice of page doesn't affect them.
    const bool looksLikeAccessory =
        mCrew->IsAccessory() && kind.set_type >= crews_set_info_raw::ACCESSORY_SET_TYPE_START;
    mPanel->m_c2->SetSelectedPage(looksLikeAccessory ? SellTips::Page_c2::accessory : SellTips::Page_c2::crew);
    mPanel->m_SlotName->SetText(mCrew->LocalizationName());
    mPanel->m_AccessorySlotName->SetText(mCrew->LocalizationName());
    mPanel->m_NationName->SetText(CrewNationName(kind.nation));
    mPanel->m_Rarity->SetRarity(mCrew->Rarity());
    mPanel->m_CrewItem->SetCommonItemData(mCrew);
    mPanel->m_CrewItem->SetCommonItemTipsType(CommonItemTipsType::None);
    ShowSet();
    ShowAttributes();
}

void UICrewSellTipsWindow::ShowSet() {
    const int setType = mCrew->CrewsInfoRaw()->set_type;
    const auto& tiers = crews_set_info_raw::GetCrewsSetListBySetType(setType);
    mPanel->m_SetName->SetText(Loc("LOC_SET_PREFIX", CrewSetName(setType)));
    mPanel->m_SetState->SetSelectedPage(tiers.size() > 1 ? SellTips::Page_SetState::tiers
                                                         : SellTips::Page_SetState::one_tier);
    // Only a set with a single tier has one bonus to print here; the detail window behind the info
    // button lists the tiers of the others.
    if (tiers.size() != 1) return;
    mPanel->m_SetNum->SetText(Loc("LOC_CREW_SET_NUM", tiers.front()->crews_bonus));
    mPanel->m_SetDesc->SetText(CrewSetBonusText(*tiers.front()));
}

void UICrewSellTipsWindow::ShowAttributes() {
    using Row = common::UI_CrewSellTips_Attr;
    ui::List& list = *mPanel->m_AttrList;
    const auto add = [&](const CrewAttribute& attr, Row::Page_c1 kind) {
        // Rows come from a pool and may have shown another attribute, so the page and both texts
        // are set every time.
        auto& row = dynamic_cast<Row&>(*list.AddItemFromPool());
        row.m_c1->SetSelectedPage(kind);
        row.m_title->SetText(attr.GetAttrTitle());
        row.m_Value->SetText(attr.GetAttrValueText());
    };
    list.RemoveChildrenToPool();
    for (const CrewAttribute& attr : mCrew->MainAttrList()) add(attr, Row::Page_c1::main);
    for (const CrewAttribute& attr : mCrew->MinorAttrList()) add(attr, Row::Page_c1::minor);
    // Comes last, as the height depends on the rows just added.
    list.ResizeToFit();
}

void UICrewSellTipsWindow::SetWindowType(bool isSellCrewWindow, bool isShowItem) {
    using Mode = SellTips::Page_c1;
    mIsSellCrewWindow = isSellCrewWindow;
    // Selling takes precedence, so isShowItem matters only when isSellCrewWindow is false.
    const Mode mode = isSellCrewWindow ? Mode::sell : isShowItem ? Mode::view : Mode::buy;
    mPanel->m_c1->SetSelectedPage(mode);
    if (!mCrew || mode == Mode::view) return;
    const crews_info_raw& kind = *mCrew->CrewsInfoRaw();
    auto& button = *mPanel->m_Button_Sell;
    // When selling, the button shows what the player receives, so there is nothing to afford.
    // Buying turns the check on again.
    button.SetDisableCheckEnough(mode == Mode::sell);
    // An accessory's sale price is read straight from its config row, while a crew's goes through
    // GetSellPriceItemData.
    button.SetUniversalItem(mode == Mode::buy ? GetBuyPriceItemData(kind)
                            : mCrew->IsAccessory()
                                ? std::make_shared<UniversalItemData>(kind.sell_price_type, kind.sell_price)
                                : GetSellPriceItemData(kind));
}

void UICrewSellTipsWindow::SetBuyPrice(const std::shared_ptr<UniversalItemData>& price) {
    mPanel->m_Button_Sell->SetUniversalItem(price);
}

// Shared by both kinds of sale, whatever their reply type. If the request fails, the window stays
// open without the toast.
template <class Reply>
Task<> UICrewSellTipsWindow::AwaitSale(Reply reply) {
    if (!co_await AskServer(std::move(reply))) co_return;
    Toast::ShowLocId("LOC_SOLD");
    Hide();
}

Task<> UICrewSellTipsWindow::OnButtonSellClick() {
    // For a purchase this window does no more than raise the event; the listeners carry it out.
    if (!mIsSellCrewWindow) OnClickBuyButtonListener.Raise();
    if (!mIsSellCrewWindow || !mCrew) co_return;
    // A local pointer keeps the crew alive across the question, because OnHide resets mCrew.
    const auto crew = mCrew;
    // Ordinary untrained crews are sold without a question.
    if (IsRareOrTrained(*crew) && !co_await PlayerSellsCrews({crew}, mPanel->m_Button_Sell->CostItem())) co_return;
    // A crew with id 0 is looked for in the temporary bag; any other id is sold through
    // CrewService.
    if (crew->Id() == 0) CheckAndSellTempBagCrewItem(*crew);
    else AwaitSale(Service<CrewService>().SendCrewSellReqMsg({crew}, !crew->IsAccessory(), false));
}

// Returns whether a matching entry was found and its sale requested, not whether the sale
// succeeded.
bool UICrewSellTipsWindow::CheckAndSellTempBagCrewItem(const CrewItemData& crew) {
    TempBagService& tempBag = Service<TempBagService>();
    const auto entry = FindTempBagEntry(tempBag, crew);
    if (entry) AwaitSale(tempBag.SendTempBagSellItemReqMsg(*entry));
    return entry.has_value();
}

void UICrewSellTipsWindow::OnInfoButtonClick() {
    if (mCrew) UICrewSetDetailWindow::ShowFor(mCrew);
}

WINDOW(UICrewSellTipsWindow, .layer = UILayerOrder::POP)
