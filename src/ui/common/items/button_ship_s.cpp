/*
 * Draws a ship card from either a ship or fragments of one, and opens tips on a click or a long
 * press. SetCommonItemData resets the fragment flags, lets ShipOfItem find the ship and set them
 * again, then draws the ship and its auras and restores the chosen kind of touch. The flags later
 * decide what SetStyleType may change and which tips ShowTips opens. The marks for fusion, like
 * and lock are separate: they are read from the services only when their Show method is called, so
 * call these again after a new item.
 */
#include "ui/common/items/button_ship_s.h"

#include "config/nation.h"
#include "config/ship_info_raw.h"
#include "config/skill_aura_raw.h"
#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/text.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "items/ship_skill_data.h"
#include "protocol/item/item_types.pb.h"
#include "services/gacha/ship_fusion_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/items/button_utils.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/common/items/item_texts.h"
#include "ui/common/items/scrolling_text.h"
#include "ui/hangar/ship_info_window.h"

namespace common {

// Besides finding the ship, this switches the card to its fragment look and sets the flags, so it
// runs once per item, after they were cleared. An item that is no fragment, or one with a config
// id below 1, is cast to a ship, which gives null for other kinds.
std::shared_ptr<ShipItemData> UI_Button_Ship_S::ShipOfItem() {
    const auto* fragment = dynamic_cast<FragmentItemData*>(mCommonItemData.get());
    if (!fragment || fragment->CfgId() < 1) return std::dynamic_pointer_cast<ShipItemData>(mCommonItemData);

    mIsFragment = fragment->ItemType() == protocol::ITEM_TYPE_Fragment;
    // A fragment item of any type other than ITEM_TYPE_Fragment counts as a blessing fragment.
    mIsFragmentBlessing = !mIsFragment;
    m_c1->SetSelectedPage(mIsFragment ? Page_c1::Fragment : Page_c1::BlessingFragment);
    m_text_num->SetText(Utils::ToThousand(fragment->Amount));
    m_Amount->SetVisible(true);
    if (mIsFragmentBlessing) m_FragmentBlessingTitle->SetText(ItemTitle(*fragment));
    return fragment->Ship;
}

void UI_Button_Ship_S::SetCommonItemData(const std::shared_ptr<CommonItemData>& item) {
    mIsFragment = mIsFragmentBlessing = false;
    mCommonItemData = item;
    const std::shared_ptr<ShipItemData> ship = ShipOfItem();
    if (!ship || !ship->ShipInfoRaw()) return;
    ShowShip(*ship);
    ShowAuras(*ship);
    // Attaches the touch handler again in the mode chosen last, since ClearClickEvent may have
    // removed it.
    SetLongPressShowCommonItemTips(mIsLongPress);
}

bool UI_Button_Ship_S::IsSmall() const {
    constexpr float kReadable = 0.9f;
    // Only the scales of the card and its direct parent count: 0.95 in a parent of 0.9 gives
    // 0.855, which is small.
    return Scale().x * (Parent() ? Parent()->Scale().x : 1) < kReadable;
}

void UI_Button_Ship_S::ShowShip(const ShipItemData& ship) {
    const ship_info_raw& row = *ship.ShipInfoRaw();
    const bool isSmall = IsSmall();
    m_look->SetSelectedPage(isSmall ? Page_look::small : Page_look::full);
    m_ShipPosterLoader->SetUrl(ship.IconPath());
    m_Frame->SetUrl(UI_Button_Utils::ShipFrame(ship.Rarity()) + (isSmall ? "_S" : ""));
    m_LvLoader->SetUrl(UI_Button_Utils::ShipLevelPlate(ship.Rarity()));
    m_LvNumber->SetText(std::to_string(ship.LevelRankAttribute().Level()));
    m_EqualShips->SetText(ship.Amount > 1 ? Utils::ToThousand(ship.Amount) : "");
    m_ShipColorIcon->SetUrl(row.ShipColorIconPath());
    m_shiptype->SetUrl(row.ShipTypeIconPath());
    m_ShipName->SetText(ship.LocalizationName());
    UI_Button_Utils::AutoSetShipNameFontSizeS(*this, *m_ShipName);
    UI_Button_Utils::AutoSetShipLevelFontSizeS(*this, *m_LvNumber);
    // Must follow the automatic sizing above, which would otherwise replace this fixed size.
    if (isSmall) m_LvNumber->SetFontSize(38);
    UI_Button_Utils::ShowStars(*m_ShipStars, *this, ship.LevelRankAttribute().Rank(), ship.AscensionLevel(),
                               ship.BlessingLv());
}

// The first unlocked skill of each kind wins, and one skill can supply both icons.
void UI_Button_Ship_S::ShowAuras(const ShipItemData& ship) {
    std::string aura, superAura;
    for (const auto& skill : ship.Skills()) {
        if (!skill->IsUnlockedAuraSkill()) continue;
        const skill_aura_raw* row = skill_aura_raw::GetData(skill->SkillRawData()->aura_id);
        if (!row || skill->IconPath().empty()) continue;
        if (aura.empty() && row->aura_type == 0) aura = skill->IconPath() + "_s";
        if (superAura.empty() && row->super_aura_type == 1) superAura = skill->IconPath() + "_s";
    }
    // Set even when empty, so the aura of the previous ship goes away. The second loader is left
    // alone without a super aura, and m_c4 gets index 0 instead.
    m_AuraLoader->SetUrl(aura);
    if (!superAura.empty()) m_AuraLoader2->SetUrl(superAura);
    m_c4->SetSelectedIndex(!superAura.empty());
}

void UI_Button_Ship_S::SetStyleType(ItemStyleType style) {
    const bool isFragment = mIsFragment || mIsFragmentBlessing;
    m_Amount->SetVisible(style != ItemStyleType::NoNum);
    // Fragments keep the page that ShipOfItem picked; a style can only show or hide their amount.
    if (!isFragment) m_c1->SetSelectedPageNamedLike(style);
}

// Click and long press exclude each other: turning one on takes the handler of the other away. The
// gesture object is kept for later use.
void UI_Button_Ship_S::SetLongPressShowCommonItemTips(bool isLongPress) {
    mIsLongPress = isLongPress;
    if (isLongPress) {
        onClick.Remove(this, &UI_Button_Ship_S::OnShipClick);
        if (!mLongPressGesture) mLongPressGesture = std::make_unique<ui::LongPress>(*this);
        mLongPressGesture->onAction.Set(this, [this] { ShowTips(); });
    } else {
        onClick.Add(this, &UI_Button_Ship_S::OnShipClick);
        if (mLongPressGesture) mLongPressGesture->onAction.Clear();
    }
}

void UI_Button_Ship_S::OnShipClick(ui::EventContext& context) {
    // A click that is not used for tips goes on to the parents, for example to select the card in
    // a list.
    if (ShowTips()) context.StopPropagation();
}

void UI_Button_Ship_S::ShowFusionState(bool isShown) {
    const auto* ship = isShown ? dynamic_cast<const ShipItemData*>(mCommonItemData.get()) : nullptr;
    // Fusion goes by the config id, so all copies of a ship are marked alike, while like and lock
    // below go by the id of the single item.
    const bool isMarked = ship && Service<ShipFusionService>().IsFusionNeedShip(ship->ShipCfgId());
    m_c2->SetSelectedPage(isMarked ? Page_c2::fusion : Page_c2::plain);
}

void UI_Button_Ship_S::ShowLikeState(bool isShown) {
    const bool isMarked = isShown && mCommonItemData &&
                          Service<ShipBagService>().IsShipLiked(static_cast<uint32_t>(mCommonItemData->Id()));
    m_c3->SetSelectedPage(isMarked ? Page_c3::liked : Page_c3::plain);
}

void UI_Button_Ship_S::ShowLockState(bool isShown) {
    const bool isMarked = isShown && mCommonItemData &&
                          Service<ShipBagService>().IsShipLocked(static_cast<uint32_t>(mCommonItemData->Id()));
    m_c5->SetSelectedPage(isMarked ? Page_c5::locked : Page_c5::free);
}

bool UI_Button_Ship_S::ShowTips() {
    // This switch alone decides the result. With it on, the click counts as used even if neither
    // branch below opens anything.
    if (!mShowItemInfoEnable) return false;
    const auto ship = std::dynamic_pointer_cast<ShipItemData>(mCommonItemData);
    if (mIsFragment || mIsFragmentBlessing)
        UICommonItemBaseToast::ShowFor(mCommonItemData, *m_ShipPosterLoader,
                                       Unguarded([](UICommonItemBaseToast* notice) { notice->KillTimer(); }));
    else if (ship && IsNormalNation(static_cast<ENation>(ship->ShipInfoRaw()->nation)))
        UIShipInfoWindow::Show(ship, Unguarded([listener = mShowItemTipsListener](UIShipInfoWindow* window) {
                                   listener(CommonItemTipsType::None, window);
                               }));
    return true;
}

}  // namespace common
