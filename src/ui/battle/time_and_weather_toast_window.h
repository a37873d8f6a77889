/*
 * Declares the toast window for time of day and weather. The static IconOf overloads need no
 * window, so other views can ask for the same icons.
 */
#pragma once

#include "ui/common/ui_toast_window_base.h"

struct time_info_raw;
struct weather_info_raw;

namespace common {
class UI_Time_Weather_Panel;
}

class UITimeAndWeatherToastWindow : public WindowOf<common::UI_Time_Weather_Panel, UIToastWindowBase> {
public:
    static std::string IconOf(const time_info_raw& time);
    static std::string IconOf(const weather_info_raw& weather);

    UITimeAndWeatherToastWindow();
    void Set(const time_info_raw& time, const weather_info_raw& weather);

private:
    void OnShow() override;
    void OnBlankClicked(ui::EventContext& context) override;
};
