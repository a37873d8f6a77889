// The forge makes crews of a selected set and star range from materials and money. Charms influence the result.
#pragma once

#include <map>

#include "base/task.h"
#include "ui/forge/forge_window_model.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

class Animator;

namespace lobby {
class UI_Forge_CharmSection;
class UI_Forge_CharmSlot;
class UI_Forge_Main;
class UI_Forge_MaterialSlot;
class UI_Forge_SetItem;
class UI_Forge_StarTab;
}  // namespace lobby

namespace protocol {
class CrewForgeAckMsg;
}

namespace ui {
class Graph;
}

class UIForgeWindow : public NavigationWindowOf<lobby::UI_Forge_Main>, public ICommonTopBar {
public:
    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

private:
    // A slot for a material or a charm.
    template <class Button>
    struct Slot {
        Button* button = nullptr;
        ui::Object* line = nullptr;
        ui::Graph* mergeHolder = nullptr;  // holds the effect that flies from the slot into the forge's box
        Ref<Animator> animator = {};
    };

    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnClickDeviceBackButton() override;  // closes the list of charms, or the window if the list is closed
    void InitForgeData();
    void InitSlots();

    // --- Sets and stars
    void UpdateSetList();
    void SetCrewSetItem(lobby::UI_Forge_SetItem& item, const ForgeMaterialModel& first);
    void OnListSetItemClick(const ForgeMaterialModel& first);
    void UpdateStarTab();
    void OnStarTabClick(int index);

    // --- Charms
    void UpdateCharmList();
    void SetCharmItem(lobby::UI_Forge_CharmSection& section, int type);
    void ShowChosenCharms();
    void ChooseCharm(int type, const forge_charm_info_raw* charm);  // null removes the charm of this type
    void OnListCharmItemClick(const ForgeCharmModel& charm);
    void OnForgeCharmItemClick(int index);
    void OnCharmCloseClick();
    void ClearCharmData();

    // --- Slots and price
    void UpdateForgeArea();
    void UpdateMaterialSlot(int index);
    void UpdateCharmSlot(int index);
    void UpdateForgePrice();
    void OnForgeMaterialItemClick(int index);
    void OnCraftOnceButtonClick();
    void OnCraftTenTimesButtonClick();
    void Craft(int times);
    Task<> SendCraft(int times);

    // --- In forge_effects.cpp
    static void CleanEffectHolder(ui::Graph& holder);
    void InitBoxEffect();
    void PlayBoxLightIdle();
    void PlayBoxLightClose();
    void PlayBoxIdle();
    void PlayBoxOpen();
    void AddGlowCircleEffect();
    void RemoveGlowCircleEffect();

    void InitMaterialItemEnoughEffect(int index);
    void RemoveMaterialItemEffect(int index);
    void PlayMaterialIdle(int index);
    void PlayMaterialClose(int index);
    void InitCharmItemEffect(int index);
    void RemoveCharmItemEffect(int index);
    void PlayCharmIdle(int index);
    void PlayCharmClose(int index);

    void AddMergeEffect(ui::Graph& holder, const ui::Object& slot);
    void RemoveMergeEffect();  // removes the flying effects of all slots
    void ChangeComponentVisibleOnCrafting(bool visible);
    void OnForgeSuccess(const protocol::CrewForgeAckMsg& answer);
    Task<> MergeIntoBox();
    Task<> PlayResult(protocol::CrewForgeAckMsg answer);
    void ShowResult(const protocol::CrewForgeAckMsg& answer);
    void Restore();

    std::vector<ForgeMaterialModel> mListSetModel;  // the first recipe of each set
    std::map<int, std::vector<ForgeMaterialModel>> mSortMaterialDict;
    std::vector<int> mCharmTypes;  // in the order of the panel's sections
    std::map<int, std::vector<ForgeCharmModel>> mSortCharmDict;

    std::array<lobby::UI_Forge_StarTab*, 3> mTabButtonList{};
    std::array<Slot<lobby::UI_Forge_MaterialSlot>, 3> mMaterialSlotList;
    std::array<Slot<lobby::UI_Forge_CharmSlot>, 4> mCharmSlotList;

    const std::vector<ForgeMaterialModel>* mCurrMaterialSet = nullptr;
    const ForgeMaterialModel* mCurrSelectedForgeItem = nullptr;
    int mCurrStarTabIndex = 0;                                 // 0 until a tab is selected; the first tab is 1
    std::map<int, const forge_charm_info_raw*> mChosenCharms;  // by charm type
    std::array<std::optional<ForgeMaterialModel>, 3> mMaterials;
    ForgeCharmSlots mCharms;
    bool isOnceCraftEnough = false, isTenCraftEnough = false;

    Ref<Animator> mBoxAnimator, mBoxLightAnimator;
    bool mIsCrafting = false;  // from the server's answer until the result is closed
};
