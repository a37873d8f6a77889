/*
 * Fills a button with either a known crew or accessory or one that is still to be drawn at random,
 * and opens its tips on a click. SetCommonItemData has to come first: it stores the item in mCrew,
 * picks the drawing path by the item's dynamic type, then sets the amount and hooks up the click.
 * SetStyleType and SetAmount adjust that result, so they belong after it. A click reads
 * mCommonItemTipsType to choose between the sell window and the shared toast, and hands the opened
 * window to the listener.
 */
#include "ui/common/items/button_crew_item_s.h"

#include "config/crew_generation_raw.h"
#include "config/crews_info_raw.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/text.h"
#include "framework/assets/asset_paths.h"
#include "framework/text/number_text.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "protocol/ship/ship.pb.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/items/button_utils.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/crews/crew_sell_tips_window.h"
#include "ui/crews/crew_texts.h"
#include "ui/framework/ui_window_manager.h"

namespace common {

namespace {

// Accessories with a set type from this number up take their set icon from the nation. With
// exactly this number the job icon depends on the nation too.
constexpr int kAnyNationSet = 500;

// Set 12 and slot 2 give a name ending in "12_2"; an accessory with set 500, slot 2 and nation 3
// gives "500_2_3".
std::string IconOfJob(const CrewItemData& crew) {
    const crews_info_raw& row = *crew.CrewsInfoRaw();
    const std::string icon = fmt::format("{}{}_{}", GlobalDefine::UI_CREW_JOB_ICON_PATH, row.set_type, row.slot);
    return crew.IsAccessory() && row.set_type == kAnyNationSet ? fmt::format("{}_{}", icon, row.nation) : icon;
}

std::string IconOfSet(const CrewItemData& crew) {
    const crews_info_raw& row = *crew.CrewsInfoRaw();
    const bool isOfNation = crew.IsAccessory() && row.set_type >= kAnyNationSet;
    return isOfNation ? fmt::format("{}Nation_{}", GlobalDefine::UI_CREW_SET_ICON_PATH, row.nation)
                      : CrewSetIconUrl(row.set_type);
}

}  // namespace

// The random kind is tried first and counts only if it has its config row. An item of neither
// kind, or null, leaves the button before the amount and the click handler are set.
void UI_Button_CrewItem_S::SetCommonItemData(const std::shared_ptr<CommonItemData>& item) {
    mCrew = item;
    const auto* random = dynamic_cast<GenerationCrewItemData*>(item.get());
    const auto* crew = dynamic_cast<CrewItemData*>(item.get());
    if (random && random->CrewGenerationRaw()) ShowRandomCrew(*random);
    else if (crew) ShowCrew(*crew);
    else return;
    m_DropNum->SetText(Utils::ToThousand(item->Amount));
    UI_Button_Utils::AutoSetItemAmountSizeS(*this, *m_DropNum);
    onClick.Add(this, &UI_Button_CrewItem_S::OnCrewClick);
}

void UI_Button_CrewItem_S::ShowRarity(int rarity) {
    m_ItemFrame->SetUrl(UI_Button_Utils::ItemFrame(rarity));
    m_RarityAngleIconLoader->SetUrl(UI_Button_Utils::ItemFrameAngle(rarity));
}

void UI_Button_CrewItem_S::ShowRandomCrew(const GenerationCrewItemData& crew) {
    const crew_generation_raw& row = *crew.CrewGenerationRaw();
    // Zero stands for "not known yet": Certain returns a value only if the list holds exactly one.
    const int set = UI_Button_Utils::Certain(row.set_type), slot = UI_Button_Utils::Certain(row.slot);
    const bool isAccessory = crew.IsAccessory(), isOneStar = row.star.size() == 1;
    // A set of {3} with slots {1, 2} is not certain, because the slot becomes 0. An accessory
    // needs a single nation as well.
    const bool isCertain = set && slot && (!isAccessory || UI_Button_Utils::Certain(row.nation));
    ShowRarity(UI_Button_Utils::Certain(row.rarity));
    m_c7->SetSelectedIndex(isAccessory);
    m_c6->SetSelectedPage(Page_c6::plain);
    m_c4->SetSelectedPage(isCertain || crew.Amount > 1 ? Page_c4::drop : Page_c4::none);
    m_c3->SetSelectedIndex(!isOneStar && (isAccessory || !isCertain));
    m_StarNum->SetText(UI_Button_Utils::Range(row.star));
    // Star icons appear only for a single possible value; otherwise the count is 0 and the text
    // above gives the range, such as "3-5".
    UI_Button_Utils::ShowStars(*m_Star, *this, isOneStar ? row.star[0] : 0);

    m_SetIconLoader->SetVisible(!isAccessory);
    m_SetIconLoader->SetUrl(GlobalDefine::UI_CREW_SET_ICON_PATH + (set ? std::to_string(set) : "common"));
    // Set 3 and slot 2 give "3_2". While the slot is open, the "common" picture stands in.
    m_crew_career->SetUrl(isAccessory ? crew.IconPath()
                                      : GlobalDefine::UI_CREW_JOB_ICON_PATH +
                                            (slot ? fmt::format("{}_{}", set, slot) : "common"));
}

void UI_Button_CrewItem_S::ShowCrew(const CrewItemData& crew) {
    const crews_info_raw& row = *crew.CrewsInfoRaw();
    const int level = crew.CrewInfo().lv();
    ShowRarity(row.rarity);
    m_c7->SetSelectedIndex(crew.IsAccessory());
    m_c6->SetSelectedIndex(crew.IsHasEnchant());
    m_c4->SetSelectedPage(crew.Amount > 1 ? Page_c4::count : Page_c4::none);
    m_c3->SetSelectedPage(Page_c3::star);
    UI_Button_Utils::ShowStars(*m_Star, *this, row.star);
    m_SetIconLoader->SetVisible(true);
    m_SetIconLoader->SetUrl(IconOfSet(crew));
    m_crew_career->SetUrl(IconOfJob(crew));
    SetStyleType(level > 0 ? ItemStyleType::Upgrade : ItemStyleType::Normal);
    if (level > 0) m_text_num->SetText(fmt::format("+{}", level));
    // Clears the ship left by the previous crew, since a button can be given one item after
    // another.
    if (!crew.IsInstalled()) return ShowShip(nullptr);
    if (const auto ship = Service<ShipBagService>().GetShip(crew.ShipId())) ShowShip(ship.get());
}

void UI_Button_CrewItem_S::ShowShip(const CommonItemData* ship) {
    m_ShipPosterLoader->SetUrl(ship ? ship->IconPath() : "");
    m_Frame->SetUrl(ship ? UI_Button_Utils::ShipFrame(ship->Rarity()) : "");
}

// The first three styles switch other controllers and leave m_c1 alone; the remaining ones select
// the page of m_c1 that is named like the style.
void UI_Button_CrewItem_S::SetStyleType(ItemStyleType style) {
    switch (style) {
        case ItemStyleType::NoNum: m_c4->SetSelectedPage(Page_c4::none); break;
        case ItemStyleType::Tournament: m_c4->SetSelectedPage(Page_c4::count); break;
        case ItemStyleType::NoStar: m_c5->SetSelectedPage(Page_c5::hidden); break;
        default: m_c1->SetSelectedPageNamedLike(style);
    }
}

// A single item shows no number: 1 empties the text and selects the page "none", 2 shows "2" on
// the page "drop".
void UI_Button_CrewItem_S::SetAmount(int64_t amount) {
    m_c4->SetSelectedPage(amount >= 2 ? Page_c4::drop : Page_c4::none);
    m_DropNum->SetText(amount >= 2 ? Utils::ToThousand(amount) : "");
}

void UI_Button_CrewItem_S::OfferToSell() {
    const auto setUp = [this](UICrewSellTipsWindow* tips) {
        tips->SetWindowType(true, false);
        mShowItemTipsListener(mCommonItemTipsType, tips);
    };
    UIWindowManager::Instance().ShowWindow<UICrewSellTipsWindow>(mCrew, Guard(this, setUp));
}

// With the type None the click is neither handled nor stopped, so it can go on to the parents of
// the button.
void UI_Button_CrewItem_S::OnCrewClick(ui::EventContext& context) {
    if (mCommonItemTipsType == CommonItemTipsType::None) return;
    // Loot from a battle result or a PvP reward can be sold right away, but only if it is a
    // concrete CrewItemData.
    const bool isLoot =
        mCommonItemTipsType == CommonItemTipsType::BattleResult || mCommonItemTipsType == CommonItemTipsType::PvpReward;
    if (isLoot && dynamic_cast<CrewItemData*>(mCrew.get())) return OfferToSell();
    context.StopPropagation();
    UICommonItemBaseToast::ShowFor(mCrew, *this, Guard(this, [this](UICommonItemBaseToast* notice) {
                                       mShowItemTipsListener(mCommonItemTipsType, notice);
                                   }));
}

}  // namespace common
