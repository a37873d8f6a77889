/*
 * Lets the player pick a recipe, fill its slots with ships and fuse them. mSelectFusionInfoRaw is
 * the picked recipe, mFusionData holds its slots together with those of sub-recipes, and
 * mSelectSlot is the slot whose ships are listed. RefreshPanel checks the recipe against the
 * current offer, SetTargetFusion prepares the slots and RefreshFusionInfo draws the tree from
 * them. Choosing a ship and fusing are tasks that wait for the player, so they compare their
 * recipe with the selected one afterwards. A successful Fuse ends in PresentShip, which hides the
 * portal and shows the result.
 */
#include "ui/gacha/fusion/fusion_panel_view.h"

#include "config/fusion_info_raw.h"
#include "config/fusion_need_ships_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "engine/render/camera.h"
#include "items/item_kinds.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "scenes/gacha/gacha_scene_manager.h"
#include "services/activities/activity_info.h"
#include "services/gacha/ship_fusion_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/bag/get_item_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/ship_button_wrappers.h"
#include "ui/common/player_agrees.h"
#include "ui/common/prices/price_buttons.h"
#include "ui/common/toast.h"
#include "ui/common/ui_effect.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/fusion/fusion_requirement_window.h"
#include "ui/gacha/gacha_summon_play.h"
#include "ui/gacha/summon_checks.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_Button_Ship_S_Fusion.h"
#include "ui/lobby/UI_Fusion_Panel.h"
#include "ui/lobby/UI_Fusion_Tab.h"
#include "ui/lobby/UI_Fusion_TreeItem.h"

namespace {

using FusionLimit = lobby::UI_Fusion_Panel::Page_c2;

constexpr float kBlendSeconds = 3;

std::shared_ptr<ShipItemData> ProductOf(const fusion_info_raw& recipe) {
    return std::make_shared<ShipItemData>(&Need(ship_info_raw::GetData(recipe.fusion_target), "a fusion's ship"),
                                          false);
}

// Blocks touches and the back key while it exists.
struct HandsOff {
    HandsOff() { UILoading::ShowEmptyUI(); }
    ~HandsOff() { UILoading::Hide(); }
};

}  // namespace

GATHERED(ServiceManager&) {
    // The service is registered as the listener, so the message does not depend on a fusion panel
    // being open.
    auto& fusions = Service<ShipFusionService>();
    fusions.OnUnknownRecipe.Add(&fusions, [](uint32_t id) {
        CommonMessageBoxData().Set("", fmt::format("ErrorFusionID:{}", id), CommonMessageBoxType::Confirm).Show();
    });
}

UIFusionPanelView::UIFusionPanelView() = default;

void UIFusionPanelView::Init() {
    mMain->m_Button_Close->onClick.Add(this, [this] { ShowList(false); });
    mMain->m_Button_I->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIHelpFusionWindow>(); });
    // Notes the recipe and the camera's view when the target's tips are shown, so that
    // ResetSceneCamera can restore that view later.
    mMain->m_Target->AddShowCommonItemTipsListener(Guard(this, [this] {
        Service<ShipFusionService>().SetToShowFusion(true, mSelectFusionInfoRaw), SetSceneCameraInfo();
    }));
}

void UIFusionPanelView::TabSelect(fusion_info_raw* recipe) {
    mSelectFusionInfoRaw = recipe;
    // Without a given recipe the earlier ship choices are dropped. With one, SetTargetFusion keeps
    // the choices if they were made for that recipe.
    if (!recipe) mFusionData = {};
    Service<ShipFusionService>().SetToShowFusion(false, nullptr);
    RefreshPanel();
    mMain->m_ShipNumAndSlot->SetText(BerthsText());
    // Watching the offer lets RefreshPanel replace a recipe that ends while the page is open.
    // TellIfEnded relies on this change of selection.
    Watch([] { return Service<ShipFusionService>().GetAvailableFusionList(); }, &UIFusionPanelView::RefreshPanel);
}

// --- Recipes

void UIFusionPanelView::RefreshPanel() {
    const std::vector<fusion_info_raw*> offer = Service<ShipFusionService>().GetAvailableFusionList();
    const bool isOnOffer = std::ranges::count(offer, mSelectFusionInfoRaw) > 0;
    // Keeps the selected recipe while it is on offer, else takes the first one, or null if the
    // offer is empty.
    SetTargetFusion(isOnOffer ? mSelectFusionInfoRaw : offer.empty() ? nullptr : offer.front());
    mMain->m_TabList->Fill<lobby::UI_Fusion_Tab>(offer, Guard(this, &UIFusionPanelView::SetTab));
    // The index is looked up after SetTargetFusion, which may have changed the selection. The
    // recipe now comes from the offer, so a search of a non-empty offer finds it.
    mMain->m_TabList->SetSelectedIndex(
        offer.empty() ? -1 : static_cast<int>(std::ranges::find(offer, mSelectFusionInfoRaw) - offer.begin()));
}

void UIFusionPanelView::SetTab(lobby::UI_Fusion_Tab& tab, fusion_info_raw* recipe) {
    const Ship product = ProductOf(*recipe);
    tab.m_ShipCard->SetCommonItemData(product);
    tab.m_ShipName->SetText(product->LocalizationName());
    tab.m_Tag->SetText(product->ShipInfoRaw()->LocalizationTag());
    tab.onClick.Set(this, [this, recipe] {
        // A tap on the selected tab is ignored, because SetTargetFusion would close an open ship
        // list.
        if (recipe != mSelectFusionInfoRaw) SetTargetFusion(recipe);
    });
}

void UIFusionPanelView::SetTargetFusion(fusion_info_raw* recipe) {
    mSelectFusionInfoRaw = recipe;
    // This stands before the early return, so the previous recipe's countdown also stops when
    // there is no recipe or a permanent one follows.
    StopCountDown(*mMain->m_CountDown);
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::tree);
    mMain->m_Offer->SetSelectedPage(recipe ? Layout::Page_Offer::some : Layout::Page_Offer::none);
    if (!recipe) return;
    ShowLimit();
    // A refresh of the same recipe keeps the player's choices and only lets go of lost ships.
    // Another recipe gets new slots.
    if (mFusionData.FusionInfoRaw == recipe) mFusionData.ForgetLostShips();
    else mFusionData.SetFusionData(*recipe);
    RefreshFusionInfo();
}

void UIFusionPanelView::ShowLimit() {
    if (mSelectFusionInfoRaw->type == 0) return mMain->m_c2->SetSelectedPage(FusionLimit::permanent);
    mMain->m_LimitTips->SetText(Loc("LOC_FUSION_LIMIT_TIPS", ProductOf(*mSelectFusionInfoRaw)->LocalizationName()));
    const ActivityInfo* activity = Service<ShipFusionService>().GetActivityInfo(mSelectFusionInfoRaw->id);
    if (!activity || !activity->IsValid()) return;
    const bool endsSoon = activity->EndLeftTime() <= YEARSECONDS;
    // An end within YEARSECONDS gets the page with a countdown. A later end only marks the recipe
    // as limited.
    mMain->m_c2->SetSelectedPage(endsSoon ? FusionLimit::ending : FusionLimit::limited);
    if (endsSoon)
        CountDown(*mMain->m_CountDown,
                  {.until = activity->record.activity_head().end_time(), .key = "LOC_FUSION_ENDS_IN"});
}

// --- Tree

void UIFusionPanelView::RefreshFusionInfo() {
    const Ship product = ProductOf(*mSelectFusionInfoRaw);
    mMain->m_Target->SetCommonItemData(product);
    SetButtonState(mSelectFusionInfoRaw, *mMain->m_Button_Fuse, *mMain->m_Holder);
    std::vector<int> topSlots;
    // The slots form one flat list, in which a top slot is followed by the slots of its
    // sub-recipe. If slots 0 and 3 belong to the selected recipe and 1 and 2 to a sub-recipe,
    // topSlots is {0, 3}.
    for (const FusionDataItem& slot : mFusionData.Items())
        if (slot.FusionInfoRaw == mSelectFusionInfoRaw) topSlots.push_back(slot.Index);
    const auto fill = Guard(this, [this, topSlots](lobby::UI_Fusion_TreeItem& item, int slotIndex) {
        // Index 0 goes to the last top slot, and 1 to those before it. An item is filled only for
        // an entry of topSlots, so back() has an element to return.
        item.m_Line->SetSelectedIndex(slotIndex != topSlots.back());
        SetTreeItem(item, slotIndex);
    });
    mMain->m_TreeList->Fill<lobby::UI_Fusion_TreeItem>(topSlots, fill);
}

void UIFusionPanelView::SetTreeItem(lobby::UI_Fusion_TreeItem& item, int slotIndex) {
    SetSlotCard(*item.m_Slot, slotIndex);
    std::vector<int> subSlots;
    fusion_info_raw* subRecipe = nullptr;
    // Gathers the slots up to the next top slot: with top slots 0 and 3, item 0 gets 1 and 2.
    // After the last slot, the null from GetDataItemByIndex ends the loop.
    for (int i = slotIndex + 1; const FusionDataItem* slot = mFusionData.GetDataItemByIndex(i); ++i) {
        if (slot->FusionInfoRaw == mSelectFusionInfoRaw) break;
        subSlots.push_back(i);
        // The slots of one run are taken to share a recipe, as the last one read decides what the
        // sub-tree's button fuses.
        subRecipe = slot->FusionInfoRaw;
    }
    item.m_SubTree->SetSelectedIndex(subRecipe != nullptr);
    item.m_SubList->Fill<lobby::UI_Button_Ship_S_Fusion>(subSlots, Guard(this, &UIFusionPanelView::SetSlotCard));
    SetButtonState(subRecipe, *item.m_Button_Fusion, *item.m_Holder);
}

void UIFusionPanelView::SetSlotCard(lobby::UI_Button_Ship_S_Fusion& card, int slotIndex) {
    using State = lobby::UI_Button_Ship_S_Fusion::Page_State;
    const FusionDataItem& slot = *mFusionData.GetDataItemByIndex(slotIndex);
    const bool isBeingFilled = IsListOpen() && slotIndex == mSelectSlot && slot.FusionInfoRaw == mSelectFusionInfoRaw;
    card.m_ShipCard->SetCommonItemData(slot.GetNeedShipItemData());
    card.m_Candidate->SetSelectedIndex(mFusionData.IsHadShip(slot));
    // A chosen ship takes precedence over the filling mark. An id of 0 means that no ship is
    // chosen.
    card.m_State->SetSelectedPage(slot.SelectShipId != 0 ? State::chosen
                                  : isBeingFilled        ? State::filling
                                                         : State::empty);
    card.onClick.Set(this, [this, slotIndex] { OnItemClick(slotIndex); });
}

void UIFusionPanelView::SetButtonState(fusion_info_raw* recipe, ui::Button& button, ui::Graph& holder) {
    holder.SetVisible(false);
    // The button stays disabled without a recipe, which is what lets the click handler below
    // dereference it.
    button.SetEnabled(recipe && mFusionData.IsAvailableFusion(recipe->id));
    button.onClick.Set(this, [this, recipe, &holder] { Fuse(recipe->id, &holder); });
}

// --- The player's ships for a slot

bool UIFusionPanelView::IsListOpen() const {
    // The shown page is itself the record of whether the list is open, so there is no separate
    // flag to keep in step.
    return mMain->m_c1->SelectedIndex() == static_cast<int>(Layout::Page_c1::ships);
}

void UIFusionPanelView::ShowList(bool isOpen) {
    // The page must change before the redraw, because SetSlotCard asks IsListOpen whether to mark
    // the slot being filled.
    mMain->m_c1->SetSelectedPage(isOpen ? Layout::Page_c1::ships : Layout::Page_c1::tree);
    RefreshFusionInfo();
    if (isOpen) RefreshShipListPanel();
}

// Returns whether a list was open, so the caller can tell if there was anything to close.
bool UIFusionPanelView::CloseList() {
    if (!IsListOpen()) return false;
    ShowList(false);
    return true;
}

void UIFusionPanelView::OnItemClick(int slotIndex) {
    mSelectSlot = slotIndex;
    const FusionDataItem& slot = *mFusionData.GetDataItemByIndex(slotIndex);
    // The list opens only if the player has a ship for this slot. Otherwise it closes, and the
    // window with ways to get the ship opens instead.
    ShowList(mFusionData.IsHadShip(slot));
    if (IsListOpen()) return;
    UIWindowManager::Instance().ShowWindow<UIGetItemWindow>(
        Unguarded([needed = slot.GetNeedShipItemData()](UIGetItemWindow* ways) {
            ways->SetItemDatas({needed->ItemBaseData()}, OPType::Ship, true);
            ways->SetShipInfo(needed, {});
        }));
}

void UIFusionPanelView::RefreshShipListPanel() {
    mMain->m_ShipList->Fill<common::UI_Button_Ship_S_Multiply>(
        mFusionData.GetOwnShips(*mFusionData.GetDataItemByIndex(mSelectSlot)),
        Guard(this, &UIFusionPanelView::SetShipCell));
}

void UIFusionPanelView::SetShipCell(common::UI_Button_Ship_S_Multiply& cell, const Ship& ship) {
    cell.SetCommonItemData(ship);
    cell.SetCommonItemTipsType(CommonItemTipsType::None);
    const bool isChosen = mFusionData.IsSelectedShip(static_cast<int>(ship->Id()));
    // The order decides: a chosen ship shows as Normal even if it is training or locked, and
    // training takes precedence over locked.
    cell.SetStateType(isChosen                                                    ? ItemStateType::Normal
                      : Service<ShipTrainingService>().IsTrainingShip(ship->Id()) ? ItemStateType::Training
                      : IsInPvpFormation(ship->Id()) || IsShipLocked(ship->Id())  ? ItemStateType::Locked
                                                                                  : ItemStateType::Normal);
    cell.SetSelected(isChosen);
    cell.onClick.Set(this, [this, ship] { OnShipItemClick(ship); });
}

Task<> UIFusionPanelView::OnShipItemClick(Ship ship) {
    const int shipId = static_cast<int>(ship->Id());
    RefreshShipListPanel();  // the tap has toggled the card's tick, so show the actual selection again
    // A tap on a ship that is already chosen takes the choice back and ends here, with the list
    // still open.
    if (mFusionData.IsTryCancelShip(shipId)) co_return ShowList(true);
    // The slot is looked up at each use, because a reference held over the wait below could dangle
    // once the slots are rebuilt.
    const auto slot = [this]() -> FusionDataItem& { return *mFusionData.GetDataItemByIndex(mSelectSlot); };
    if (!slot().IsAvailableShip(*ship)) co_return UIFusionRequirementWindow::Show(ship, *slot().FusionNeedShipsRaw);
    const fusion_info_raw* recipe = mSelectFusionInfoRaw;
    const auto given = co_await PlayerGivesUpShip(ship, FusionNeed::Ignore);
    // The refusal is tested first, so a player who declined does not also get the message about an
    // ended recipe.
    if (!given || TellIfEnded(recipe)) co_return;
    slot().SelectShipId = shipId;
    // Remembers that the crews are to be saved, so that ShipsFor can list the ship without its
    // crews when fusing.
    slot().SavesCrews = given->crewsPrice.has_value();
    ShowList(true);
}

// Returns true, and shows a message, if the recipe has ended while the player was answering a question. In this case,
// another recipe has already been selected.
bool UIFusionPanelView::TellIfEnded(const fusion_info_raw* recipe) const {
    if (recipe == mSelectFusionInfoRaw) return false;
    Toast::ShowLocId("LOC_EVENT_FINISHED_TIPS");
    return true;
}

// --- Fusing

GivenUpShips UIFusionPanelView::ShipsFor(int recipeId) {
    GivenUpShips ships;
    // Leaves out slots of other recipes and slots whose ship GetShip does not find, so fusing a
    // sub-recipe touches only its own ships.
    for (const FusionDataItem& slot : mFusionData.Items())
        if (const auto ship = Service<ShipBagService>().GetShip(slot.SelectShipId);
            ship && slot.FusionInfoRaw->id == recipeId)
            ships.push_back(slot.SavesCrews ? GivenUpWithoutCrews(ship) : GivenUpShip{ship});
    return ships;
}

// Handles both the selected recipe and a sub-recipe. The price check, the player's consent, the
// preparation of the ships and the server's answer follow in this order, and a failure at one of
// them ends the task.
Task<> UIFusionPanelView::Fuse(int recipeId, Ref<ui::Graph> holder) {
    const fusion_info_raw& recipe = *fusion_info_raw::GetData(recipeId);
    const fusion_info_raw* root = mSelectFusionInfoRaw;
    // The ids and ships are gathered before the first wait, so the request covers the choice that
    // the player was asked about.
    const std::vector<int> shipIds = mFusionData.GetEatShips(recipeId);
    const GivenUpShips ships = ShipsFor(recipeId);
    const auto price = std::make_shared<UniversalItemData>(recipe.price_item, recipe.price_num);
    // This sum, with the price of saved crews, is what the player must afford and confirm.
    // MakeReadyForUse below gets the recipe's price alone, next to the ships.
    const auto withCrews = price + PriceOfSavedCrews(ships);
    if (CommonWithValueButtonController::TryShowResNotEnoughTips(withCrews)) co_return;
    if (!co_await PlayerAgrees(CommonMessageBoxData()
                                   .SetCostMessageBox("LOC_FUSION", "LOC_FUSION_CONFIRM_TIPS", withCrews, {})
                                   .SetConfirmButtonLocText("LOC_FUSION")) ||
        TellIfEnded(root))
        co_return;
    const auto locks = co_await MakeReadyForUse(ships, price);
    if (!locks) co_return;
    const auto answer =
        co_await AskServer(Service<ShipFusionService>().SendShipFusionReqMsg(recipe.id, root->id, shipIds));
    // Runs before the answer is tested, so the locks return after a failed request too.
    LockAgain(*locks);
    if (!answer) co_return;

    mMain->m_c1->SetSelectedPage(Layout::Page_c1::tree);
    // SetButtonState has hidden the holder. It becomes visible in the callback, once there is an
    // effect to show.
    ShowUIEffect(*holder, &recipe == root ? "FX_UIEffect_BlendUP" : "FX_UIEffect_BlendDown",
                 Guard(&*holder, [holder](SceneObject& effect) {
                     effect.SetActive(false);  // restarts an effect that has already played
                     effect.SetActive(true);
                     holder->SetVisible(true);
                 }));
    {
        const HandsOff watching;  // the player must not open a window over the result
        // The braces end the blocking before PresentShip, so it does not last into the
        // presentation of the ship.
        co_await RealSeconds(kBlendSeconds);
    }
    PresentShip(ProductOf(recipe));
}

void UIFusionPanelView::PresentShip(const Ship& ship) {
    // The refresh comes first: it lets go of the ships just used up and settles the selected
    // recipe, which the next line passes on.
    RefreshPanel();
    Service<ShipFusionService>().SetToShowFusion(true, mSelectFusionInfoRaw);
    // The view is saved before the portal hides and the presentation starts, so that it is the one
    // ResetSceneCamera returns to.
    SetSceneCameraInfo();
    Parent()->TransitionHide();
    GachaSummonPlay::Instance().Present({.fromType = ClaimShipFromType::None, .ship = ship, .isShipFusion = true});
}

void UIFusionPanelView::SetSceneCameraInfo() {
    const auto* scene = GachaSceneManager::Instance();
    // Without a scene, an earlier saved view is kept.
    if (!scene) return;
    const SceneObject& camera = scene->MainCamer->Owner();
    mSceneCamera = {camera.Position(), camera.LocalEulerAngles(), scene->MainCamer->fieldOfView};
}

void UIFusionPanelView::ResetSceneCamera() const {
    const auto* scene = GachaSceneManager::Instance();
    // Does nothing until SetSceneCameraInfo has saved a view. The saved view is not cleared here,
    // so it can be restored more than once.
    if (!scene || !mSceneCamera) return;
    scene->MainCamer->Owner().SetPosition(mSceneCamera->position);
    scene->MainCamer->Owner().SetLocalEulerAngles(mSceneCamera->angles);
    scene->MainCamer->fieldOfView = mSceneCamera->fieldOfView;
}
