// Selects a blessing for a ship, with a tab for each type.
#pragma once

#include <unordered_set>

#include "ui/framework/ui_view.h"

namespace ui {
class Loader;
}

namespace lobby {
class UI_BlessingGroups;
class UI_BlessingList;
class UI_BlessingSelect;
}  // namespace lobby

class ShipItemData;
class UIShipBlessingInfoView;
struct ship_blessing_info_raw;

// The type tabs. Types that aren't enabled stay visible but locked.
class UIShipBlessingGroupView : public ViewOf<lobby::UI_BlessingGroups> {
public:
    void SetData(const ShipItemData& ship);
    void Reset();

    // Must be set before SetData, which calls it for the first selection.
    Callback<void(int type)> OnSelectedGroupChanged;

private:
    void Init() override;
    void OnTabClick();

    // In tab order, so that a tab's index finds its type.
    std::vector<int> mBlessingTypes;
    std::unordered_set<int> mEnabledBlessingTypes;
};

class UIShipBlessingListView : public ViewOf<lobby::UI_BlessingList> {
public:
    void SetData(const ShipItemData& ship, int type);
    void Reset();

    // Called from SetData as well as on clicks, but only for an enabled blessing.
    Callback<void(ship_blessing_info_raw*)> OnSelectedSkillChanged;

private:
    void Init() override;
    void OnEntryClick();

    // In the order of the list entries; Reset empties both together.
    std::vector<ship_blessing_info_raw*> mSelectedBlessingInfoList;
};

// Owns the selection and passes it between its three parts, which don't know each other.
class UIShipBlessingSelectView : public ViewOf<lobby::UI_BlessingSelect> {
public:
    static UIShipBlessingSelectView& CreateIn(ui::Loader& host, UIView& window);

    void SetData(std::shared_ptr<ShipItemData> ship);
    void Reset();

    // Cleared by Reset, so it must be set anew before the next confirm.
    Callback<void(ship_blessing_info_raw*)> OnBlessingSkillSelected;
    Callback<void()> onClose;

private:
    void Init() override;
    template <class View>
    View* AddPart(ui::Component* part);
    void OnSelectedGroupChanged(int type);
    void OnSelectedSkillItemClicked(ship_blessing_info_raw* blessing);
    void OnConfirmSelectedSkill() { OnFinalConfirmed(mSelectedBlessingInfoRaw); }
    void OnFinalConfirmed(ship_blessing_info_raw* blessing) { OnBlessingSkillSelected(blessing); }

    // Null after Reset. The callbacks of the parts dereference it, so SetData stores it first.
    std::shared_ptr<ShipItemData> mShipItemData;
    // 0 means no type has been selected since the last Reset.
    int mSelectedType = 0;
    ship_blessing_info_raw* mSelectedBlessingInfoRaw = nullptr;
    // The parts are created in Init, which must run before SetData or Reset.
    UIShipBlessingGroupView* mGroupView = nullptr;
    UIShipBlessingListView* mBlessingListView = nullptr;
    UIShipBlessingInfoView* mSkillInfoView = nullptr;
};
