/*
 * Fills a list with item buttons; the result of EmptyCells can be passed as the fillers of
 * FillItems.
 */
#pragma once

#include "engine/ui/list.h"
#include "items/item_list.h"
#include "ui/common/items/common_item_view.h"

void FillItems(ui::List& list, const CommonItemList& items, ItemStyleType style = ItemStyleType::Normal,
               CommonItemTipsType tips = CommonItemTipsType::Default, const ui::Fillers& fillers = {});

ui::Fillers EmptyCells(int atLeast, int multipleOf = 1);
