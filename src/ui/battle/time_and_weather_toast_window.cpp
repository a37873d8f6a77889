/*
 * Shows the current time of day and weather as two entries with icon, name and description. Set
 * fills them from the config rows. The window closes at the end of the battle or on a tap outside
 * its background, and such a tap may be cancelled so that it has no second effect.
 */
#include "ui/battle/time_and_weather_toast_window.h"

#include "battle/battle.h"
#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "config/time_info_raw.h"
#include "config/weather_info_raw.h"
#include "engine/ui/touches.h"
#include "framework/assets/asset_paths.h"
#include "ui/battle/UI_Btn_Weather.h"
#include "ui/common/UI_Time_Weather_Panel.h"
#include "ui/framework/ui_window_manager.h"

std::string UITimeAndWeatherToastWindow::IconOf(const time_info_raw& time) {
    return GlobalDefine::UI_DAYTIME_ICON_PREFXI + std::to_string(time.id);
}

// Uses weather_type, not the row's id, so rows of the same type share an icon.
std::string UITimeAndWeatherToastWindow::IconOf(const weather_info_raw& weather) {
    return GlobalDefine::UI_WEATHER_ICON_PREFXI + std::to_string(weather.weather_type);
}

UITimeAndWeatherToastWindow::UITimeAndWeatherToastWindow() = default;

void UITimeAndWeatherToastWindow::Set(const time_info_raw& time, const weather_info_raw& weather) {
    const auto show = [](common::UI_Time_Weather_Item& item, const auto& row) {
        item.m_icon_Weather->SetUrl(IconOf(row));
        item.m_Weather_Name->SetText(Loc<l_ship_skills_raw>(row.name));
        item.m_Weather_Desc->SetText(Loc<l_ship_skills_raw>(row.desc));
    };
    show(*mMain->m_Time, time);
    show(*mMain->m_Weather, weather);
}

void UITimeAndWeatherToastWindow::OnShow() {
    UIToastWindowBase::OnShow();
    // The hub is used only while a battle exists, so the window can also be shown without one.
    if (BattleManager::sInstance) Listen(Hub().OnBattleEndListener, [this] { Hide(); });
}

void UITimeAndWeatherToastWindow::OnBlankClicked(ui::EventContext& context) {
    if (mMain->m_Bg->Contains(context.position)) return;
    Hide();
    // Cancel the tap if it would attack a ship or open this window again.
    const ui::Button* button = ui::Button::Around(context.initiator);
    // A tap on any other button is left alone, so it closes the window and still presses that
    // button.
    if (!button || dynamic_cast<const battle::UI_Btn_Weather*>(button))
        ui::Touches::Instance().CancelClick(context.touchId);
}

WINDOW(UITimeAndWeatherToastWindow, .layer = UILayerOrder::POP)
