// A blinking sign for a weak network connection, shown for three seconds after each warning.
#pragma once

#include "base/singleton.h"
#include "base/tracked.h"

namespace common {
class UI_WifiBad;
}

class UIWifiWarningEffect : public Singleton<UIWifiWarningEffect>, public Tracked {
public:
    static constexpr double AUTO_HIDE_DELAY = 3;

    void Initialize();              // call once, after the package Common is loaded
    static void ShowWifiWarning();  // does nothing before Initialize
    void ShowWarning();
    void StopWarning();

private:
    void Blink();

    Ref<common::UI_WifiBad> mWarningEffect;
    double mStartTime = 0;
};
