// Lists of the crew bag: crews by set, accessories by nation, books of expertise by type.
#pragma once

#include <map>

#include "services/crews/crew_filter_view_model.h"

class CrewEnchantItemData;
class ShipItemData;
class UniversalItemData;
struct crews_set_info_raw;

enum class CrewItemStateType { Normal, Selected, Locked };  // Selected: the crew's card is open

struct CrewItemModel {
    std::shared_ptr<CrewItemData> Crew;
    CrewItemStateType StateType = CrewItemStateType::Normal;
    bool IsNew = false;
    bool IsSellSelected = false;
    int Price = 0;
};

struct CrewBagSetItemModel {
    crews_set_info_raw* CrewsSetInfoRaw = nullptr;  // row of the set's first bonus; null if the set has none
    int SetType = 0;
    std::string SetName;
    bool IsFold = false;
    std::vector<CrewItemModel> CrewList;
};

struct AccessoryBagNationItemModel {
    std::string NationName() const;  // empty if Nation is 0

    int Nation = 0;
    bool IsFold = false;
    bool IsCurrent = false;
    bool IsOtherFirst = false;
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
    std::shared_ptr<const CrewFilterViewModel> Filter;  // null if no filter is set
    CrewList Listed;
    bool IsFold = false;
    CrewList SellSelected;
    std::shared_ptr<UniversalItemData> SellPrice;  // total price of the crews marked for sale
};

struct CrewBagWindowModel {
    void BuildCrewList(const CrewService& service);
    void BuildAccessoryList(const CrewService& service);
    void BuildEnchantList(bool onlyNew);

    CrewBagPart& Part(bool isAccessory) { return isAccessory ? Accessories : Crews; }
    // Entries of all groups; valid until the next build of the list.
    std::vector<CrewItemModel*> Cells(bool isAccessory);
    CrewItemModel* FindCell(const CrewItemData& crew);
    std::vector<CrewEnchantItemModel*> CrewEnchantItemModelList();

    void ClearSelection(bool isAccessory);
    // Marks or unmarks all entries for sale, but never marks crews that are on ships.
    void SetSellSelection(bool isAccessory, bool isMarked);
    void UpdateSale(bool isAccessory);  // updates SellSelected and SellPrice from the marked entries
    bool IsAllSellSelected(bool isAccessory);

    std::shared_ptr<ShipItemData> Ship;
    CrewBagPart Crews, Accessories;
    std::vector<CrewBagSetItemModel> CrewBagSetItemModelList;
    // Accessories by nation, those for the nation of `Ship` first.
    std::vector<AccessoryBagNationItemModel> AccessoryBagNationItemModelList;
    // Accessories for all nations, grouped by set.
    std::vector<AccessoryBagNationItemModel> AccessoryBagUniversalItemModelList;
    std::vector<CrewEnchantSetItemModel> CrewEnchantSetItemModelList;
    bool IsCrewEnchantFold = false;
    std::map<int, bool> CrewEnchantSetItemModelFoldTemp;

private:
    std::vector<CrewItemModel> ListAnew(bool isAccessory, const CrewService& service);
};
