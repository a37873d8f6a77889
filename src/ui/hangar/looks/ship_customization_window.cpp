/*
 * Turns taps on skins and flags into a preview on the stage and, for looks the player owns, into a
 * request to the server. SetShip takes the ship and makes the copy, and the tap handlers then
 * change the selection and either reload the model from the copy or send the change. The server's
 * answers come back through the two service events, which write the new looks into the ship and
 * the copy, reload the model where needed and redraw. A refusal takes the selection and the copy
 * back to the ship's looks. SetUI draws from this state and changes none of the selected looks, so
 * handlers update the state first and call it last.
 */
#include "ui/hangar/looks/ship_customization_window.h"

#include "config/l_ships_raw.h"
#include "config/ship_flag_raw.h"
#include "config/ship_skin_raw.h"
#include "framework/assets/asset_paths.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "items/ship_customization_data.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_customization_service.h"
#include "services/hangar/ship_scene_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/ship_button_wrappers.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/own_ship_list.h"
#include "ui/hangar/ship_full_screen.h"
#include "ui/hangar/ship_on_stage.h"
#include "ui/hangar/ships_main_window.h"
#include "ui/lobby/UI_Customization_FlagItem.h"
#include "ui/lobby/UI_Customization_FlagSlot.h"
#include "ui/lobby/UI_Customization_Main.h"
#include "ui/lobby/UI_Customization_SkinItem.h"
#include "ui/lobby/lobby_ways.h"
#include "ui/raid/raid_window.h"

namespace {

using Access = lobby::UI_Customization_Operation::Page_c2;  // same values as access_type of skins and flags

std::string IconOf(const ship_skin_raw& skin) { return GlobalDefine::SHIP_CUSTOMIZATION_SKIN_ICON_PATH + skin.icon; }
std::string IconOf(const ship_flag_raw& flag) { return GlobalDefine::SHIP_CUSTOMIZATION_FLAG_ICON_PATH + flag.icon; }

// Takes skin rows and flag rows alike, since both have buy_item and buy_item_num. Each call makes
// a new object, so callers can hand it to a button without sharing it.
std::shared_ptr<UniversalItemData> PriceOf(const auto& row) {
    return std::make_shared<UniversalItemData>(row.buy_item, row.buy_item_num);
}

void ResetShipCamera() {
    if (auto* camera = LobbyShipCameraController::Instance()) camera->ResetCamera(0.5f);
}

}  // namespace

// Uses the same scene as the service reports for the player's ships, so the ship is dressed
// against the background that is in use.
std::string UIShipCustomizationWindow::GetLoadSceneName() const {
    return Service<ShipSceneService>().GetCurrentShipSceneName();
}

LobbyCommonTopBar UIShipCustomizationWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_SHIP_CUSTOMIZATION", Guard(this, &UIShipCustomizationWindow::Back));
}

void UIShipCustomizationWindow::Back() {
    // The first Back leaves full screen and keeps the window open. It takes a second one to leave
    // the window.
    if (mIsFullScreen) return PlayFullScreen(false);
    UINavigationWindow::Back();
    // The player may have picked another ship here, so the hangar gets the current one. This is
    // null if the list of ships was still open.
    if (auto* hangar = UIWindowManager::Instance().GetWindow<UIShipsMainWindow>()) hangar->SetShip(mShipItemData);
}

void UIShipCustomizationWindow::Init() {
    using Self = UIShipCustomizationWindow;
    UINavigationWindow::Init();
    mShipCustomizationService = ServiceManager::Instance().GetService<ShipCustomizationService>();
    // ChangeSkin and ChangeFlags do nothing when the server agrees. The new looks reach the window
    // through these two events.
    mShipCustomizationService->OnShipSkinChg.Add(this, &Self::OnShipSkinChg);
    mShipCustomizationService->OnShipFlagChg.Add(this, &Self::OnShipFlagChg);

    mMain->m_ShipName->m_Change->onClick.Add(this, &Self::OnChangeShipClick);
    mMain->m_BtnFullScreen->onClick.Add(this, [this] { PlayFullScreen(!mIsFullScreen); });
    mMain->m_CustomizationPanel->m_BtnSkinSlot->onClick.Add(this, &Self::OnSkinSlotClick);
    mMain->m_InfoItem->m_Operation->m_BtnJump->onClick.Add(this, &Self::OnJumpClick);
    // Buy is a coroutine and the click handler does not wait for it, so the window keeps reacting
    // to taps during the request.
    mMain->m_InfoItem->m_Operation->m_BtnBuy->AddClickListener(Guard(this, [this](ui::EventContext&) { Buy(); }));
    mMain->m_Ship_list->m_OrderButton->SetVisible(false);
    mMain->m_Ship_list->m_ShipOrder->onChanged.Add(this, &Self::RefreshShipList);
}

void UIShipCustomizationWindow::OnShow() {
    UINavigationWindow::OnShow();
    if (auto* camera = LobbyShipCameraController::Instance()) camera->SetShipCameraPosition(ShipCameraPosType::Middle);
    ShipOnStage::LetPlayerTurnHer(true);
}

// Loads the ship's model again when the player returns to this window, because OnHide has removed the model.
void UIShipCustomizationWindow::OnSceneLoaded(AdditiveSceneLoadTask*) {
    // Takes the copy and not the ship itself, so that a look being tried on is back on the stage
    // as well.
    if (Visible() && mFakeShipItemData && !mModel) LoadModel(mFakeShipItemData);
}

void UIShipCustomizationWindow::OnHide() {
    UINavigationWindow::OnHide();
    ShipOnStage::LetPlayerTurnHer(false);
    if (!mIsSelectedSkin) ResetShipCamera();  // leaves the close-up of the flag
    mShipCustomizationService->ClearNewSkins();
    // Needs mShipItemData, which stays set while the window is hidden, so that OnSceneLoaded can
    // load the model again later.
    DisposeModels();
}

void UIShipCustomizationWindow::PlayFullScreen(bool fullScreen) {
    mIsFullScreen = fullScreen;
    PlayShipFullScreen(*mMain->m_FullScreen, fullScreen);
}

// --- The ship

void UIShipCustomizationWindow::SetShip(Ship ship) {
    // Both pointers are set together, so a ship without a copy, or a copy without a ship, does not
    // occur. Other methods check one of them and use both.
    mShipItemData = std::move(ship);
    mFakeShipItemData = mShipItemData ? mShipItemData->Clone() : nullptr;
    if (mShipItemData) {
        // Must run before the model is loaded and the window drawn, because it fills the selection
        // that SetUI shows.
        SelectLooksOfShip();
        LoadModel(mShipItemData);
    } else {
        RefreshShipList();
    }
    ResetShipCamera();
    // Starting on the skins also makes the old flag list harmless: it is not drawn until a slot is
    // tapped, and with this set to true OnFlagSlotClick does not return early, so it refills the
    // list for the new ship.
    mIsSelectedSkin = true;
    SetSkinsData();
    SetUI();
}

void UIShipCustomizationWindow::SelectLooksOfShip() {
    // Overwrites the copy's looks with those the ship wears, which drops everything being tried
    // on. SetShip uses this for a new ship and OnChangeRefused to undo a change.
    const ShipCustomizationData& worn = Need(mShipItemData->CustomizationData(), "looks of a ship");
    *mFakeShipItemData->CustomizationData() = worn;
    mSelectedSkin = mAvailableSelectedSkin = worn.ShipSkinId();
    for (int slot = 0; slot < kFlagSlots; ++slot) mAvailableSelectedFlags[slot] = worn.GetFlagId(slot);
    // The selected slot is kept from before, so the selected flag has to be read from that slot.
    mSelectedFlag = mAvailableSelectedFlags[mSelectedFlagSlot];
}

void UIShipCustomizationWindow::LoadModel(const Ship& ship) {
    // Remembers which skin is on the stage, so that OnShipSkinChg can tell whether the answer
    // calls for a reload. Without a ship it is 0.
    mShownSkin = ship ? ship->CustomizationData()->ShipSkinId() : 0;
    // The model arrives through the callback, so mModel may not be set yet when this method
    // returns. OnFlagSlotClick checks for that.
    if (auto* models = LobbyShipManager::Current())
        models->LoadShip(ship, Guard(this, [this](LobbyShipLoader& loaded) { mModel = &loaded; }));
}

void UIShipCustomizationWindow::DisposeModels() {
    // The stage may show the ship itself, as after SetShip, or the copy, as after InstallShipSkin,
    // so both are removed.
    if (auto* models = LobbyShipManager::Current(); models && mShipItemData) {
        models->DisposedShip(mShipItemData.get(), false);
        models->DisposedShip(mFakeShipItemData.get(), false);
    }
}

void UIShipCustomizationWindow::InstallShipSkin() {
    auto* models = LobbyShipManager::Current();
    // An answer from the server can arrive while the window is hidden. The copy has its new looks
    // by then, and OnSceneLoaded loads it when the player returns.
    if (!models || !mFakeShipItemData || !Visible()) return;
    models->DisposedShip(mFakeShipItemData.get(), false);
    LoadModel(mFakeShipItemData);
}

void UIShipCustomizationWindow::OnChangeShipClick() {
    // Has to come before SetShip(nullptr), since DisposeModels needs the ship to know which models
    // to remove.
    DisposeModels();
    SetShip(nullptr);
    LoadModel(nullptr);
}

void UIShipCustomizationWindow::RefreshShipList() {
    lobby::UI_ShipList_Panel& panel = *mMain->m_Ship_list;
    FillShipOrders(*panel.m_ShipOrder);
    // The index is cast straight to the enum, so the entries of the box must stand in the order of
    // ShipsOrderType.
    const auto order = static_cast<ShipsOrderType>(panel.m_ShipOrder->SelectedIndex());
    panel.m_List_Item->ClearSelection();
    panel.m_List_Item->Fill<common::UI_Button_Ship_S_Multiply>(
        Service<ShipBagService>().GetAllShip(order),
        Guard(this, [this](common::UI_Button_Ship_S_Multiply& card, const Ship& ship) {
            ShowOwnShip(card, ship, ItemStateType::Normal);
            // The handler holds its own pointer to the ship, so the ship stays alive as long as
            // the card can be tapped.
            card.onClick.Add(this, [this, ship] { SetShip(ship); });
        }));
}

// --- Drawing

void UIShipCustomizationWindow::SetSkinsData() {
    // Lists the skins made for this ship. A hidden skin appears once the player owns it.
    mSkins.clear();
    if (!mShipItemData) return;
    for (const ship_skin_raw* skin : ship_skin_raw::GetDataList())
        if (skin->ship_id == mShipItemData->ShipCfgId() &&
            (!skin->ishide || mShipCustomizationService->IsOwnSkin(skin->id)))
            mSkins.push_back(skin);
}

void UIShipCustomizationWindow::SetFlagsData() {
    // Depends on mSelectedFlagSlot through IsAvailableFlag, so it must run again after each change
    // of slot.
    mFlags.clear();
    for (const ship_flag_raw* flag : ship_flag_raw::GetDataList())
        if (IsAvailableFlag(*flag)) mFlags.push_back(flag);
}

// A hidden flag is only available if the player owns it or it is made for this ship.
bool UIShipCustomizationWindow::IsAvailableFlag(const ship_flag_raw& flag) const {
    if (!mShipItemData) return true;
    // The flag must fit the ship and the slot in every case. A hidden flag with ship_limit 0 that
    // the player does not own is left out, while one with a ship_limit above 0 is listed even if
    // not owned.
    return FlagFits(flag, *mShipItemData->ShipInfoRaw(), mSelectedFlagSlot) &&
           (flag.ship_limit > 0 || !flag.ishide || mShipCustomizationService->IsOwnFlag(flag.id));
}

void UIShipCustomizationWindow::SetUI() {
    using Self = UIShipCustomizationWindow;
    // Without a ship the list of ships takes the place of the panels, and everything below would
    // need a ship.
    mMain->m_c2->SetSelectedPage(mShipItemData ? Layout::Page_c2::ship : Layout::Page_c2::list);
    if (!mShipItemData) return;
    mMain->m_ShipName->m_ShipInfoItem->SetData(*mShipItemData);
    mMain->m_ShipName->m_Button_Ship_S->SetCommonItemData(mShipItemData);

    lobby::UI_Customization_Panel& panel = *mMain->m_CustomizationPanel;
    // The slots show the applied looks, while the lists and the info panel follow the selected
    // ones. With skin 7 applied and 9 being tried on, the slot shows 7 and the list marks 9.
    const ship_skin_raw* worn = ship_skin_raw::GetData(mAvailableSelectedSkin);
    // A bool picks the page here and in the similar calls below: false is page 0 and true is page
    // 1.
    panel.m_BtnSkinSlot->m_chosen->SetSelectedIndex(mIsSelectedSkin);
    panel.m_BtnSkinSlot->m_c1->SetSelectedIndex(worn != nullptr);
    panel.m_BtnSkinSlot->m_DeflutIconLoader->SetUrl(GlobalDefine::SHIP_CUSTOMIZATION_SLOT_ICON_PATH +
                                                    std::string("Skin_Slot_1"));
    panel.m_BtnSkinSlot->m_EquipLoader->SetUrl(worn ? IconOf(*worn) : "");
    panel.m_BtnSkinSlot->m_Name->SetText(worn ? Loc<l_ships_raw>(worn->name) : "");
    // These numbers index mAvailableSelectedFlags in SetFlagSlot, so they must stay below
    // kFlagSlots.
    panel.m_ListFlagField->Fill<lobby::UI_Customization_FlagSlot>(std::array{0, 1, 2}, Guard(this, &Self::SetFlagSlot));

    mMain->m_c1->SetSelectedPage(mIsSelectedSkin ? Layout::Page_c1::skins : Layout::Page_c1::flags);
    if (mIsSelectedSkin) {
        mMain->m_Customization_Skin->m_c1->SetSelectedIndex(mSkins.empty());
        mMain->m_Customization_Skin->m_ItemList->Fill<lobby::UI_Customization_SkinItem>(
            mSkins, Guard(this, &Self::SetSkinItem));
        SetSkinOperation(ship_skin_raw::GetData(mSelectedSkin));
    } else {
        mMain->m_Customization_Flag->m_c1->SetSelectedIndex(mFlags.empty());
        mMain->m_Customization_Flag->m_ItemList->Fill<lobby::UI_Customization_FlagItem>(
            mFlags, Guard(this, &Self::SetFlagItem));
        SetFlagOperation(ship_flag_raw::GetData(mSelectedFlag));
    }
}

void UIShipCustomizationWindow::SetSkinItem(lobby::UI_Customization_SkinItem& item, const ship_skin_raw* skin) {
    using Mark = lobby::UI_Customization_SkinItem::Page_c2;
    const bool isOwned = mShipCustomizationService->IsOwnSkin(skin->id);
    // Compares with the ship and not the copy, so a skin that is being tried on is not marked as
    // worn.
    const bool isWorn = isOwned && mShipItemData && mShipItemData->CustomizationData()->IsEquiptSkin(skin->id);
    const bool isForSale = !isOwned && static_cast<Access>(skin->access_type) == Access::buy;
    item.m_icon->SetUrl(IconOf(*skin));
    item.m_Name->SetText(Loc<l_ships_raw>(skin->name));
    item.m_owned->SetSelectedIndex(isOwned);
    item.m_chosen->SetSelectedIndex(skin->id == mSelectedSkin);
    item.m_c1->SetSelectedIndex(isOwned && mShipCustomizationService->IsNewSkin(skin->id));
    // The mark for worn needs an owned skin and the price one that is not owned, so the two cannot
    // clash. A skin that is neither gets no mark.
    item.m_c2->SetSelectedPage(isWorn ? Mark::worn : isForSale ? Mark::price : Mark::none);
    if (isForSale) {
        item.m_currencyIcon->SetUrl(PriceOf(*skin)->SmallIconPath());
        item.m_Text_Amount->SetText(Utils::ToThousand(skin->buy_item_num));
    }
    item.onClick.Add(this, [this, skin] { OnSkinItemClick(skin->id); });
}

void UIShipCustomizationWindow::SetFlagItem(lobby::UI_Customization_FlagItem& item, const ship_flag_raw* flag) {
    const bool isOwned = mShipCustomizationService->IsOwnFlag(flag->id);
    item.m_icon->SetUrl(IconOf(*flag));
    item.m_Name->SetText(Loc<l_ships_raw>(flag->name));
    item.m_owned->SetSelectedIndex(isOwned);
    item.m_chosen->SetSelectedIndex(flag->id == mSelectedFlag);
    // A flag counts as worn in the selected slot alone. The same flag in another slot leaves this
    // mark off.
    item.m_c2->SetSelectedIndex(isOwned && mShipItemData &&
                                mShipItemData->CustomizationData()->IsEquiptFlag(mSelectedFlagSlot, flag->id));
    item.onClick.Add(this, [this, flag] { OnFlagItemClick(flag->id); });
}

void UIShipCustomizationWindow::SetFlagSlot(lobby::UI_Customization_FlagSlot& slot, int index) {
    const ship_flag_raw* flag = ship_flag_raw::GetData(mAvailableSelectedFlags[index]);
    slot.m_chosen->SetSelectedIndex(!mIsSelectedSkin && index == mSelectedFlagSlot);
    // Text keys and icon names count from 1 and the index from 0, so index 0 uses
    // LOC_CUSTOMIZATION_FLAG_SLOT_1.
    slot.m_title->SetText(Loc(fmt::format("LOC_CUSTOMIZATION_FLAG_SLOT_{}", index + 1)));
    slot.m_c1->SetSelectedIndex(flag != nullptr);
    slot.m_DeflutIconLoader->SetUrl(
        fmt::format("{}Flag_Slot_{}", GlobalDefine::SHIP_CUSTOMIZATION_SLOT_ICON_PATH, index + 1));
    slot.m_EquipLoader->SetUrl(flag ? IconOf(*flag) : "");
    slot.m_Name->SetText(flag ? Loc<l_ships_raw>(flag->name) : "");
    slot.onClick.Add(this, [this, index] { OnFlagSlotClick(index); });
}

template <class Row>
void UIShipCustomizationWindow::SetOperation(const Row& row, bool isOwned) {
    lobby::UI_Customization_Operation& operation = *mMain->m_InfoItem->m_Operation;
    mMain->m_InfoItem->m_Name->SetText(Loc<l_ships_raw>(row.name));
    operation.m_c1->SetSelectedIndex(!isOwned);
    // Negative types count as 0: a row with -1 is handled like one with 0. For types above
    // limited, the page and text are left as they are.
    const auto access = static_cast<Access>(std::max(row.access_type, 0));
    if (isOwned || access > Access::limited) return;
    operation.m_c2->SetSelectedPage(access);
    const std::string text = Loc(row.access_text);
    switch (access) {
        case Access::none: return operation.m_NotHasTips->SetText(text);
        case Access::limited: return operation.m_TimeliteTips->SetText(text);
        // The button's handler is added once in Init and gets no row, so the target is kept here
        // for OnJumpClick.
        case Access::jump: mJumpURL = row.jump; return operation.m_BtnJump->SetText(text);
        case Access::buy:
            operation.m_BtnBuy->SetText(text);
            operation.m_BtnBuy->SetUniversalItem(PriceOf(row));
            operation.m_BtnBuy->CheckUniversalItemEnough();
    }
}

void UIShipCustomizationWindow::SetSkinOperation(const ship_skin_raw* skin) {
    // A null row, as when no skin is selected, hides the whole panel. Otherwise it would keep the
    // details of the previous one.
    mMain->m_InfoItem->SetVisible(skin);
    if (!skin) return;
    mMain->m_InfoItem->m_c1->SetSelectedPage(lobby::UI_Customization_InfoItem::Page_c1::skin);
    SetOperation(*skin, mShipCustomizationService->IsOwnSkin(skin->id));
}

void UIShipCustomizationWindow::SetFlagOperation(const ship_flag_raw* flag) {
    mMain->m_InfoItem->SetVisible(flag);
    if (!flag) return;
    mMain->m_InfoItem->m_c1->SetSelectedPage(lobby::UI_Customization_InfoItem::Page_c1::flag);
    mMain->m_InfoItem->m_Desc->SetText(Loc<l_ships_raw>(flag->desc));
    SetOperation(*flag, mShipCustomizationService->IsOwnFlag(flag->id));
}

// --- Taps

void UIShipCustomizationWindow::OnSkinSlotClick() {
    // Sets the flag and tests its old value in one step. If skins were already shown, there is
    // nothing to redraw.
    if (std::exchange(mIsSelectedSkin, true)) return;
    ResetShipCamera();
    SetUI();
}

void UIShipCustomizationWindow::OnFlagSlotClick(int index) {
    if (!mIsSelectedSkin && index == mSelectedFlagSlot) return;
    mIsSelectedSkin = false;
    // Reads the copy, so a flag tried on earlier in this slot is selected again when the player
    // comes back to it.
    mSelectedFlag = mFakeShipItemData->CustomizationData()->GetFlagId(index);
    mSelectedFlagSlot = index;
    auto* camera = LobbyShipCameraController::Instance();
    // The camera moves if the model has loaded and has a point for this slot. Otherwise it stays
    // where it is, and the flag can still be chosen.
    if (const ShipConfig* model = mModel ? mModel->ShipConfig() : nullptr; model && camera) {
        const auto& points = model->AttachmentConfig.CustomizationFlagPoints;
        if (index < std::ssize(points) && points[index]) camera->SetFlagCamera(points[index]->Position());
    }
    // Must follow the change of mSelectedFlagSlot and precede SetUI, which draws mFlags.
    SetFlagsData();
    SetUI();
}

void UIShipCustomizationWindow::OnSkinItemClick(int skinId) {
    const bool isOwned = mShipCustomizationService->IsOwnSkin(skinId);
    if (isOwned) {
        // A second tap on an owned skin takes it off: with 7 selected, tapping 7 gives 0, and
        // tapping 8 gives 8.
        mSelectedSkin = mAvailableSelectedSkin = skinId == mSelectedSkin ? 0 : skinId;
        mShipCustomizationService->RemoveNewSkin(skinId);
    } else {
        // A skin that is not owned leaves the applied one alone. With 7 applied, tapping 9 selects
        // 9, and tapping 9 again goes back to 7.
        mSelectedSkin = skinId == mSelectedSkin ? mAvailableSelectedSkin : skinId;
    }
    mFakeShipItemData->CustomizationData()->SetShipSkinId(mSelectedSkin);
    // The model is reloaded when the answer arrives, so nothing is drawn yet. If the ship already
    // wears the skin, as when the player returns from a tried-on skin to their own, no request is
    // needed and the model is reloaded below.
    if (isOwned && !mShipItemData->CustomizationData()->IsEquiptSkin(mSelectedSkin)) {
        ChangeSkin();
        return;
    }
    InstallShipSkin();
    SetUI();
}

void UIShipCustomizationWindow::OnFlagItemClick(int flagId) {
    int& available = mAvailableSelectedFlags[mSelectedFlagSlot];
    if (mShipCustomizationService->IsOwnFlag(flagId)) {
        // Works like an owned skin: a second tap empties the slot. The copy is not changed here,
        // as OnShipFlagChg does that once the server agrees.
        mSelectedFlag = available = flagId == mSelectedFlag ? 0 : flagId;
        ChangeFlags();
        return;
    }
    // A second tap on a flag that is not owned goes back to the one applied in this slot, which
    // may be 0.
    mSelectedFlag = flagId == mSelectedFlag ? available : flagId;
    mFakeShipItemData->CustomizationData()->UpdateFlagId(mSelectedFlagSlot, mSelectedFlag);
    InstallShipSkin();
    SetUI();
}

void UIShipCustomizationWindow::OnJumpClick() {
    if (mJumpURL.empty()) return;
    LobbyWays::Open(mJumpURL, [](UIWindow* shown) {
        // If the way leads to UIPvpWindow, it is turned to its Tier page. Other windows stay as
        // they open.
        if (auto* raids = dynamic_cast<UIPvpWindow*>(shown)) raids->SetPageTable(UIPvpWindow::PageTableType::Tier);
    });
}

// --- The server

Task<> UIShipCustomizationWindow::Buy() {
    if (mIsSelectedSkin && mSelectedSkin > 0) {
        // If the purchase fails, the look stays on the stage and selected, so the player can try
        // again.
        if (!co_await AskServer(mShipCustomizationService->SendBuyShipSkinReqMsg(mSelectedSkin))) co_return;
        mAvailableSelectedSkin = mSelectedSkin;
        // A bought look is put on at once. The request is skipped if the ship already wears the
        // skin by then.
        if (!mShipItemData->CustomizationData()->IsEquiptSkin(mSelectedSkin)) ChangeSkin();
    } else if (!mIsSelectedSkin && mSelectedFlag > 0) {
        if (!co_await AskServer(mShipCustomizationService->SendBuyShipFlagReqMsg(mSelectedFlag))) co_return;
        mAvailableSelectedFlags[mSelectedFlagSlot] = mSelectedFlag;
        ChangeFlags();
    }
    SetUI();
}

Task<> UIShipCustomizationWindow::ChangeSkin() {
    const auto shipId = static_cast<uint32_t>(mShipItemData->Id());
    // Skin 0 asks the server to take the skin off.
    if (!co_await AskServer(mShipCustomizationService->SendShipSkinChgReqMsg(shipId, mAvailableSelectedSkin)))
        OnChangeRefused();
}

Task<> UIShipCustomizationWindow::ChangeFlags() {
    const auto shipId = static_cast<uint32_t>(mShipItemData->Id());
    // The request carries all slots, not just the changed one. It takes the applied flags, so a
    // flag that is merely tried on in another slot is not sent.
    const std::vector<int> flags(mAvailableSelectedFlags.begin(), mAvailableSelectedFlags.end());
    if (!co_await AskServer(mShipCustomizationService->SendShipFlagChgReqMsg(shipId, flags))) OnChangeRefused();
}

void UIShipCustomizationWindow::OnChangeRefused() {
    // Restores the selection and the copy first, because InstallShipSkin loads the model from the
    // copy.
    SelectLooksOfShip();
    InstallShipSkin();
    SetUI();
}

void UIShipCustomizationWindow::OnShipSkinChg(const protocol::ShipSkinChgAckMsg& answer) {
    // Refusals are left to ChangeSkin, which restores the old looks.
    if (answer.ret() != protocol::RcOk) return;
    if (mShipItemData && mShipItemData->Id() == answer.ship_id())
        for (const Ship& ship : {mShipItemData, mFakeShipItemData})
            ship->CustomizationData()->SetShipSkinId(static_cast<int>(answer.skin_id()));
    // The copy may already be on the stage with this skin, for example when the player bought the
    // one they were trying on. Then the reload is skipped.
    if (mShownSkin != static_cast<int>(answer.skin_id())) InstallShipSkin();
    SetUI();
}

void UIShipCustomizationWindow::OnShipFlagChg(const protocol::ShipFlagChgAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return;
    if (mShipItemData && mShipItemData->Id() == answer.ship_id()) {
        ShipCustomizationData& worn = *mShipItemData->CustomizationData();
        worn.UpdateFlagIds({answer.flags().begin(), answer.flags().end()});
        // The ship takes all flags from the answer but the copy just the selected slot, so flags
        // being tried on in the other slots stay on the model.
        mFakeShipItemData->CustomizationData()->UpdateFlagId(mSelectedFlagSlot, worn.GetFlagId(mSelectedFlagSlot));
    }
    InstallShipSkin();
    SetUI();
}

WINDOW(UIShipCustomizationWindow)
