// A ship's crews, their bonuses to its attributes, and a preview of the bonuses with a candidate.
#pragma once

#include "items/crew_item_data.h"
#include "ui/framework/while_shown.h"

class ShipItemData;

struct ShipCrewViewModel {
    struct CrewSlotItemModel {
        bool IsAccessorySlot() const;

        int Slot = 0;
        std::shared_ptr<CrewItemData> Crew;  // null if the post is vacant
        bool IsLocked = false;
    };
    struct CrewAttributeItemModel {
        EnumShipInfoAttr AttrType{};
        int Type = 0;  // 0 for a fixed amount, 1 for a percentage of the ship's own value
        float Value = 0;
    };
    struct ShipAttributeItemModel {
        EnumShipInfoAttr AttrType{};
        int Type = 0;  // 0 for a number, above 0 for a percentage
        float Value = 0;
        float AdditionalAttr = 0;  // from the Great Hall, the raid rank and masteries
    };
    using Bonuses = std::vector<CrewAttributeItemModel>;

    std::shared_ptr<ShipItemData> Ship;  // null while the page is hidden
    std::vector<CrewSlotItemModel> CrewSlotList;
    std::vector<ShipAttributeItemModel> ShipAttributeItemModels;
    Bonuses CrewAttributeItemModels;
    std::shared_ptr<CrewItemData> Candidate;
    Bonuses CompareCrewAttributeItemModels;
    std::shared_ptr<CrewItemData> LastUpdateSlotCrew;
};

class ShipCrewViewProxy : public ViewProxy {
public:
    using ViewProxy::SetData;
    using ViewProxy::ViewProxy;
    using Slot = ShipCrewViewModel::CrewSlotItemModel;
    using Attribute = ShipCrewViewModel::ShipAttributeItemModel;

    Event<const std::vector<Slot>&> OnCrewSlotListUpdate;
    Event<> OnCrewAttrListUpdate;
    Event<int> OnCrewSelected;  // index of the slot that the player has just filled

    void SetData(const std::shared_ptr<ShipItemData>& ship);  // does nothing if the ship has not changed
    void OnHide() { mModel.Ship = nullptr; }
    void Refresh();
    const std::shared_ptr<ShipItemData>& Ship() const { return mModel.Ship; }
    const std::vector<Attribute>& ShipAttributeItemModels() const { return mModel.ShipAttributeItemModels; }
    const Slot* GetSlotItemModeAt(int index) const { return index < 0 ? nullptr : &mModel.CrewSlotList.at(index); }

    void SetCompareCrewItemData(std::shared_ptr<CrewItemData> crew);  // null removes the candidate
    bool IsExistCompareCrew() const { return !mModel.CompareCrewAttributeItemModels.empty(); }
    float GetSlotCrewAttributeValue(const Attribute& shipAttr) const;
    float GetCompareCrewAttributeValue(const Attribute& shipAttr) const;

private:
    void RegisterMessageOnShow() override;
    CrewList Aboard() const;
    void SetShipAttributes();
    void SetCrewSlot();
    ShipCrewViewModel::Bonuses BonusesOf(const CrewList& crews) const;
    void SelectedLastUpdateCrew();

    ShipCrewViewModel mModel;
};
