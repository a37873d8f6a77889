/*
 * Lets the player choose a set, a star range and charms, shows what the bag allows, and sends the
 * craft to the server. A click on a set leads to its first star tab, the tab fixes the recipe and
 * drops the chosen charms, and UpdateForgeArea then redraws slots and prices. Selections are
 * pointers into mSortMaterialDict, which is filled once in Init. A chosen charm is recorded twice,
 * in mChosenCharms for the list and in mCharms for the slots, so changes go through ChooseCharm or
 * ClearCharmData. Craft checks money, materials and charms before SendCraft asks the server.
 */
#include "ui/forge/forge_window.h"

#include <algorithm>
#include <climits>

#include "config/crew_generation_raw.h"
#include "config/crews_set_info_raw.h"
#include "config/forge_charm_info_raw.h"
#include "config/forge_info_raw.h"
#include "config/l_items_raw.h"
#include "framework/assets/asset_paths.h"
#include "items/item_kinds.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/crew/crew_data.pb.h"
#include "services/audio/audio_manager.h"
#include "services/bag/universal_bag_service.h"
#include "services/forge/forge_service.h"
#include "services/service_manager.h"
#include "ui/bag/get_item_window.h"
#include "ui/bag/temp_bag_warning.h"
#include "ui/common/ask_server.h"
#include "ui/common/item_tips/lack_item_window.h"
#include "ui/crews/crew_texts.h"
#include "ui/forge/forge_info_panel_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_Forge_CharmItem.h"
#include "ui/lobby/UI_Forge_CharmSection.h"
#include "ui/lobby/UI_Forge_Main.h"
#include "ui/lobby/UI_Forge_SetItem.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window.h"

namespace {

constexpr int kManyCrafts = 10;
constexpr int kRetiredCharmType = 99;

// Reads the bag at the moment of the call, unlike the counts stored in the models, which keep the
// amount from when they were filled.
int64_t Held(int itemId) { return Service<UniversalBagService>().Data().GetItemAmount(itemId); }

const item_raw& ItemRow(int itemId) { return Need(item_raw::GetData(itemId), "item of the forge"); }

std::string IconOf(const item_raw& item) {
    return fmt::format("{}{}/{}", GlobalDefine::UI_ITEM_ICON_PATH, item.type, item.icon);
}

// Colors the owned number alone: 3 of 5 gives a red 3 followed by a plain "/5". Having exactly the
// needed amount counts as enough.
std::string HaveAndNeed(int64_t have, int need) {
    return fmt::format("[color={}]{}[/color]/{}", have < need ? "#f92727" : "#00fff0", have, need);
}

// The scarcest material sets the limit: with 25 and 7 held and 10 and 2 needed, the quotients are
// 2 and 3, so 2 crafts are possible. A needed count of 0 yields 0 crafts instead of a division by
// zero, and a recipe without materials yields INT_MAX.
int64_t PossibleCrafts(const forge_info_raw& recipe) {
    int64_t crafts = INT_MAX;
    for (size_t i = 0; i < recipe.material_id.size(); ++i) {
        const int need = recipe.material_count.at(i);
        crafts = std::min(crafts, need == 0 ? 0 : Held(recipe.material_id[i]) / need);
    }
    return crafts;
}

void ShowWaysTo(const ForgeMaterialModel& material) {
    UIGetItemWindow::ShowWaysTo({material.itemInfoRaw}, OPType::Material,
                                Unguarded([material](UIGetItemWindow* ways) { ways->SetMaterialInfo(material); }));
}

void ShowWaysTo(const ForgeCharmModel& charm) {
    const int itemId = charm.charmInfoRaw->item_id;
    UIGetItemWindow::ShowWaysTo({&ItemRow(itemId)}, OPType::Charm, Unguarded([itemId](UIGetItemWindow* ways) {
                                    ways->SetCharmInfo(CommonItemData::CreateCommonItemData(itemId, 1));
                                }));
}

}  // namespace

LobbyCommonTopBar UIForgeWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_BUTTON_CHOICE_FORGE", Guard(this, &UIForgeWindow::Back));
}

std::string UIForgeWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

void UIForgeWindow::Init() {
    UINavigationWindow::Init();
    InitForgeData();
    InitSlots();
    mMain->m_Button_CraftOnce->onClick.Add(this, &UIForgeWindow::OnCraftOnceButtonClick);
    mMain->m_Button_CraftTen->onClick.Add(this, &UIForgeWindow::OnCraftTenTimesButtonClick);
    mMain->m_ChancesBtn->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIForgeInfoPanelWindow>(); });
    mMain->m_CharmPanel->m_Frame->m_Button_Close->onClick.Add(this, &UIForgeWindow::OnCharmCloseClick);
    InitBoxEffect();
    UILobbyTopBarWindow::RegisterShowInfo(Url(), [] { UIWindowManager::Instance().ShowWindow<UIHelpForgeWindow>(); });
}

// Groups the recipes by set in table order, so a recipe's position within its set is also the
// index of its star tab. The vectors must not grow after this, because mCurrMaterialSet and
// mCurrSelectedForgeItem point into the map.
void UIForgeWindow::InitForgeData() {
    for (const forge_info_raw* recipe : forge_info_raw::GetDataList()) {
        auto& ofSet = mSortMaterialDict[recipe->set_type];
        // Must run before the push below, since an empty vector is how the first recipe of a set
        // is recognized.
        if (ofSet.empty()) mListSetModel.push_back({recipe});
        ofSet.push_back({recipe});
    }
}

void UIForgeWindow::InitSlots() {
    lobby::UI_Forge_Area& area = *mMain->m_Area;
    mTabButtonList = {mMain->m_Button_TabStar34, mMain->m_Button_TabStar45, mMain->m_Button_TabStar56};
    // The position in this array is the index into the recipe's material_id and material_count. It
    // differs from the widget numbers: the second material goes to MaterialItem03.
    mMaterialSlotList = {{{area.m_MaterialItem01, area.m_MaterialLine01, area.m_firstHolder_ma},
                          {area.m_MaterialItem03, area.m_MaterialLine03, area.m_secondHolder_ma},
                          {area.m_MaterialItem02, area.m_MaterialLine02, area.m_thirdHolder_ma}}};
    // The position here is the charm type minus 1, matching mCharms, so reordering the entries
    // would put charms into the wrong slots.
    mCharmSlotList = {{{area.m_CharmItem01, area.m_CharmLine01, area.m_firstHolder_ch},
                       {area.m_CharmItem02, area.m_CharmLine02, area.m_secondHolder_ch},
                       {area.m_CharmItem04, area.m_CharmLine04, area.m_thirdHolder_ch},
                       {area.m_CharmItem05, area.m_CharmLine05, area.m_fourthHolder_ch}}};
    for (int i = 0; i < std::ssize(mTabButtonList); ++i)
        mTabButtonList[i]->onClick.Add(this, [this, i] { OnStarTabClick(i); });
    for (int i = 0; i < std::ssize(mMaterialSlotList); ++i)
        mMaterialSlotList[i].button->onClick.Add(this, [this, i] { OnForgeMaterialItemClick(i); });
    for (int i = 0; i < std::ssize(mCharmSlotList); ++i) {
        // The icons are numbered from 1 like the charm types, so slot 0 loads the icon with the
        // suffix 1.
        mCharmSlotList[i].button->m_SlotIcon->SetUrl(GlobalDefine::UI_CHARM_SLOT_ICON + std::to_string(i + 1));
        mCharmSlotList[i].button->onClick.Add(this, [this, i] { OnForgeCharmItemClick(i); });
    }
}

// Draws everything without a selection first, which hides the star tabs and locks the charm slots.
// The click on the first set at the end then selects its first recipe and redraws the tabs and
// slots.
void UIForgeWindow::OnShow() {
    UINavigationWindow::OnShow();
    mMain->m_Background->LoadTexture("Forge_BG");
    OnCharmCloseClick();
    UpdateSetList();
    UpdateCharmList();
    UpdateStarTab();
    UpdateForgeArea();
    // Goes through the normal click handler, so opening the window and choosing a set by hand
    // share one path. An empty list has no first item and leaves the forge without a recipe.
    if (ui::Object* first = mMain->m_SetList->ItemAt(0)) first->FireClick();
    AudioManager::Instance().PlayUIOneShotSound("forge_crafting_pop01");
}

void UIForgeWindow::OnHide() {
    UINavigationWindow::OnHide();
    Restore();
    mMain->m_Background->m_loader->SetUrl("");
    mMain->m_SetList->ClearSelection();
    ClearCharmData();
    // Both pointers must be null before the next OnShow. Otherwise its click on the first set
    // could count as a repeated selection and return early, leaving the charms and tabs as they
    // were.
    mCurrSelectedForgeItem = nullptr;
    mCurrMaterialSet = nullptr;
}

void UIForgeWindow::OnClickDeviceBackButton() {
    const bool areCharmsOpen = mMain->m_charms->SelectedPage() == Layout::Page_charms::open;
    if (areCharmsOpen && CanUseDeviceBackButton()) OnCharmCloseClick();
    else UINavigationWindow::OnClickDeviceBackButton();
}

// --- Sets and stars

void UIForgeWindow::UpdateSetList() {
    // The index is read before the refill and set again after it. It still means the same set,
    // because mListSetModel keeps its order.
    const int selected = mMain->m_SetList->SelectedIndex();
    mMain->m_SetList->Fill<lobby::UI_Forge_SetItem>(mListSetModel, Guard(this, &UIForgeWindow::SetCrewSetItem));
    mMain->m_SetList->SetSelectedIndex(selected);
}

void UIForgeWindow::SetCrewSetItem(lobby::UI_Forge_SetItem& item, const ForgeMaterialModel& first) {
    const int set = first.forgeInfoRaw->set_type;
    const auto& bonuses = crews_set_info_raw::GetCrewsSetListBySetType(set);
    item.m_Name->SetText(CrewSetTitle(set));
    item.m_Desc->SetText(bonuses.empty() ? "" : CrewSetBonusText(*bonuses.front()));
    item.m_Crew->SetCommonItemData(CommonItemData::CreateCommonItemData(first.forgeInfoRaw->show_item, 1));
    item.m_Crew->SetStyleType(ItemStyleType::NoStar);
    int64_t crafts = 0;
    // Show the largest number of possible crafts, not the sum, because the recipes share materials.
    for (const ForgeMaterialModel& recipe : mSortMaterialDict[set])
        crafts = std::max(crafts, PossibleCrafts(*recipe.forgeInfoRaw));
    item.m_Count->SetText(std::to_string(crafts));
    item.m_craftable->SetSelectedIndex(crafts > 0);
    item.onClick.Add(this, [this, first] { OnListSetItemClick(first); });
}

// Sets are compared by the address of their vector in mSortMaterialDict, which stays the same for
// the life of the map.
void UIForgeWindow::OnListSetItemClick(const ForgeMaterialModel& first) {
    const auto* recipes = &mSortMaterialDict[first.forgeInfoRaw->set_type];
    if (std::exchange(mCurrMaterialSet, recipes) == recipes) return;  // already selected: keep the stars and charms
    UpdateStarTab();
    // Index 0 exists for every set in the list, because InitForgeData creates a set's vector
    // together with its first recipe.
    OnStarTabClick(0);
}

// Tab i stands for recipe i of the current set. Tabs beyond the number of recipes are hidden, as
// are all three when no set is selected.
void UIForgeWindow::UpdateStarTab() {
    for (size_t i = 0; i < mTabButtonList.size(); ++i) {
        lobby::UI_Forge_StarTab& tab = *mTabButtonList[i];
        tab.SetVisible(mCurrMaterialSet && i < mCurrMaterialSet->size());
        if (!tab.Visible()) continue;
        const forge_info_raw& recipe = *(*mCurrMaterialSet)[i].forgeInfoRaw;
        const auto& stars = Need(crew_generation_raw::GetData(recipe.generation_id), "stars of a recipe").star;
        const int64_t crafts = PossibleCrafts(recipe);
        // A star entry of 3 and 4 becomes "3-4". The row must hold at least two numbers, or at()
        // throws.
        tab.SetText(fmt::format("{}-{}", stars.at(0), stars.at(1)));
        tab.m_Count->SetText(std::to_string(crafts));
        tab.m_craftable->SetSelectedIndex(crafts > 0);
    }
}

// Needs a selected set and an index within it. Clicking the current tab again returns early and so
// keeps the charms, while a change of recipe clears them, because another recipe may open fewer
// charm slots.
void UIForgeWindow::OnStarTabClick(int index) {
    const ForgeMaterialModel* recipe = &mCurrMaterialSet->at(index);
    if (std::exchange(mCurrSelectedForgeItem, recipe) == recipe) return;
    for (int i = 0; i < std::ssize(mTabButtonList); ++i) mTabButtonList[i]->SetSelected(i == index);
    // Counted from 1, because SendCraft sends this number as the id of a star charm.
    mCurrStarTabIndex = index + 1;
    ClearCharmData();
    UpdateForgeArea();
}

// --- Charms

void UIForgeWindow::UpdateCharmList() {
    // Rebuilt from scratch to take fresh amounts from the bag. Without clearing, a second call
    // would list the charms twice.
    mSortCharmDict.clear();
    mCharmTypes.clear();
    for (const forge_charm_info_raw* row : forge_charm_info_raw::GetDataList()) {
        if (row->type_id == protocol::CfctMythical || row->type_id == kRetiredCharmType) continue;
        auto& ofType = mSortCharmDict[row->type_id];
        // Types are listed in the order in which they first appear in the table. The skipped types
        // never reach this point, so they get no section.
        if (ofType.empty()) mCharmTypes.push_back(row->type_id);
        // Only the first star charm row is kept: three such rows give one entry in the list.
        // SendCraft later replaces its id with the number of the selected tab.
        if (ofType.empty() || row->type_id != protocol::CfctStar) ofType.push_back({row, Held(row->item_id)});
    }
    mMain->m_CharmPanel->m_List->Fill<lobby::UI_Forge_CharmSection>(mCharmTypes,
                                                                    Guard(this, &UIForgeWindow::SetCharmItem));
    // The refilled items know nothing of earlier choices, so the selection marks are applied
    // again.
    ShowChosenCharms();
}

void UIForgeWindow::SetCharmItem(lobby::UI_Forge_CharmSection& section, int type) {
    section.m_title->SetText(Loc(fmt::format("LOC_FORGE_CHARM_TYPE_{}", type)));
    section.m_List->Fill<lobby::UI_Forge_CharmItem>(
        mSortCharmDict[type], Guard(this, [this](lobby::UI_Forge_CharmItem& item, const ForgeCharmModel& charm) {
            const item_raw& row = ItemRow(charm.charmInfoRaw->item_id);
            // ShowChosenCharms reads this back with any_cast, which demands exactly the type const
            // forge_charm_info_raw*. Storing another type here would make it throw.
            item.data = charm.charmInfoRaw;
            item.m_Name->SetText(Loc<l_items_raw>(row.name));
            item.m_Amount->SetText(HaveAndNeed(charm.count, 1));
            item.m_Icon->SetUrl(IconOf(row));
            item.m_Desc->SetText(Loc(fmt::format("LOC_FORGE_CHARM_DESC_{}", charm.charmInfoRaw->id)));
            item.onClick.Add(this, [this, charm] { OnListCharmItemClick(charm); });
        }));
    // The inner list has to take its full height first, because the section's height is computed
    // from it: a list at 40 that is 200 high makes a section of 240.
    section.m_List->ResizeToFit();
    section.SetHeight(section.m_List->Y() + section.m_List->Height());
}

// Marks the items by comparing row pointers. Looking up a type without a choice adds a null entry
// to mChosenCharms, which means the same as no entry.
void UIForgeWindow::ShowChosenCharms() {
    for (ui::Object* section : mMain->m_CharmPanel->m_List->Children())
        for (ui::Object* item : dynamic_cast<lobby::UI_Forge_CharmSection&>(*section).m_List->Children()) {
            const auto* charm = std::any_cast<const forge_charm_info_raw*>(item->data);
            dynamic_cast<ui::Button&>(*item).SetSelected(mChosenCharms[charm->type_id] == charm);
        }
}

// Allows one charm per type, so a new choice replaces the old one. Type 2 lands in mCharms[1],
// while a type outside 1 to 4 changes mChosenCharms alone. The slots aren't redrawn here, so click
// handlers call UpdateForgeArea afterwards.
void UIForgeWindow::ChooseCharm(int type, const forge_charm_info_raw* charm) {
    mChosenCharms[type] = charm;
    if (type >= 1 && type <= std::ssize(mCharms)) {
        mCharms[type - 1].reset();
        if (charm) mCharms[type - 1] = {charm, Held(charm->item_id)};
    }
    ShowChosenCharms();
}

void UIForgeWindow::OnListCharmItemClick(const ForgeCharmModel& charm) {
    if (charm.count == 0) {
        ShowChosenCharms();  // deselects the charm, because the player doesn't own it
        return ShowWaysTo(charm);
    }
    const int type = charm.charmInfoRaw->type_id;
    // Clicking the charm that is already chosen removes it.
    ChooseCharm(type, mChosenCharms[type] == charm.charmInfoRaw ? nullptr : charm.charmInfoRaw);
    UpdateForgeArea();
}

// A click on a filled slot takes its charm out and still opens the panel at the matching section,
// so that the player can pick another.
void UIForgeWindow::OnForgeCharmItemClick(int index) {
    if (mCharmSlotList[index].button->m_state->SelectedPage() == lobby::UI_Forge_CharmSlot::Page_state::locked) return;
    if (index < std::ssize(mCharmTypes)) mMain->m_CharmPanel->m_List->ScrollToItem(index, true, true);
    if (mCharms[index]) {
        ChooseCharm(index + 1, nullptr);
        UpdateForgeArea();
    }
    // Has to be tested before the page is switched below, so that the sound plays only when the
    // panel really opens.
    if (mMain->m_charms->SelectedPage() == Layout::Page_charms::closed)
        AudioManager::Instance().PlayUIOneShotSound("forge_crafting_pop02");
    mMain->m_charms->SetSelectedPage(Layout::Page_charms::open);
}

void UIForgeWindow::OnCharmCloseClick() { mMain->m_charms->SetSelectedPage(Layout::Page_charms::closed); }

// Empties both records of the choice and the marks in the list, but leaves the slots as drawn
// until the next UpdateForgeArea.
void UIForgeWindow::ClearCharmData() {
    mCharms = {};
    mChosenCharms.clear();
    ShowChosenCharms();
}

// --- Slots and price

void UIForgeWindow::UpdateForgeArea() {
    // The flags start as true and each slot can only turn them off, so the price, which reads
    // them, must be updated after all the slots.
    isOnceCraftEnough = isTenCraftEnough = true;
    for (int i = 0; i < std::ssize(mMaterialSlotList); ++i) UpdateMaterialSlot(i);
    for (int i = 0; i < std::ssize(mCharmSlotList); ++i) UpdateCharmSlot(i);
    UpdateForgePrice();
}

void UIForgeWindow::UpdateMaterialSlot(int index) {
    auto& [button, line, mergeHolder, animator] = mMaterialSlotList[index];
    const forge_info_raw* recipe = mCurrSelectedForgeItem ? mCurrSelectedForgeItem->forgeInfoRaw : nullptr;
    // Emptied first, so a slot that the recipe doesn't use keeps no material of the previous
    // recipe, and Craft skips it.
    auto& material = mMaterials[index] = std::nullopt;
    if (recipe && index < std::ssize(recipe->material_id)) {
        const int itemId = recipe->material_id[index];
        material = {recipe, &ItemRow(itemId), Held(itemId), recipe->material_count.at(index)};
        button->m_Item->SetCommonItemData(std::make_shared<UniversalItemData>(itemId, 1));
        button->m_Item->SetStyleType(ItemStyleType::NoNum);
        button->m_Amount->SetText(HaveAndNeed(material->totalCount, material->needCount));
        isOnceCraftEnough &= material->totalCount >= material->needCount;
        // With 200 held and 30 needed, one craft is possible but ten would take 300. The product
        // is computed in 64 bits so that it can't overflow an int.
        isTenCraftEnough &= material->totalCount >= int64_t{material->needCount} * kManyCrafts;
    }
    const bool isEnough = material && material->totalCount >= material->needCount;
    button->m_state->SetSelectedIndex(material.has_value());
    line->SetVisible(isEnough);
    if (isEnough) InitMaterialItemEnoughEffect(index);
    else RemoveMaterialItemEffect(index);
}

void UIForgeWindow::UpdateCharmSlot(int index) {
    using State = lobby::UI_Forge_CharmSlot::Page_state;
    auto& [button, line, mergeHolder, animator] = mCharmSlotList[index];
    auto& charm = mCharms[index];
    // The number of entries in charm_type decides, not their values: a recipe with two entries
    // opens the first two slots.
    const bool isOpen = mCurrSelectedForgeItem && index < std::ssize(mCurrSelectedForgeItem->forgeInfoRaw->charm_type);
    const int64_t held = charm ? Held(charm->charmInfoRaw->item_id) : 0;
    if (!isOpen) charm.reset();
    else if (charm && held == 0) ChooseCharm(index + 1, nullptr);

    // Sums the amounts over the section at the slot's position, as they were when UpdateCharmList
    // last ran.
    int64_t inSection = 0;
    if (index < std::ssize(mCharmTypes))
        for (const ForgeCharmModel& offered : mSortCharmDict[mCharmTypes[index]]) inSection += offered.count;
    button->m_Count->SetText(std::to_string(inSection));
    button->m_state->SetSelectedPage(charm ? State::filled : isOpen ? State::empty : State::locked);
    button->m_Icon->SetUrl(charm ? IconOf(ItemRow(charm->charmInfoRaw->item_id)) : "");
    line->SetVisible(charm.has_value());
    if (!charm) return RemoveCharmItemEffect(index);
    button->m_Amount->SetText(HaveAndNeed(held, 1));
    InitCharmItemEffect(index);
    // A single craft needs no check, because a charm with nothing held was removed above. Ten
    // crafts need ten pieces.
    isTenCraftEnough &= held >= kManyCrafts;
}

void UIForgeWindow::UpdateForgePrice() {
    const auto show = [this](common::UI_Button_CommonWithValue& button, int times, bool isEnough) {
        button.SetVisible(mCurrSelectedForgeItem);
        if (!mCurrSelectedForgeItem) return;
        const forge_info_raw& recipe = *mCurrSelectedForgeItem->forgeInfoRaw;
        button.SetUniversalItem(std::make_shared<UniversalItemData>(recipe.price_type, int64_t{recipe.price} * times));
        button.SetUseCustomButtonClick(true);
        button.SetExtraEnough(isEnough);
        button.CheckUniversalItemEnough();
        // Missing money doesn't block the button, since isEnough covers materials and charms. The
        // click then reaches Craft, which shows the window for the lacking item.
        button.SetTouchable(isEnough);
    };
    show(*mMain->m_Button_CraftOnce, 1, isOnceCraftEnough);
    show(*mMain->m_Button_CraftTen, kManyCrafts, isTenCraftEnough);
}

void UIForgeWindow::OnForgeMaterialItemClick(int index) {
    if (mMaterials[index]) ShowWaysTo(*mMaterials[index]);
}

void UIForgeWindow::OnCraftOnceButtonClick() { Craft(1); }
void UIForgeWindow::OnCraftTenTimesButtonClick() { Craft(kManyCrafts); }

// Checks money, then materials, then charms, and stops at the first lack, so the player sees one
// window at a time. Money and charms are read from the bag again, while materials use the amounts
// from the last UpdateForgeArea.
void UIForgeWindow::Craft(int times) {
    const forge_info_raw& recipe = *Need(mCurrSelectedForgeItem, "chosen recipe").forgeInfoRaw;
    const UniversalItemData price(recipe.price_type, int64_t{recipe.price} * times);
    if (Held(price.CfgId()) < price.Amount) return UILackItemWindow::ShowFor(price);
    for (const auto& material : mMaterials)
        if (material && material->totalCount < int64_t{material->needCount} * times) {
            UpdateForgePrice();
            return ShowWaysTo(*material);
        }
    for (const auto& charm : mCharms)
        if (charm && Held(charm->charmInfoRaw->item_id) < times) {
            UpdateForgePrice();
            return ShowWaysTo(*charm);
        }
    SendCraft(times);
}

Task<> UIForgeWindow::SendCraft(int times) {
    // Taken before the first wait and bound to the config row itself, so the request keeps this
    // recipe even if mCurrSelectedForgeItem is reset meanwhile.
    const forge_info_raw& recipe = *mCurrSelectedForgeItem->forgeInfoRaw;
    if (!co_await PlayerRisksDeliveries({CommonItemData::CreateCommonItemData(recipe.show_item, times)})) co_return;
    // With the second tab selected, a star charm is sent as 2 and another charm with id 12 as 12.
    // Empty slots add nothing.
    std::vector<uint32_t> charmIds;
    // In forge_charm_info, the id of a star charm is the number of its tab.
    for (const auto& charm : mCharms)
        if (charm)
            charmIds.push_back(charm->charmInfoRaw->type_id == protocol::CfctStar ? mCurrStarTabIndex
                                                                                  : charm->charmInfoRaw->id);
    const auto answer = co_await AskServer(Service<ForgeService>().SendCrewForgeReqMsg(charmIds, recipe.id, times));
    // Without an answer the window stays as it is and no crafting effects start.
    if (answer) OnForgeSuccess(*answer);
}

WINDOW(UIForgeWindow, .fullScreen = true)
