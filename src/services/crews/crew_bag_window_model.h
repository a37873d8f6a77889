// The three lists of the crew bag: crews by set, accessories by nation, books of expertise by type. Also knows which
// entries are selected, new, or marked for sale.
#pragma once

#include <map>

#include "services/crews/crew_filter_view_model.h"

class CrewEnchantItemData;
class ShipItemData;
class UniversalItemData;
struct crews_set_info_raw;

enum class CrewItemStateType { Normal, Selected, Locked };  // Selected: its card is open

struct CrewItemModel {
    std::shared_ptr<CrewItemData> Crew;
    CrewItemStateType StateType = CrewItemStateType::Normal;
    bool IsNew = false;
    bool IsSellSelected = false;
    int Price = 0;
};

struct CrewBagSetItemModel {
    crews_set_info_raw* CrewsSetInfoRaw = nullptr;  // the set's first tier; null if it has none
    int SetType = 0;
    std::string SetName;
    bool IsFold = false;
    std::vector<CrewItemModel> CrewList;
};

struct AccessoryBagNationItemModel {
    std::string NationName() const;  // empty for the placeholder of the other nations

    int Nation = 0;
    bool IsFold = false;
    bool IsCurrent = false;     // of the ship's nation
    bool IsOtherFirst = false;  // the first of the other groups
    bool IsFirstUniversal = false;
    std::vector<CrewItemModel> AccessoryList = {};
};

struct CrewEnchantItemModel {
    bool IsSellSelected() const { return SellNum > 0; }
    int64_t SellPrice() const;

    std::shared_ptr<CrewEnchantItemData> ItemData;
    bool IsNew = false;
    bool IsSelected = false;
    int SellNum = 0;
};

struct CrewEnchantSetItemModel {
    std::string Title;
    int Type = 0;
    bool IsFold = false;
    std::vector<CrewEnchantItemModel> ItemList = {};
};

// State of the list of crews or of accessories.
struct CrewBagPart {
    std::shared_ptr<const CrewFilterViewModel> Filter;  // null for none
    CrewList Listed;
    bool IsFold = false;  // of all groups
    CrewList SellSelected;
    std::shared_ptr<UniversalItemData> SellPrice;  // total price
};

struct CrewBagWindowModel {
    // These keep selections and marks of entries that are still listed. Sets also stay folded.
    void BuildCrewList(const CrewService& service);
    void BuildAccessoryList(const CrewService& service);
    void BuildEnchantList(bool onlyNew);

    CrewBagPart& Part(bool isAccessory) { return isAccessory ? Accessories : Crews; }
    std::vector<CrewItemModel*> Cells(bool isAccessory);  // of all groups; valid until the next build
    CrewItemModel* FindCell(const CrewItemData& crew);    // by its id
    std::vector<CrewEnchantItemModel*> CrewEnchantItemModelList();

    void ClearSelection(bool isAccessory);
    void SetSellSelection(bool isAccessory, bool isMarked);  // crews on ships can only be marked individually
    void UpdateSale(bool isAccessory);                       // updates list and price from the marks
    bool IsAllSellSelected(bool isAccessory);

    std::shared_ptr<ShipItemData> Ship;
    CrewBagPart Crews, Accessories;
    std::vector<CrewBagSetItemModel> CrewBagSetItemModelList;
    std::vector<AccessoryBagNationItemModel> AccessoryBagNationItemModelList;  // the ship's nation first; at least two
    std::vector<AccessoryBagNationItemModel> AccessoryBagUniversalItemModelList;  // for all nations, by set
    std::vector<CrewEnchantSetItemModel> CrewEnchantSetItemModelList;
    bool IsCrewEnchantFold = false;
    std::map<int, bool> CrewEnchantSetItemModelFoldTemp;  // by type

private:
    std::vector<CrewItemModel> ListAnew(bool isAccessory, const CrewService& service);
};
