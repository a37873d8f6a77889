/*
 * Shows one expertise book as a card and tells listeners through OnClose when the card has been
 * closed.
 */
#pragma once

#include "ui/framework/ui_view.h"

class CrewEnchantItemData;

namespace lobby {
class UI_CrewExpertise_Tips_Transition;
}

class UICrewExpertiseTipsView : public ViewOf<lobby::UI_CrewExpertise_Tips_Transition> {
public:
    Event<> OnClose;

    void SetCrewEnchant(const std::shared_ptr<CrewEnchantItemData>& item);
    void Close();

private:
    void Init() override;
};
