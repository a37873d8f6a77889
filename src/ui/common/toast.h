// A short message that appears over the screen and disappears after a while:
//     Toast::ShowLocId("LOC_CANT_SELECT_MORE");
//     Toast().SetLocId("LOC_SHIP_ROAD_LOCKED_TIPS", ToastMessageBoxType::Warning, 3).Show();
#pragma once

#include "config/loc.h"
#include "ui/framework/ui_window.h"

namespace common {
class UI_Component_MessageTips_Transition;
}

enum class ToastMessageBoxType { Warning, Success, Default };

// Describes one toast before it is shown. Set and SetLocId leave the object as it is and return a
// new one, so a call whose result is dropped has no effect.
struct Toast {
    static constexpr float DEFAULT_DURATION_TIME = 1.5f;

    // The final text, already looked up. An id must go through SetLocId.
    std::string Message;
    ToastMessageBoxType MessageBoxType = ToastMessageBoxType::Default;
    float Duration = DEFAULT_DURATION_TIME;  // seconds

    // Replaces all three values and keeps nothing of the object it is called on: Toast().Set("a",
    // ToastMessageBoxType::Warning, 3).Set("b") has the type Default and lasts 1.5 seconds.
    Toast Set(std::string message, ToastMessageBoxType type = ToastMessageBoxType::Default,
              float duration = DEFAULT_DURATION_TIME) const {
        return {std::move(message), type, duration};
    }
    Toast SetLocId(const std::string& locId, ToastMessageBoxType type = ToastMessageBoxType::Default,
                   float duration = DEFAULT_DURATION_TIME) const {
        return Set(Loc(locId), type, duration);
    }
    // Looks the id up with Loc<Table>. The table can't be deduced from the arguments, so callers
    // must name it.
    template <class Table>
    Toast SetLocId(const std::string& locId, ToastMessageBoxType type = ToastMessageBoxType::Default,
                   float duration = DEFAULT_DURATION_TIME) const {
        return Set(Loc<Table>(locId), type, duration);
    }
    // UIToast is declared further down, so the body is in toast.cpp.
    void Show() const;

    static void ShowLocId(const std::string& locId) { Toast().SetLocId(locId).Show(); }
    template <class Table>
    static void ShowLocId(const std::string& locId) {
        Toast().SetLocId<Table>(locId).Show();
    }
};

// The next message replaces the previous one.
class UIToast : public WindowOf<common::UI_Component_MessageTips_Transition> {
public:
    using Type = ToastMessageBoxType;
    static constexpr float kUsual = Toast::DEFAULT_DURATION_TIME;

    // The other static functions of this class, and Toast::Show, all end here. Title and message
    // are both strings, so their order matters.
    static void Show(const std::string& title, const std::string& message, Type type, float duration);
    static void Show(const Toast& toast) { ShowMessage(toast.Message, toast.MessageBoxType, toast.Duration); }
    static void ShowMessage(const std::string& message, Type type = Type::Default, float duration = kUsual) {
        Show("", message, type, duration);
    }
    static void ShowLocId(const std::string& locId, Type type = Type::Default, float duration = kUsual) {
        // Toast does the lookup; the result then passes through ShowMessage, which adds the empty
        // title.
        Show(Toast().SetLocId(locId, type, duration));
    }
    static void ShowWarning(const std::string& message, float duration = kUsual) {
        ShowMessage(message, Type::Warning, duration);
    }
    static void ShowWarningLocId(const std::string& locId, float duration = kUsual) {
        ShowLocId(locId, Type::Warning, duration);
    }
    static void ShowSuccess(const std::string& message, float duration = kUsual) {
        ShowMessage(message, Type::Success, duration);
    }
    static void ShowSuccessLocId(const std::string& locId, float duration = kUsual) {
        ShowLocId(locId, Type::Success, duration);
    }

    UIToast();
    void SetMessage(const std::string& text);
    // Takes seconds and starts the countdown at once, so it must be called for each showing.
    void SetDuration(float duration);
    void SetTitle(const std::string&) {}  // toasts have no title
    void SetType(Type) {}                 // all types look the same

private:
    void OnShow() override;
};
