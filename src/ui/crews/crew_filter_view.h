// Filters the crew bag. Closing the panel clears the filter.
#pragma once

#include "services/crews/crew_filter_view_model.h"
#include "ui/framework/ui_view.h"

namespace ui {
class List;
}
namespace lobby {
class UI_CrewBag_Toggle;
class UI_CrewFilter_Attr;
class UI_CrewFilter_Main;
class UI_CrewFilter_RankAndRarity;
class UI_CrewFilter_SlotList;
}  // namespace lobby

class CrewFilterVewProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    const std::shared_ptr<CrewFilterViewModel>& Model() const { return mModel; }
    void Init() override;
    // Replaces the slot options, so the slot buttons must be rebuilt afterwards.
    void SetSlot(bool isAccessory);
    void ClearSelection();
    bool HasNewCrew(bool isAccessory) const;
    void SetEquipFilterEnable(bool enable) { mModel->EquipFilterEnable = enable; }

private:
    // The pointer is const, so the model is never exchanged and references to its option lists
    // stay valid as long as it lives.
    const std::shared_ptr<CrewFilterViewModel> mModel = std::make_shared<CrewFilterViewModel>();
};

class UICrewFilterView : public ViewOf<lobby::UI_CrewFilter_Main> {
public:
    Event<const std::shared_ptr<const CrewFilterViewModel>&> OnFilterChanged;  // null when the filter is cleared
    Event<> OnClose;

    // Call this before the panel is used for the other kind of bag; it doesn't raise
    // OnFilterChanged.
    void InitFilter(bool isAccessory);
    void Close();
    void UpdateRecentGetButtonRedPoint();
    void SetEquipButtonEnable(bool enable);

private:
    using Options = CrewFilterViewModel::Options;

    void Init() override;
    void OnHide() override;
    // For fixed buttons whose names list option values. BindOption instead names a button after
    // its single option.
    void BindNamedButtons(ui::List& buttons, Options& options);
    void BindOption(ui::Object& button, CrewFilterViewModel::Option& option);
    void ShowSlots();
    void ShowAttrTab(bool isMain);
    void OnEquipButtonClick();
    void SetSwitches(bool equipped, bool recent);
    // Listeners get the live model and not a snapshot: one that keeps the pointer also sees later
    // choices.
    void TellChange() { OnFilterChanged.Raise(mProxy->Model()); }

    CrewFilterVewProxy* mProxy = nullptr;
    lobby::UI_CrewFilter_SlotList* mSlotList = nullptr;
    lobby::UI_CrewFilter_RankAndRarity* mRankAndRarity = nullptr;
    lobby::UI_CrewFilter_Attr* mAttr = nullptr;
    lobby::UI_CrewBag_Toggle *mEquipButton = nullptr, *mRecentButton = nullptr;
    // Kept beside the model's own flag, which ClearSelection resets, so that OnHide can prepare
    // the panel for the same bag again.
    bool mIsAccessory = false;
};
