#include "ui/common/common_item_message_box.h"

#include "engine/ui/list.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/texts.h"
#include "items/common_item_data.h"
#include "protocol/battle/battle_team.pb.h"
#include "ui/common/UI_Button_Brass.h"
#include "ui/common/UI_Button_Close.h"
#include "ui/common/UI_Button_Common.h"
#include "ui/common/UI_Component_ItemMessageBox.h"
#include "ui/common/UI_Panel.h"
#include "ui/common/items/component_res.h"
#include "ui/framework/ui_window_manager.h"

CommonItemMessageBox& CommonItemMessageBox::Set(std::string title, std::string message, CommonItemList items,
                                                CommonMessageBoxType messageBoxType, MessageBoxSubType subType,
                                                Callback<void()> confirm, Callback<void()> cancel) {
    *this = {std::move(title), std::move(message), "LOC_CONFIRM",     "LOC_CANCEL",    messageBoxType,
             subType,          std::move(confirm), std::move(cancel), std::move(items)};
    return *this;
}

CommonItemMessageBox& CommonItemMessageBox::SetLocId(const std::string& titleLocId, const std::string& messageLocId,
                                                     CommonItemList items, CommonMessageBoxType messageBoxType,
                                                     MessageBoxSubType subType, Callback<void()> confirm,
                                                     Callback<void()> cancel, const std::string& confirmButtonTextLocId,
                                                     const std::string& cancelButtonTextLocId) {
    Set(titleLocId, messageLocId, std::move(items), messageBoxType, subType, std::move(confirm), std::move(cancel));
    ConfirmButtonText = confirmButtonTextLocId;
    CancelButtonText = cancelButtonTextLocId;
    return *this;
}

void CommonItemMessageBox::Show() const {
    UIWindowManager::Instance().ShowWindow<UICommonItemMessageBox>(
        {}, Unguarded([box = *this](UICommonItemMessageBox* window) { window->Set(box); }));
}

void UICommonItemMessageBox::Init() {
    UIWindow::Init();
    mMain = GetComponent<common::UI_Component_ItemMessageBox>();
    mMain->m_Confirm->onClick.Add(this, [this] { Answer(mBox.onConfirm); });
    mMain->m_Cancel->onClick.Add(this, [this] { Answer(mBox.onCancel); });
    mMain->m_Frame->m_CloseButton->onClick.Add(this, [this] { Answer(mBox.onCancel); });
}

void UICommonItemMessageBox::Answer(const Callback<void()>& callback) {
    const Callback<void()> answer = callback;
    Hide();
    answer();
}

void UICommonItemMessageBox::Set(const CommonItemMessageBox& box) {
    mBox = box;
    ui::SetAuthoredText(*mMain->m_Frame, box.Title);
    ui::SetAuthoredText(*mMain->m_Message, box.Message);
    mMain->m_Confirm->SetVisible(Has(box.MessageBoxType, CommonMessageBoxType::Confirm));
    ui::SetAuthoredText(*mMain->m_Confirm, box.ConfirmButtonText);
    mMain->m_Cancel->SetVisible(Has(box.MessageBoxType, CommonMessageBoxType::Cancel));
    ui::SetAuthoredText(*mMain->m_Cancel, box.CancelButtonText);
    SetItems();
}

// Resources have a list of their own below the other things.
void UICommonItemMessageBox::SetItems() {
    const bool isShort = mBox.SubType == MessageBoxSubType::ItemNotEnough;
    mMain->m_ItemList->RemoveChildrenToPool();
    mMain->m_ResList->RemoveChildrenToPool();
    for (const auto& item : mBox.Items) {
        if (item->ItemType() == protocol::ITEM_TYPE_Res) {
            auto* resource = dynamic_cast<common::UI_Component_Res*>(mMain->m_ResList->AddItemFromPool());
            resource->SetCommonItemData(item);
            resource->SetTitleColor(isShort ? common::UI_Component_Res::TitleColor::Red
                                            : common::UI_Component_Res::TitleColor::White);
        } else if (auto* view =
                       dynamic_cast<ICommonItemView*>(mMain->m_ItemList->AddItemFromPool(item->CommonItemViewUrl()))) {
            view->SetCommonItemData(item);
            view->SetStyleType(isShort ? ItemStyleType::ItemNotEnough : ItemStyleType::Normal);
        }
    }
    mMain->m_ItemList->SetVisible(mMain->m_ItemList->ChildCount() > 0);
    mMain->m_ResList->SetVisible(mMain->m_ResList->ChildCount() > 0);
}
