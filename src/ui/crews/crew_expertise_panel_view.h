// The expertise books in the bag, for one crew: first those for its minor attributes, then the others. The player can
// select a book that the crew can use.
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

    void SetCrew(const std::shared_ptr<CrewItemData>& crew);  // also clears the selection
    void RefreshGlyphStorage();  // keeps the selection if that book still exists and can be used
    const Book& SelectedCrewEnchantItemData() const { return mLastSelectCrewEnchantItem; }

private:
    enum class NoAvaEnchantType { NONE, STAR, ATTR_TYPE, ATTR_VALUE };  // why a book cannot be used

    struct CrewEnchantItem {
        Book ItemData;
        NoAvaEnchantType NoAva = NoAvaEnchantType::NONE;
    };
    struct CrewExpertiseItem {
        std::string AttrName;
        std::vector<CrewEnchantItem> EnchantItemDataList;
    };

    void SetGlyphStorage();
    void AddGroupsOfCrew(std::vector<Book>& books);  // moves them out of `books`
    void AddOtherGroups(std::vector<Book>& books);
    void ItemRenderer(lobby::UI_CrewExpertise_Item& row, const CrewExpertiseItem& group);
    void CrewEnchantItemClickCallback(const CrewEnchantItem& entry);
    void SetEnchantItemSelected(Book book);

    std::shared_ptr<CrewItemData> mCrewItemData;
    std::vector<CrewExpertiseItem> mCrewExpertiseItemList;
    Book mLastSelectCrewEnchantItem;
};
