/*
 * Fills a list with the levels of one chapter at one difficulty and a panel with the drops of that
 * chapter. Data runs in a circle through the proxy: Show hands chapter and difficulty to SetData,
 * the difficulty box reports to OnHardChanged, and both only tell the proxy. The proxy's events
 * then bring back difficulty, levels, drops and title, and their handlers redraw the window. Init
 * has to subscribe to these events before OnShow calls Refresh. Rows come from pools, so each fill
 * has to set whatever an earlier level may have left behind.
 */
#include "ui/campaign/level_select_window.h"

#include "config/campaign_dropshow_raw.h"
#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/crews_set_info_raw.h"
#include "engine/ui/scroll_pane.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "ui/campaign/campaign_formation_window.h"
#include "ui/campaign/campaign_window.h"
#include "ui/campaign/level_select_proxy.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/sea_picture.h"
#include "ui/crews/accessory_tips_windows.h"
#include "ui/crews/crew_set_detail_window.h"
#include "ui/crews/crew_texts.h"
#include "ui/crews/drop_tips_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Level_item_Transition.h"
#include "ui/lobby/UI_SelectLevel_Main.h"
#include "ui/lobby/UI_ShipCard_S_Scale.h"

namespace {

void ShowEnemy(lobby::UI_ShipCard_S_Scale& card, const std::shared_ptr<ShipItemData>& ship) {
    card.m_ShipCard_S->SetCommonItemData(ship);
    card.m_ShipCard_S->SetStyleType(ItemStyleType::Normal);
    card.m_ShipCard_S->SetCommonItemTipsType(CommonItemTipsType::None);
}

void ShowDropIcon(lobby::UI_DropIcon& icon, const CampaignLevelItemModel& model) {
    using Kind = lobby::UI_DropIcon::Page_c1;
    // A drop_set of zero or below stands for no set. The icon's URL is assigned even then, because
    // a pooled row can still carry the icon of another level.
    const int set = model.CampaignLevelRaw->drop_set;
    icon.m_c1->SetSelectedPage(model.CrewItemData ? Kind::crew : Kind::set);
    icon.m_SetIcon->SetUrl(set > 0 ? LargeCrewSetIconUrl(set) : "");
    // The handler keeps its own copy of the model, since the vector that came with the event need
    // not exist any more when the player taps. Propagation stops even if no window opens, so the
    // tap doesn't go on to the objects around the icon.
    icon.onClick.Add(&icon, [model](ui::EventContext& context) {
        context.StopPropagation();
        if (model.CrewItemData) UIWindowManager::Instance().ShowWindow<UIDropTipsMainWindow>(model);
    });
    if (!model.CrewItemData) return;
    icon.m_Button_CrewItem_S->SetCommonItemData(model.CrewItemData);
    icon.m_Button_CrewItem_S->SetCommonItemTipsType(CommonItemTipsType::None);
    icon.m_Button_CrewItem_S->SetStyleType(ItemStyleType::NoStar);
}

// The item must not be null, and the button must implement ICommonItemView, or the cast throws
// std::bad_cast.
void ShowChapterDrop(ui::Object& button, const std::shared_ptr<CommonItemData>& item) {
    auto& view = dynamic_cast<ICommonItemView&>(button);
    const bool isToken = item->ItemType() == protocol::ITEM_TYPE_Choukadaibi;
    const auto random = std::dynamic_pointer_cast<GenerationCrewItemData>(item);
    // Stays null unless the item is a GenerationCrewItemData that is also an accessory, so it
    // serves below both as the condition and as the argument.
    const auto accessoryBox = random && random->IsAccessory() ? random : nullptr;
    view.SetCommonItemData(item);
    view.SetStyleType(ItemStyleType::NoNum);
    // Tokens and accessory boxes open windows of their own in the click handler. Their default
    // tips are switched off so that one tap doesn't bring up two.
    view.SetCommonItemTipsType(isToken || accessoryBox ? CommonItemTipsType::None : CommonItemTipsType::Default);
    button.onClick.Add(&button, [item, isToken, accessoryBox] {
        if (accessoryBox) UIWindowManager::Instance().ShowWindow<UIAccessoryBoxTipsWindow>(accessoryBox);
        if (isToken) UIItemBuyTipsWindow::ShowFor(item);
    });
}

}  // namespace

void UICampaignLevelSelectWindow::Show(const campaign_level_raw& level) { Show(level.campaign, level.hard); }

// The chapter is looked up before the navigation starts, and the callback carries the address of
// the table's row, which SetData compares.
void UICampaignLevelSelectWindow::Show(int chapterId, int hard) {
    const auto* chapter = &Need(campaign_info_raw::GetData(chapterId), "chapter");
    UIWindowManager::Instance().NavToShowWindow<UICampaignLevelSelectWindow>(
        Unguarded([=](UICampaignLevelSelectWindow* window) {
            if (window) window->SetData(hard, *chapter);
        }));
}

// The callback ignores the window it receives and goes through Show, which looks up the chapter
// again. It holds only the level's address, so the row has to outlive the navigation.
void UICampaignLevelSelectWindow::BackShow(const campaign_level_raw& level) {
    UIWindowManager::Instance().NavBackToShowWindow<UICampaignLevelSelectWindow>(
        {}, Unguarded([level = &level](UICampaignLevelSelectWindow*) { Show(*level); }));
}

std::string UICampaignLevelSelectWindow::BackPageUrl() const {
    return UIWindowManager::Instance().GetUrl<UICampaignWindow>();
}

void UICampaignLevelSelectWindow::Init() {
    using Window = UICampaignLevelSelectWindow;
    UINavigationWindow::Init();
    mLobbyCommonTopBar.SetLocId(Guard(this, &Window::Back));
    // The controller is built around the list, so it can't exist before Init. OnUpdateLevelItems
    // dereferences it without a check.
    mListTransitionController.emplace(*mMain->m_Level_List);
    mMain->m_ComboBox_ChooseHard->onChanged.Add(this, &Window::OnHardChanged);
    mProxy = CreateProxy<CampaignLevelSelectWindowProxy>();
    // Difficulties count from 1 and the box's entries from 0: difficulty 1 selects entry 0, and
    // OnHardChanged turns entry 2 back into difficulty 3.
    mProxy->OnUpdateHard.Add(this, [this](int hard) { mMain->m_ComboBox_ChooseHard->SetSelectedIndex(hard - 1); });
    mProxy->OnUpdateLevelItems.Add(this, &Window::OnUpdateLevelItems);
    mProxy->OnUpdateRewardItems.Add(this, &Window::OnUpdateRewardItems);
    mProxy->OnUpdateTopBarTitle.Add(this, [this](const std::string& title) { mLobbyCommonTopBar.SetTitle(title); });
}

void UICampaignLevelSelectWindow::OnShow() {
    UINavigationWindow::OnShow();
    // The box needs its entries before Refresh, so that a difficulty reported by OnUpdateHard has
    // an entry to select.
    mMain->m_ComboBox_ChooseHard->SetItems(NamesOfDifficulties());
    mMain->m_Level_List->GetScrollPane()->SetShareY(0);
    Every(1000, &UICampaignLevelSelectWindow::OnTimeUpdate);
    mProxy->Refresh();
}

void UICampaignLevelSelectWindow::SetData(int hard, const campaign_info_raw& chapter) {
    // Chapters are compared by address, so callers have to pass the table's own row; an equal copy
    // would count as another chapter and load again.
    if (hard != mProxy->Hard() || &chapter != mProxy->CampaignInfoRaw()) mProxy->SetChapter(hard, chapter);
}

void UICampaignLevelSelectWindow::OnHardChanged() {
    // Scrolls to the top before the proxy is told, because the new levels may make
    // OnUpdateLevelItems scroll to the next open one, and a later reset would undo that.
    mMain->m_Level_List->GetScrollPane()->SetShareY(0);
    mProxy->SetHard(mMain->m_ComboBox_ChooseHard->SelectedIndex() + 1);
}

// --- The levels

void UICampaignLevelSelectWindow::OnUpdateLevelItems(const std::vector<CampaignLevelItemModel>& levels) {
    mListTransitionController->RemoveChildrenToPool();
    for (const CampaignLevelItemModel& model : levels) {
        auto& entry = dynamic_cast<lobby::UI_Level_item_Transition&>(*mListTransitionController->AddItemFromPool());
        entry.SetName(std::to_string(model.CampaignLevelRaw->id));
        FillLevel(*entry.m_Level_item, model);
    }
    // Looks for the first level that is unlocked but has no star yet. With stars 3, 2, 0, 0 and
    // only the last level locked, this is index 2. If there is none, the list stays where it is.
    const auto next = std::ranges::find_if(
        levels, [](const CampaignLevelItemModel& level) { return level.IsUnlock && level.StarNum() == 0; });
    if (next != levels.end()) mMain->m_Level_List->ScrollToItem(static_cast<int>(next - levels.begin()));
}

void UICampaignLevelSelectWindow::FillLevel(lobby::UI_Level_item& row, const CampaignLevelItemModel& model) {
    using State = lobby::UI_Level_item::Page_c1;
    const campaign_level_raw& level = *model.CampaignLevelRaw;
    row.m_Number->SetText(fmt::format("{}-{}", level.campaign, level.level));
    row.m_Name->SetText(level.LocName());
    row.m_Sea->SetUrl(SeaPicture(level.battle_scene, level.day_time));
    // Being locked takes precedence over stars; an unlocked level counts as cleared from its first
    // star.
    row.m_c1->SetSelectedPage(!model.IsUnlock ? State::locked : model.StarNum() > 0 ? State::cleared : State::open);
    row.m_Star->m_c1->SetSelectedIndex(std::min(model.StarNum(), CampaignLevel::MAX_STAR_NUM));
    // Minutes don't roll over into hours: 125 seconds give 02:05 and 3725 seconds give 62:05.
    row.m_Best_Time->SetText(
        Loc("LOC_CAMPAIGN_BEST_TIME", fmt::format("{:02}:{:02}", model.BestTime() / 60, model.BestTime() % 60)));
    if (model.SpecialDropItem) row.m_SpecialDrop->SetItemData(model.SpecialDropItem);
    // Page 1 is chosen only while the level has no star and a special drop exists, otherwise page
    // 0. So a special drop that a pooled row still holds from another level doesn't select page 1.
    row.m_c2->SetSelectedIndex(model.StarNum() == 0 && model.SpecialDropItem);
    row.m_Ship_List->Fill<lobby::UI_ShipCard_S_Scale>(model.NPCs, ShowEnemy);
    ShowDropIcon(*row.m_DropIcon, model);

    row.m_Btn_Battle->SetUniversalItem(std::make_shared<UniversalItemData>(level.energy_type, level.energy_cost));
    row.m_Btn_Battle->CheckUniversalItemEnough();
    // Whether the player can pay is asked at the moment of the tap, while IsUnlock is the value
    // copied when the row was filled.
    row.m_Btn_Battle->AddClickListener(Unguarded([model](ui::EventContext&) {
        if (model.IsUnlock && CampaignLevelSelectWindowProxy::IsCostItemEnough(model))
            UICampaignFormationWindow::Show(model.CampaignLevelRaw);
    }));
}

// The player's stock can change while the window is open, so the buttons check their cost again
// every second without rebuilding the rows.
void UICampaignLevelSelectWindow::OnTimeUpdate() {
    for (int i = 0; i < mMain->m_Level_List->ItemCount(); ++i)
        dynamic_cast<lobby::UI_Level_item_Transition&>(*mMain->m_Level_List->ItemAt(i))
            .m_Level_item->m_Btn_Battle->CheckUniversalItemEnough();
}

// --- Drops of the chapter

void UICampaignLevelSelectWindow::OnUpdateRewardItems(const campaign_dropshow_raw* drops) {
    mMain->m_Drop_List->RemoveChildrenToPool();
    // Without drops the list stays empty, and ids for which no item can be created are left out.
    if (drops)
        for (const int id : drops->rewards_show)
            if (const auto item = CommonItemData::CreateCommonItemData(id, 1))
                ShowChapterDrop(*mMain->m_Drop_List->AddItemFromPool(item->CommonItemViewUrl()), item);
    ShowCrewSet(drops);
}

void UICampaignLevelSelectWindow::ShowCrewSet(const campaign_dropshow_raw* drops) {
    // The null test sits inside the condition, so null drops match no row. A set found here
    // therefore proves that drops isn't null, which the lines after the early return rely on.
    const auto* set =
        crews_set_info_raw::GetFirstDataIf([&](const auto& row) { return drops && row.set_type == drops->crew_set; });
    lobby::UI_Drop_CrewInfo& panel = *mMain->m_Crew_Title;
    panel.SetVisible(set != nullptr);
    if (!set) return;
    panel.m_SetName->SetText(CrewSetName(set->set_type));
    panel.m_SetIcon->SetUrl(LargeCrewSetIconUrl(set->set_type));
    panel.m_SetIcon->onClick.Add(this, [this, setType = set->set_type] {
        UIWindowManager::Instance().ShowWindow<UICrewSetDetailWindow>(
            Guard(this, [this, setType](UICrewSetDetailWindow* detail) {
                detail->SetSetType(setType, true);
                detail->SetPosition(*mMain->m_Crew_Title->m_SetIcon);
            }));
    });
    panel.m_Crew_Drop_Min->SetText(std::to_string(drops->crew_drop_min));
    panel.m_Crew_Drop_Max->SetText(std::to_string(drops->crew_drop_max));
    panel.m_SetDesc->SetText(Loc("LOC_CREW_SET_NUM_WITH_DESC", set->crews_bonus, CrewSetBonusText(*set)));
}

WINDOW(UICampaignLevelSelectWindow, .fullScreen = true)
