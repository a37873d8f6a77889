// A question or notice with a list of items. No screen uses it yet.
#pragma once

#include "items/item_list.h"
#include "ui/common/common_message_box.h"

namespace common {
class UI_Component_ItemMessageBox;
}

// ItemNotEnough changes only how the items look: it selects their style and turns resource titles
// red.
enum class MessageBoxSubType { Normal, ItemNotEnough };

// Describes one box as plain values. The long Set assigns the fields by position, so adding or
// moving a field here means changing that list too.
struct CommonItemMessageBox {
    std::string Title, Message, ConfirmButtonText, CancelButtonText;
    CommonMessageBoxType MessageBoxType = CommonMessageBoxType::Confirm;
    MessageBoxSubType SubType = MessageBoxSubType::Normal;
    // Cancel and the frame's close button both lead to onCancel.
    Callback<void()> onConfirm, onCancel;
    CommonItemList Items;

    // Replaces every field, including those set earlier, and returns the object so that Show can
    // be chained.
    CommonItemMessageBox& Set(std::string title, std::string message, CommonItemList items,
                              CommonMessageBoxType messageBoxType = CommonMessageBoxType::Confirm,
                              MessageBoxSubType subType = MessageBoxSubType::Normal, Callback<void()> onConfirm = {},
                              Callback<void()> onCancel = {});
    CommonItemMessageBox& Set(std::string title, std::string message, CommonItemList items,
                              CommonMessageBoxType messageBoxType, MessageBoxSubType subType,
                              Callback<void()> onConfirm, Callback<void()> onCancel, std::string confirmButtonText,
                              std::string cancelButtonText);
    CommonItemMessageBox& SetLocId(const std::string& titleLocId, const std::string& messageLocId, CommonItemList items,
                                   CommonMessageBoxType messageBoxType = CommonMessageBoxType::Confirm,
                                   MessageBoxSubType subType = MessageBoxSubType::Normal,
                                   Callback<void()> onConfirm = {}, Callback<void()> onCancel = {},
                                   const std::string& confirmButtonTextLocId = "LOC_CONFIRM",
                                   const std::string& cancelButtonTextLocId = "LOC_CANCEL");
    // Leaves the description unchanged, so it can be shown again.
    void Show() const;
};

// Displays one description at a time; a later Set replaces the texts, items and callbacks of the
// earlier one.
class UICommonItemMessageBox : public WindowOf<common::UI_Component_ItemMessageBox> {
public:
    void Set(const CommonItemMessageBox& box);

private:
    void Init() override;
    void SetItems();
    // Takes a reference into mBox and copies it before hiding the window.
    void Answer(const Callback<void()>& callback);

    // The window's own copy, independent of the object that Show was called on.
    CommonItemMessageBox mBox;
};
