/*
 * Fills the siege's two tooltips and keeps them on the screen. Each SetData unpacks its parameter,
 * writes the texts and, if a target was given, has PlaceBeside put the panel next to it. The
 * resource tooltip builds its localisation keys from an enum value, while the tag tooltip gets
 * finished texts.
 */
#include "ui/siege/tips_windows.h"

#include "config/loc.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/UI_Component_FleetSiege_ResTips.h"
#include "ui/siege/UI_Component_FleetSiege_TagTips.h"

namespace {

// Gives the suffix of the localisation keys, which is not the enumerator's name: ReAttack leads to
// LOC_SIEGE_ITEM_REMATCH and LOC_SIEGE_ITEM_DESC_REMATCH.
const char* NameOf(FleetSiegeResource resource) {
    switch (resource) {
        case FleetSiegeResource::Defence: return "DEFEND";
        case FleetSiegeResource::Attack: return "ATTACK";
        case FleetSiegeResource::ReAttack: return "REMATCH";
    }
    return "";
}

}  // namespace

void PlaceBeside(ui::Object& panel, const ui::Object& target, const Vector2& point) {
    constexpr float kMargin = 16;  // minimum distance to the edges of the screen
    const ui::Component& room = *panel.Parent();
    const Vector2 place = room.StageToLocal(target.LocalToStage(point));
    // In a room 1000 wide, a panel 300 wide gets an x from 16 to 684, so a place at 900 becomes
    // 684. The outer max wins if the panel is too big, which keeps its top left corner visible.
    panel.SetPosition(std::max(kMargin, std::min(place.x, room.Width() - panel.Width() - kMargin)),
                      std::max(kMargin, std::min(place.y, room.Height() - panel.Height() - kMargin)));
}

void UIFleetSiegeResBarTipsWindow::Init() {
    UIWindow::Init();
    HideOnClick({&*mMain});
}

void UIFleetSiegeResBarTipsWindow::SetData(std::any data) {
    const auto param = std::any_cast<UIFleetSiegeResBarTipsWindowParam>(data);
    const std::string name = NameOf(param.resource);
    mMain->m_panel->m_name->SetText(Loc("LOC_SIEGE_ITEM_" + name));
    mMain->m_panel->m_desc->SetText(Loc("LOC_SIEGE_ITEM_DESC_" + name));
    if (param.target) PlaceBeside(*mMain->m_panel, *param.target, {0, param.target->Height() + 8});
}

void UIFleetSiegeTagTipsWindow::Init() {
    UIWindow::Init();
    HideOnClick({&*mMain});
}

void UIFleetSiegeTagTipsWindow::SetData(std::any data) {
    const auto param = std::any_cast<UIFleetSiegeTagTipsWindowParam>(data);
    mMain->m_panel->m_name->SetText(param.title);
    mMain->m_panel->m_desc->SetText(param.desc);
    mMain->m_panel->m_desc2->SetText(param.desc2);
    if (param.target) PlaceBeside(*mMain->m_panel, *param.target, {param.target->Width(), 0});
}

WINDOW(UIFleetSiegeResBarTipsWindow, .layer = UILayerOrder::POP)
WINDOW(UIFleetSiegeTagTipsWindow, .layer = UILayerOrder::POP)
