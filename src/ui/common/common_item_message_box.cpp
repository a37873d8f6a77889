/*
 * Builds the description of an item box and shows it in a popup window. The Set and SetLocId
 * overloads all end in one assignment that replaces the whole description, and Show hands a copy
 * to the window. The window stores that copy, fills its texts, buttons and two item lists from it,
 * and reads the callbacks from it when a button is pressed.
 */
#include "ui/common/common_item_message_box.h"

#include "config/loc.h"
#include "items/common_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "ui/common/UI_Component_ItemMessageBox.h"
#include "ui/common/items/component_res.h"
#include "ui/common/items/fill_items.h"
#include "ui/framework/ui_window_manager.h"

CommonItemMessageBox& CommonItemMessageBox::Set(std::string title, std::string message, CommonItemList items,
                                                CommonMessageBoxType messageBoxType, MessageBoxSubType subType,
                                                Callback<void()> confirm, Callback<void()> cancel) {
    return Set(std::move(title), std::move(message), std::move(items), messageBoxType, subType, std::move(confirm),
               std::move(cancel), Loc("LOC_CONFIRM"), Loc("LOC_CANCEL"));
}

CommonItemMessageBox& CommonItemMessageBox::Set(std::string title, std::string message, CommonItemList items,
                                                CommonMessageBoxType messageBoxType, MessageBoxSubType subType,
                                                Callback<void()> confirm, Callback<void()> cancel,
                                                std::string confirmButtonText, std::string cancelButtonText) {
    // The values follow the order in which the struct declares its fields. Several neighbours
    // share a type, so swapping two of them would still compile but mix up texts or callbacks.
    return *this = {std::move(title),
                    std::move(message),
                    std::move(confirmButtonText),
                    std::move(cancelButtonText),
                    messageBoxType,
                    subType,
                    std::move(confirm),
                    std::move(cancel),
                    std::move(items)};
}

CommonItemMessageBox& CommonItemMessageBox::SetLocId(const std::string& titleLocId, const std::string& messageLocId,
                                                     CommonItemList items, CommonMessageBoxType messageBoxType,
                                                     MessageBoxSubType subType, Callback<void()> confirm,
                                                     Callback<void()> cancel, const std::string& confirmButtonTextLocId,
                                                     const std::string& cancelButtonTextLocId) {
    // An empty key gives an empty text, so a box can go without a title or message.
    return Set(LocOrEmpty(titleLocId), LocOrEmpty(messageLocId), std::move(items), messageBoxType, subType,
               std::move(confirm), std::move(cancel), LocOrEmpty(confirmButtonTextLocId),
               LocOrEmpty(cancelButtonTextLocId));
}

void CommonItemMessageBox::Show() const {
    // The box is captured by value, so a temporary description may be gone by the time the window
    // is ready.
    UIWindowManager::Instance().ShowWindow<UICommonItemMessageBox>(
        Unguarded([box = *this](UICommonItemMessageBox* window) { window->Set(box); }));
}

void UICommonItemMessageBox::Init() {
    UIWindow::Init();
    // The handlers look up mBox at the time of the click, so registering them once also serves
    // boxes set later.
    mMain->m_Confirm->onClick.Add(this, [this] { Answer(mBox.onConfirm); });
    mMain->m_Cancel->onClick.Add(this, [this] { Answer(mBox.onCancel); });
    mMain->m_Frame->m_Button_Close->onClick.Add(this, [this] { Answer(mBox.onCancel); });
}

void UICommonItemMessageBox::Answer(const Callback<void()>& callback) {
    // The parameter refers into mBox, which a new box overwrites. The copy keeps the callback
    // alive if it opens another item box while it runs.
    const Callback<void()> answer = callback;
    Hide();
    answer();
}

void UICommonItemMessageBox::Set(const CommonItemMessageBox& box) {
    mBox = box;
    mMain->m_Frame->m_title->SetText(box.Title);
    mMain->m_Message->SetText(box.Message);
    mMain->m_Confirm->SetVisible(Has(box.MessageBoxType, CommonMessageBoxType::Confirm));
    mMain->m_Confirm->SetText(box.ConfirmButtonText);
    mMain->m_Cancel->SetVisible(Has(box.MessageBoxType, CommonMessageBoxType::Cancel));
    mMain->m_Cancel->SetText(box.CancelButtonText);
    SetItems();
}

void UICommonItemMessageBox::SetItems() {
    const bool isShort = mBox.SubType == MessageBoxSubType::ItemNotEnough;
    CommonItemList things, resources;
    // Splits the items by type, keeping their order: of three items with one ITEM_TYPE_Res, two go
    // to things and one to resources. Entries must not be null.
    for (const auto& item : mBox.Items)
        (item->ItemType() == protocol::ITEM_TYPE_Res ? resources : things).push_back(item);
    FillItems(*mMain->m_ItemList, things, isShort ? ItemStyleType::ItemNotEnough : ItemStyleType::Normal);
    using Resource = common::UI_Component_Res;
    mMain->m_ResList->Fill<Resource>(
        resources, Unguarded([isShort](Resource& row, const auto& item) {
            row.SetCommonItemData(item);
            row.SetTitleColor(isShort ? Resource::TitleColor::Red : Resource::TitleColor::White);
        }));
    // Checked after both lists are filled, so that a list without entries is hidden.
    mMain->m_ItemList->SetVisible(mMain->m_ItemList->ChildCount() > 0);
    mMain->m_ResList->SetVisible(mMain->m_ResList->ChildCount() > 0);
}

WINDOW(UICommonItemMessageBox, .layer = UILayerOrder::POP, .blurred = true)
