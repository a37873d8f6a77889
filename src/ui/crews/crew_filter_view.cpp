/*
 * Lets the player narrow the crew bag by slot, stars, rarity, attributes, equipped or recent
 * crews. The option buttons write their state into one CrewFilterViewModel, and TellChange then
 * hands that model to listeners. InitFilter prepares the panel for crews or accessories; hiding it
 * clears the choices, prepares it again and raises a null filter. Slot and attribute buttons hold
 * references to single options, so they must be bound again when their option list is replaced.
 */
#include "ui/crews/crew_filter_view.h"

#include <algorithm>
#include <sstream>

#include "config/crews_attr_type_raw.h"
#include "config/crews_info_raw.h"
#include "services/crews/crew_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_texts.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_CrewBag_Toggle.h"
#include "ui/lobby/UI_CrewFilter_Attr.h"
#include "ui/lobby/UI_CrewFilter_EquipAndNewest.h"
#include "ui/lobby/UI_CrewFilter_Main.h"
#include "ui/lobby/UI_CrewFilter_RankAndRarity.h"
#include "ui/lobby/UI_CrewFilter_SlotList.h"

namespace {

// Makes consecutive values starting at first: first 3 and count 4 give 3, 4, 5 and 6.
CrewFilterViewModel::Options NumberedOptions(int first, int count) {
    CrewFilterViewModel::Options options;
    for (int i = 0; i < count; ++i) options.push_back({first + i});
    return options;
}

CrewFilterViewModel::Options AttributeOptions(const std::vector<crews_attr_type_raw*>& rows) {
    CrewFilterViewModel::Options options;
    for (const crews_attr_type_raw* row : rows) options.push_back({row->attr_type_id});
    return options;
}

// Ties a position in the layout to a type, so a reordered layout fails in Need instead of binding
// the wrong part.
template <class Child>
Child* FixedItem(const ui::List& list, int index) {
    return &Need(dynamic_cast<Child*>(list.GetChildAt(index)), "a part of the crew filter");
}

}  // namespace

void CrewFilterVewProxy::Init() {
    mModel->StarItemModels = NumberedOptions(1, crews_info_raw::MaximumStars);
    mModel->RarityItemModels = NumberedOptions(1, crews_info_raw::HighestRarity);
    mModel->SlotItemModels = NumberedOptions(1, crews_info_raw::MaximumSlotCount);
    mModel->MainAttrItemModels = AttributeOptions(crews_attr_type_raw::MainAttrTypes);
    mModel->MinorAttrItemModels = AttributeOptions(crews_attr_type_raw::MinorAttrTypes);
}

void CrewFilterVewProxy::SetSlot(bool isAccessory) {
    // Accessory slots are numbered after the crew slots: with 6 crew slots and 4 accessory slots,
    // the options would be 7 to 10. The new options start unselected, and buttons bound to the old
    // ones must be replaced.
    mModel->SlotItemModels =
        isAccessory ? NumberedOptions(crews_info_raw::CrewSlotCount + 1, crews_info_raw::AccessorySlotCount)
                    : NumberedOptions(1, crews_info_raw::CrewSlotCount);
}

void CrewFilterVewProxy::ClearSelection() {
    CrewFilterViewModel& model = *mModel;
    // Changes the options in place, because button handlers refer to them. EquipFilterEnable is
    // not a choice of the player and keeps its value.
    for (auto* options : {&model.StarItemModels, &model.RarityItemModels, &model.SlotItemModels,
                          &model.MainAttrItemModels, &model.MinorAttrItemModels})
        for (auto& option : *options) option.IsSelected = false;
    model.IsAccessory = model.IsEquipSelected = model.IsRecentSelected = false;
}

bool CrewFilterVewProxy::HasNewCrew(bool isAccessory) const { return Service<CrewService>().HasNewCrew(isAccessory); }

void UICrewFilterView::Init() {
    mProxy = CreateProxy<CrewFilterVewProxy>();
    const ui::List& sections = *mMain->m_list;
    const ui::List& switches = *FixedItem<lobby::UI_CrewFilter_EquipAndNewest>(sections, 1)->m_list;
    mSlotList = FixedItem<lobby::UI_CrewFilter_SlotList>(sections, 0);
    mRankAndRarity = FixedItem<lobby::UI_CrewFilter_RankAndRarity>(sections, 2);
    mAttr = FixedItem<lobby::UI_CrewFilter_Attr>(sections, 3);
    mEquipButton = FixedItem<lobby::UI_CrewBag_Toggle>(switches, 0);
    mRecentButton = FixedItem<lobby::UI_CrewBag_Toggle>(switches, 1);

    mMain->m_Bg->m_Button_Close->onClick.Add(this, &UICrewFilterView::Close);
    mMain->m_Button_Help->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIHelpEquipmentWindow>(); });
    mEquipButton->onClick.Add(this, &UICrewFilterView::OnEquipButtonClick);
    mRecentButton->onClick.Add(this, [this] {
        SetSwitches(false, !mProxy->Model()->IsRecentSelected);
        TellChange();
    });
    mAttr->m_Button_Main->onClick.Add(this, [this] { ShowAttrTab(true); });
    mAttr->m_Button_Minor->onClick.Add(this, [this] { ShowAttrTab(false); });
}

// Expects cleared options: the star and rarity buttons are deselected here without touching their
// options. SetSlot must run before ShowSlots, which binds buttons to the new slot options. No
// change is reported to listeners.
void UICrewFilterView::InitFilter(bool isAccessory) {
    CrewFilterViewModel& model = *mProxy->Model();
    model.IsAccessory = mIsAccessory = isAccessory;
    mMain->m_c1->SetSelectedPage(isAccessory ? Layout::Page_c1::accessories : Layout::Page_c1::crews);
    mProxy->SetSlot(isAccessory);
    BindNamedButtons(*mRankAndRarity->m_StarList, model.StarItemModels);
    BindNamedButtons(*mRankAndRarity->m_RarityList, model.RarityItemModels);
    ShowSlots();
    ShowAttrTab(true);
    SetSwitches(false, false);
    UpdateRecentGetButtonRedPoint();
}

void UICrewFilterView::Close() {
    // OnClose follows at once, without waiting for a callback from the transition. The filter
    // itself is reset in OnHide.
    TransitionHide();
    OnClose.Raise();
}

void UICrewFilterView::OnHide() {
    mProxy->ClearSelection();
    // ClearSelection has also reset the model's IsAccessory, so the kind of bag is restored from
    // mIsAccessory.
    InitFilter(mIsAccessory);
    OnFilterChanged.Raise(nullptr);
}

// --- Options

void UICrewFilterView::BindNamedButtons(ui::List& buttons, Options& options) {
    for (ui::Object* child : buttons.Children()) {
        auto& button = dynamic_cast<ui::Button&>(*child);
        button.SetSelected(false);
        button.onClick.Add(this, [this, &button, &options] {
            // A button's name lists the values it stands for, separated by commas: "1,2" switches
            // the options 1 and 2 together. The text must match exactly, so "1, 2" with a space
            // would reach only option 1.
            std::istringstream values(button.Name());
            for (std::string value; std::getline(values, value, ',');)
                for (auto& option : options)
                    if (std::to_string(option.Value) == value) option.IsSelected = button.Selected();
            TellChange();
        });
    }
}

void UICrewFilterView::BindOption(ui::Object& item, CrewFilterViewModel::Option& option) {
    auto& button = dynamic_cast<ui::Button&>(item);
    button.SetName(std::to_string(option.Value));
    button.SetSelected(option.IsSelected);
    // Captures the option itself, not a copy, so the option has to outlive this binding.
    button.onClick.Add(this, [this, &button, &option] {
        option.IsSelected = button.Selected();
        TellChange();
    });
}

void UICrewFilterView::ShowSlots() {
    ui::List& list = *mSlotList->m_list;
    list.RemoveChildrenToPool();
    for (auto& option : mProxy->Model()->SlotItemModels) {
        ui::Object& button = *list.AddItemFromPool();
        button.SetSize(list.Height(), list.Height());
        button.SetIcon(CrewSlotIconUrl(option.Value));
        BindOption(button, option);
    }
}

// Both tab buttons are set explicitly, so clicking the open tab leaves it selected. Choices on the
// other tab survive, because they are kept in the options and not in the pooled buttons.
void UICrewFilterView::ShowAttrTab(bool isMain) {
    mAttr->m_Button_Main->SetSelected(isMain);
    mAttr->m_Button_Minor->SetSelected(!isMain);
    mAttr->m_list->RemoveChildrenToPool();
    for (auto& option : isMain ? mProxy->Model()->MainAttrItemModels : mProxy->Model()->MinorAttrItemModels) {
        ui::Object& button = *mAttr->m_list->AddItemFromPool();
        button.SetText(CrewAttribute::GetAttrTitle(option.Value));
        BindOption(button, option);
    }
}

// --- Two switches that exclude each other

void UICrewFilterView::SetSwitches(bool equipped, bool recent) {
    // Writes model and buttons together and raises no event, so InitFilter can use it silently.
    // Callers pass at most one true: with equipped on, a click on recent passes false and true,
    // and a second click turns both off.
    mProxy->Model()->IsEquipSelected = equipped;
    mProxy->Model()->IsRecentSelected = recent;
    mEquipButton->SetSelected(equipped);
    mRecentButton->SetSelected(recent);
}

void UICrewFilterView::OnEquipButtonClick() {
    const CrewFilterViewModel& model = *mProxy->Model();
    if (!model.EquipFilterEnable) {
        // Puts the button back to the model's state, in case the click has changed how it looks.
        mEquipButton->SetSelected(model.IsEquipSelected);
        return Toast::ShowLocId("LOC_CREW_FILTER_TIPS");
    }
    SetSwitches(!model.IsEquipSelected, false);
    TellChange();
}

void UICrewFilterView::SetEquipButtonEnable(bool enable) {
    mProxy->SetEquipFilterEnable(enable);
    // Graying is only the look. The refusal and its message come from OnEquipButtonClick.
    mEquipButton->SetGrayed(!enable);
}

void UICrewFilterView::UpdateRecentGetButtonRedPoint() {
    // The bool serves as the page index: 0 without new items, 1 with them. It depends on
    // mIsAccessory, which InitFilter therefore sets first.
    mRecentButton->m_c1->SetSelectedIndex(mProxy->HasNewCrew(mIsAccessory));
}
