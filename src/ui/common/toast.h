// A short message that comes over the screen and goes by itself:
//     Toast::ShowLocId("LOC_CANT_SELECT_MORE");
//     Toast().SetLocId("LOC_SHIP_ROAD_LOCKED_TIPS", ToastMessageBoxType::Warning, 3).Show();
#pragma once

#include "config/localization_manager.h"
#include "ui/framework/ui_window.h"

enum class ToastMessageBoxType { Warning, Success, Default };

struct Toast {
    static constexpr float DEFAULT_DURATION_TIME = 1.5f;

    std::string Message;
    ToastMessageBoxType MessageBoxType = ToastMessageBoxType::Default;
    float Duration = DEFAULT_DURATION_TIME;  // seconds

    Toast Set(std::string message, ToastMessageBoxType type = ToastMessageBoxType::Default,
              float duration = DEFAULT_DURATION_TIME) const {
        return {std::move(message), type, duration};
    }
    Toast SetLocId(const std::string& locId, ToastMessageBoxType type = ToastMessageBoxType::Default,
                   float duration = DEFAULT_DURATION_TIME) const {
        return Set(LocalizationManager::Instance().GetLocalizedStringInCommon(locId), type, duration);
    }
    template <class Table>
    Toast SetLocId(const std::string& locId, ToastMessageBoxType type = ToastMessageBoxType::Default,
                   float duration = DEFAULT_DURATION_TIME) const {
        return Set(LocalizationManager::Instance().GetLocalizedString<Table>(locId), type, duration);
    }
    void Show() const;

    static void ShowLocId(const std::string& locId) { Toast().SetLocId(locId).Show(); }
    template <class Table>
    static void ShowLocId(const std::string& locId) {
        Toast().SetLocId<Table>(locId).Show();
    }
};

// There is one: the next message takes the place of the one that is shown.
class UIToast : public UIWindow {
public:
    explicit UIToast(std::string url);
    void SetToast(const Toast& toast);

private:
    void OnShow() override;

    int mTimeId = 0;
};
