#include "ui/common/player_agrees.h"

namespace {

// It lives in the box's callbacks. When the box forgets them uncalled, that is a no; with the next frame, since the box
// is busy with something else.
struct OpenQuestion {
    ~OpenQuestion() {
        Clock::Instance().frames.After(1, Unguarded([answer = answer] { answer(false); }));
    }
    Callback<void(bool)> answer;  // only its first call counts
};

}  // namespace

Task<bool> PlayerAgrees(const std::string& messageLocId, const std::string& titleLocId) {
    return PlayerAgrees(
        CommonMessageBoxData().SetLocId(titleLocId, messageLocId, CommonMessageBoxType::ConfirmOkAndCancel));
}

Task<bool> PlayerAgrees(CommonMessageBoxData box) {
    co_return co_await WaitFor<bool>([&](auto done) {
        const auto question = std::make_shared<OpenQuestion>();
        question->answer = done;
        CommonMessageBoxData shown = box;
        shown.onConfirm = Unguarded([question] { question->answer(true); });
        shown.onCancel = Unguarded([question] { question->answer(false); });
        shown.Show();
    });
}
