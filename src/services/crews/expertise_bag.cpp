/*
 * Picks the usable expertise books out of the item bag in display order, and tells whether a book
 * could raise an attribute that a crew has already learnt.
 */
#include "services/crews/expertise_bag.h"

#include <algorithm>

#include "config/change_attributes_raw.h"
#include "config/crew_enchant_info_raw.h"
#include "items/crew_attribute.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"

std::vector<std::shared_ptr<CrewEnchantItemData>> ExpertiseInBag() {
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    std::vector<std::shared_ptr<CrewEnchantItemData>> books;
    // Books without a config row are left out, so the sort below and CanImprove can read the row
    // unchecked.
    for (const auto& item : bag.GetItems(protocol::ITEM_TYPE_CrewEnchant))
        if (const auto book = std::dynamic_pointer_cast<CrewEnchantItemData>(item); book && book->CrewEnchantInfoRaw)
            books.push_back(book);
    // Negated stars put the better book first within a type: (1, -3) sorts before (1, -1).
    std::ranges::stable_sort(books, {},
                             [](const auto& book) { return std::pair(book->CrewEnchantInfoRaw->type, -book->Star()); });
    return books;
}

// Compares the values of the attributes, because a higher row id does not mean a higher value.
bool CanImprove(const CrewEnchantItemData& book, const CrewAttribute& learnt) {
    // A book with no best row improves nothing. If the learnt attribute has no row, any best value
    // counts as better; an equal value does not.
    const auto* best = change_attributes_raw::GetData(
        crew_enchant_info_raw::GetMaxAttrValue(book.Star(), book.CrewEnchantInfoRaw->attr_type));
    const auto* known = change_attributes_raw::GetData(learnt.ChangeAttrId);
    return best && (!known || known->value < best->value);
}
