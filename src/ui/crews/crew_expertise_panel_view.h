// The expertise books in the bag: first those for the selected crew's minor attributes, then the others.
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

    Event<const Book&> OnCrewEnchantItemSelected;  // passes nullptr if the selection was cleared

    void SetCrew(const std::shared_ptr<CrewItemData>& crew);  // also clears the selection
    void RefreshGlyphStorage();                               // keeps the selected book if the crew can still use it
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
    void AddGroupsOfCrew(std::vector<Book>& books);
    void AddOtherGroups(std::vector<Book>& books);
    void ItemRenderer(lobby::UI_CrewExpertise_Item& row, const CrewExpertiseItem& group);
    void CrewEnchantItemClickCallback(const CrewEnchantItem& entry);
    void SetEnchantItemSelected(Book book);

    std::shared_ptr<CrewItemData> mCrewItemData;
    std::vector<CrewExpertiseItem> mCrewExpertiseItemList;
    Book mLastSelectCrewEnchantItem;
};
