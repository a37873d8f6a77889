// A button that opens a list of texts to choose from. The component that it opens must have a child "list".
#pragma once

#include "engine/ui/button.h"

namespace ui {

class ComboBox : public Button {
public:
    ComboBox();
    void Dispose() override;

    const std::vector<std::string>& Items() const { return mItems; }
    void SetItems(std::vector<std::string> items);
    int SelectedIndex() const { return mSelected; }
    void SetSelectedIndex(int index);  // raises no event

    std::string dropDownUrl;
    bool IsOpen() const { return mDropDown != nullptr; }
    void Close();

private:
    void Open();

    std::vector<std::string> mItems;
    int mSelected = -1;
    Ref<Component> mDropDown;
};

}  // namespace ui
