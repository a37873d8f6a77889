/*
 * Draws a general item on a small button and answers clicks and long presses on its frame. Both
 * ways of setting an item store it in mCommonItemData and go through ShowItem, which fills the
 * view and then attaches the touch handlers. These handlers read mCommonItemData and
 * mCommonItemTipsType at the time of the touch, so a later change of either takes effect at once.
 * Depending on the item type and on whether the button is used in battle, a click opens the potion
 * window, the item window or the shared toast.
 */
#include "ui/common/items/button_item_s.h"

#include "config/crew_enchant_generation_raw.h"
#include "config/crew_enchant_info_raw.h"
#include "config/crew_enchant_min_max_desc.h"
#include "config/localized_units.h"
#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "ui/bag/potion_tips_window.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/items/button_utils.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/common/items/item_texts.h"
#include "ui/framework/ui_window_manager.h"

namespace common {

namespace {

// Items of type CrewEnchantGeneration reuse this page to show their range of stars in m_StarNum.
constexpr auto kEnchantStarsPage = UI_Button_Item_S::Page_c1::ShipUpgrade;

}  // namespace

// Null only empties mCommonItemData: the view keeps its pictures, and touches then do nothing.
void UI_Button_Item_S::SetCommonItemData(const std::shared_ptr<CommonItemData>& item) {
    mCommonItemData = item;
    if (item) ShowItem(ItemAmountText(*item));
}

void UI_Button_Item_S::SetCommonItemDataWithSpecialAmount(const std::shared_ptr<CommonItemData>& item,
                                                          int64_t specialAmount) {
    mCommonItemData = item;
    if (item) ShowItem(ShortAmount(specialAmount) + "/" + ShortAmount(item->Amount));
}

void UI_Button_Item_S::ShowItem(const std::string& amount) {
    const item_raw* row = mCommonItemData->ItemBaseData();
    m_Loader->SetUrl(mCommonItemData->IconPath());
    m_text_num->SetText(amount);
    m_Item_Name->SetText(mCommonItemData->LocalizationName());
    m_ItemFrame->SetUrl(UI_Button_Utils::ItemFrame(mCommonItemData->Rarity()));
    // An item without a config row gets no stars.
    UI_Button_Utils::ShowStars(*m_Star, *this, row ? row->star : 0);
    ListenToTouches();
    if (mCommonItemData->ItemType() == protocol::ITEM_TYPE_CrewEnchantGeneration) ShowEnchantStars();
}

void UI_Button_Item_S::ShowEnchantStars() {
    m_c1->SetSelectedPage(kEnchantStarsPage);
    const auto* ticket = dynamic_cast<GenerationCrewEnchantItemData*>(mCommonItemData.get());
    const auto* row = ticket ? ticket->CrewEnchantGenerationRaw() : nullptr;
    // A list of stars {2, 3, 4} becomes "2-4"; without a row or stars the text stays as it is.
    if (row && !row->star.empty()) m_StarNum->SetText(UI_Button_Utils::Range(row->star));
}

void UI_Button_Item_S::ListenToTouches() {
    // Added for each item, ahead of the early return, so that the button's own handler comes back
    // after ClearClickEvent once the next item is shown. The gesture below is created and wired
    // just once.
    m_ItemFrame->onClick.Add(this, &UI_Button_Item_S::OnItemClick);
    if (mLongPressGesture) return;
    mLongPressGesture = std::make_unique<ui::LongPress>(*m_ItemFrame);
    mLongPressGesture->hasNoAction = Guard(this, &UI_Button_Item_S::TellsNothingWhenHeld);
    mLongPressGesture->onAction.Add(this, &UI_Button_Item_S::OnItemLongPress);
    mLongPressGesture->onEnd.Add(this, &UI_Button_Item_S::OnItemLongPressEnd);
}

void UI_Button_Item_S::SetEnchantDescData(const crew_enchant_min_max_desc& desc) {
    // An enchant description has no item behind it. With null here, OnItemClick returns early and
    // TellsNothingWhenHeld returns true, so the handlers of an earlier item stay quiet.
    mCommonItemData = nullptr;
    m_Loader->SetUrl(crew_enchant_info_raw::GetEnchantIconPath(desc.EnchantType));
    m_text_num->SetText("1");
    m_Item_Name->SetText("");
    m_ItemFrame->SetUrl(UI_Button_Utils::ItemFrame(0));
    UI_Button_Utils::AutoSetItemAmountSizeS(*this, *m_text_num);
    m_Star->RemoveChildrenToPool();
}

void UI_Button_Item_S::SetAmount(int64_t amount) { m_text_num->SetText(Utils::ToThousand(amount)); }

void UI_Button_Item_S::SetStyleType(ItemStyleType style) {
    // Keeps the star range visible: for this item type the requested style does not change the
    // page.
    if (mCommonItemData && mCommonItemData->ItemType() == protocol::ITEM_TYPE_CrewEnchantGeneration)
        m_c1->SetSelectedPage(kEnchantStarsPage);
    else m_c1->SetSelectedPageNamedLike(style);
    if (style == ItemStyleType::Tournament) m_text_num->SetFontSize(38);
}

// --- Touches

bool UI_Button_Item_S::IsInBattle() const {
    return mCommonItemTipsType == CommonItemTipsType::SpecialAction ||
           mCommonItemTipsType == CommonItemTipsType::BattleResult;
}

void UI_Button_Item_S::OnItemClick(ui::EventContext& context) {
    // Returns before StopPropagation, so a button without tips leaves the click to its parents.
    if (!mCommonItemData || mCommonItemTipsType == CommonItemTipsType::None) return;
    context.StopPropagation();
    const int type = mCommonItemData->ItemType();
    // Only in battle do these types get a window of their own. A potion clicked with the type
    // Default, for example, ends in ShowNotice.
    if (IsInBattle() && type == protocol::ITEM_TYPE_Potion) ShowPotionWindow();
    else if (IsInBattle() && (type == protocol::ITEM_TYPE_Choukadaibi || type == protocol::ITEM_TYPE_CrewEnchant))
        ShowItemWindow();
    else ShowNotice();
}

void UI_Button_Item_S::ShowItemWindow() {
    UIWindowManager::Instance().ShowWindow<UIItemBuyTipsWindow>(
        Guard(this, [this, item = mCommonItemData](UIItemBuyTipsWindow* window) {
            window->SetItemInfo(item);
            mShowItemTipsListener(mCommonItemTipsType, window);
        }));
}

void UI_Button_Item_S::ShowPotionWindow() {
    // Builds a separate item from the config id and the amount at the time of the click; later
    // changes to the button's item do not reach it.
    const auto potion = std::make_shared<UniversalItemData>(mCommonItemData->CfgId(), mCommonItemData->Amount);
    const auto setUp = [this, potion](UIPotionTipsWindow* window) {
        window->SetItemData(potion);
        mShowItemTipsListener(mCommonItemTipsType, window);
    };
    UIWindowManager::Instance().ShowWindow<UIPotionTipsWindow>(Guard(this, setUp));
}

void UI_Button_Item_S::ShowNotice() {
    UICommonItemBaseToast::ShowFor(mCommonItemData, *m_ItemFrame, Guard(this, [this](UICommonItemBaseToast* notice) {
                                       // ShowFor has already placed the toast beside the frame, so
                                       // this moves it above. The listener runs last and may move
                                       // it again.
                                       if (mCommonItemTipsType == CommonItemTipsType::BattleResult)
                                           notice->SetTopPosition();
                                       mShowItemTipsListener(mCommonItemTipsType, notice);
                                   }));
}

// Returns whether a long press shows no tips.
bool UI_Button_Item_S::TellsNothingWhenHeld() const {
    // These are the same two conditions under which OnItemClick does nothing.
    if (!mCommonItemData || mCommonItemTipsType == CommonItemTipsType::None) return true;
    const int type = mCommonItemData->ItemType();
    const bool hasWindow = type == protocol::ITEM_TYPE_Potion || type == protocol::ITEM_TYPE_Scroll ||
                           type == protocol::ITEM_TYPE_Choukadaibi;
    return hasWindow && IsInBattle();
}

// The tips stay open until the finger is lifted.
void UI_Button_Item_S::OnItemLongPress() {
    UICommonItemBaseToast::ShowFor(mCommonItemData, *m_ItemFrame, Guard(this, [this](UICommonItemBaseToast* notice) {
                                       if (mCommonItemTipsType == CommonItemTipsType::BattleResult)
                                           notice->SetTopPosition();
                                       // Filling the toast has started its timer, so it must be
                                       // stopped here, after ShowFor has done its work.
                                       // OnItemLongPressEnd starts it again.
                                       notice->KillTimer();
                                   }));
}

void UI_Button_Item_S::OnItemLongPressEnd() {
    // The toast may never have opened, or may have hidden itself when its target vanished; then
    // there is no timer to start.
    auto* notice = UIWindowManager::Instance().GetWindow<UICommonItemBaseToast>();
    if (notice && notice->Visible()) notice->StartTimer();
}

}  // namespace common
