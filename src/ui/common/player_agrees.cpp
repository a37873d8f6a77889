#include "ui/common/player_agrees.h"

namespace {

// The box's callbacks own this object. If the box is closed or replaced without an answer, they are deleted, and the
// destructor answers false. The answer comes one frame later, because the code that closes the box is still running.
struct OpenQuestion {
    ~OpenQuestion() {
        Clock::Instance().frames.After(1, Unguarded([answer = answer] { answer(false); }));
    }
    Callback<void(bool)> answer;  // also called by the destructor, without effect if the player has already answered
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
