#include "engine/ui/combo_box.h"

#include "engine/ui/list.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"

namespace ui {

namespace {

constexpr int kMostLines = 10;  // maximum texts shown at once

}  // namespace

ComboBox::ComboBox() {
    onClick.Add(this, [this] { IsOpen() ? Close() : Open(); });
}

void ComboBox::Dispose() {
    Close();
    Button::Dispose();
}

void ComboBox::SetItems(std::vector<std::string> items) {
    Close();
    mItems = std::move(items);
    const int index = std::exchange(mSelected, -1);
    SetSelectedIndex(index < static_cast<int>(mItems.size()) ? index : -1);
}

void ComboBox::SetSelectedIndex(int index) {
    if (index < 0 || index >= static_cast<int>(mItems.size())) index = -1;
    mSelected = index;
    SetText(index < 0 ? "" : mItems[index]);
}

void ComboBox::Open() {
    auto* dropDown = CreateAs<Component>(dropDownUrl);
    auto* list = dropDown ? dynamic_cast<List*>(dropDown->GetChild("list")) : nullptr;
    if (!list) {
        LogError("The combo box {} has no list {}", Name(), dropDownUrl);
        if (dropDown) dropDown->Dispose();
        return;
    }
    mDropDown = dropDown;
    list->selection = Selection::One;
    list->renderer = Guard(this, [this](int index, Object& item) { item.SetText(mItems[index]); });
    list->SetItemCount(static_cast<int>(mItems.size()));
    list->SetSelectedIndex(mSelected);
    list->ResizeToFit(kMostLines);
    list->onItemClick.Add(this, [this, list](EventContext&) {
        const int chosen = list->SelectedIndex();
        Close();
        if (chosen == mSelected) return;
        SetSelectedIndex(chosen);
        onChanged.Raise();
    });

    // Place the list below the box, or above if there is no room.
    Component& root = Stage::Instance().Root();
    const Rect place = TransformRect(Bounds(), root);
    dropDown->SetSize({place.width, list->Height()});
    const bool fitsBelow = place.Bottom() + dropDown->Height() <= root.Height();
    dropDown->SetPosition(place.x, fitsBelow ? place.Bottom() : place.y - dropDown->Height());
    root.AddChild(dropDown);
    Touches::Instance().onBegin.Add(this, [this](EventContext& context) {
        if (!mDropDown || mDropDown->Contains(context.position) || Contains(context.position)) return;
        Touches::Instance().CancelClick(context.touchId);  // a tap outside only closes the list
        Close();
    });
    Stage::Instance().onBack.Add(this, [this](bool& isTaken) {
        isTaken |= IsOpen();
        Close();
    });
}

void ComboBox::Close() {
    if (mDropDown) mDropDown->Dispose();
    mDropDown = nullptr;
}

}  // namespace ui
