// Selects a ship's skin and up to three flags. The stage shows a copy of the ship, to try on looks that the player does
// not own. Looks that they own are applied to the ship at once.
#pragma once

#include <array>

#include "base/task.h"
#include "rules/ship_flags.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/framework/window_scene.h"
#include "ui/lobby/common_top_bar.h"

class LobbyShipLoader;
class ShipCustomizationService;
class ShipItemData;
struct ship_skin_raw;

namespace lobby {
class UI_Customization_FlagItem;
class UI_Customization_FlagSlot;
class UI_Customization_Main;
class UI_Customization_SkinItem;
}  // namespace lobby

namespace protocol {
class ShipFlagChgAckMsg;
class ShipSkinChgAckMsg;
}  // namespace protocol

class UIShipCustomizationWindow : public NavigationWindowOf<lobby::UI_Customization_Main>,
                                  public ICommonTopBar,
                                  public WindowWithScene {
public:
    using Ship = std::shared_ptr<ShipItemData>;

    void SetShip(Ship ship);  // null lets the player choose one from a list

    std::string GetLoadSceneName() const override;
    void OnSceneLoaded(AdditiveSceneLoadTask*) override;
    LobbyCommonTopBar TopBar() override;
    void Back() override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void PlayFullScreen(bool fullScreen);

    // --- The ship
    void SelectLooksOfShip();
    void LoadModel(const Ship& ship);
    void DisposeModels();
    void InstallShipSkin();  // reloads the model with the selected looks
    void OnChangeShipClick();
    void RefreshShipList();

    // --- Drawing
    void SetUI();
    void SetSkinsData();
    void SetFlagsData();
    bool IsAvailableFlag(const ship_flag_raw& flag) const;
    void SetSkinItem(lobby::UI_Customization_SkinItem& item, const ship_skin_raw* skin);
    void SetFlagItem(lobby::UI_Customization_FlagItem& item, const ship_flag_raw* flag);
    void SetFlagSlot(lobby::UI_Customization_FlagSlot& slot, int index);
    void SetSkinOperation(const ship_skin_raw* skin);
    void SetFlagOperation(const ship_flag_raw* flag);
    template <class Row>
    void SetOperation(const Row& row, bool isOwned);

    // --- Taps
    void OnSkinSlotClick();
    void OnFlagSlotClick(int index);
    void OnSkinItemClick(int skinId);
    void OnFlagItemClick(int flagId);
    void OnJumpClick();

    // --- The server
    Task<> Buy();
    Task<> ChangeSkin();
    Task<> ChangeFlags();
    void OnChangeRefused();
    void OnShipSkinChg(const protocol::ShipSkinChgAckMsg& answer);
    void OnShipFlagChg(const protocol::ShipFlagChgAckMsg& answer);

    ShipCustomizationService* mShipCustomizationService = nullptr;
    Ship mShipItemData, mFakeShipItemData;
    Ref<LobbyShipLoader> mModel;
    std::vector<const ship_skin_raw*> mSkins;
    std::vector<const ship_flag_raw*> mFlags;  // flags for the selected slot
    std::string mJumpURL;
    bool mIsSelectedSkin = true, mIsFullScreen = false;

    // mSelected… are the looks that the player tries on, mAvailableSelected… those applied to the ship.
    int mSelectedSkin = 0, mAvailableSelectedSkin = 0, mShownSkin = 0;
    int mSelectedFlag = 0, mSelectedFlagSlot = 0;
    std::array<int, kFlagSlots> mAvailableSelectedFlags{};
};
