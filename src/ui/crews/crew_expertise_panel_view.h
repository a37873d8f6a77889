// The books of expertise in the bag, for one crew: first those for its minor attributes, then the rest. One that the
// crew can learn from may be chosen.
#pragma once

#include "ui/framework/ui_view.h"

class CrewEnchantItemData;
class CrewItemData;

namespace lobby {
class UI_CrewExpertise_Item;
class UI_CrewExpertise_Panel;
}  // namespace lobby

class UICrewExpertisePanelView : public ViewOf<lobby::UI_CrewExpertise_Panel> {
public:
    using Book = std::shared_ptr<CrewEnchantItemData>;

    UICrewExpertisePanelView();

    Event<const Book&> OnCrewEnchantItemSelected;  // null for none

    void SetCrew(const std::shared_ptr<CrewItemData>& crew);  // no book is chosen then
    void RefreshGlyphStorage();                               // the choice stays while that book is there and of use
    const Book& SelectedCrewEnchantItemData() const { return mLastSelectCrewEnchantItem; }

private:
    enum class NoAvaEnchantType { NONE, STAR, ATTR_TYPE, ATTR_VALUE };  // why a book is of no use

    struct CrewEnchantItem {
        Book ItemData;
        NoAvaEnchantType NoAva = NoAvaEnchantType::NONE;
    };
    struct CrewExpertiseItem {
        std::string AttrName;
        std::vector<CrewEnchantItem> EnchantItemDataList;
    };

    void SetGlyphStorage();
    void AddGroupsOfCrew(std::vector<Book>& books);  // takes them out
    void AddOtherGroups(std::vector<Book>& books);
    void ItemRenderer(lobby::UI_CrewExpertise_Item& row, const CrewExpertiseItem& group);
    void CrewEnchantItemClickCallback(const CrewEnchantItem& entry);
    void SetEnchantItemSelected(Book book);

    std::shared_ptr<CrewItemData> mCrewItemData;
    std::vector<CrewExpertiseItem> mCrewExpertiseItemList;
    Book mLastSelectCrewEnchantItem;
};
