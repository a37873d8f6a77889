#include "ui/modes/end_of_mode.h"

#include "ui/common/common_message_box.h"
#include "ui/framework/while_shown.h"

void LeaveWhenOver(WhileShown& window, int64_t secondsLeft, const std::string& textId, const Callback<void()>& leave) {
    window.After(secondsLeft * 1000, Unguarded([textId, leave] {
                     CommonMessageBoxData().SetLocId("", textId, CommonMessageBoxType::Confirm, leave).Show();
                 }));
}
