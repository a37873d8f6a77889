/*
 * Keeps the player's tutorial progress in mData and tells the server when a tutorial starts or
 * finishes. Login fills mData, and a later notice replaces the list of open ids; the queries read
 * it, some of them together with the config rows. Starting or finishing changes mData before the
 * request goes out, so the queries reflect the step without waiting for the server. HandOver then
 * passes the answer, or an error in its place, to the caller's callback.
 */
#include "services/tutorial/tutorial_service.h"

#include <fmt/ranges.h>
#include <algorithm>

#include "config/tutorial_raw.h"
#include "engine/ui/packages.h"
#include "protocol/player/login.pb.h"
#include "protocol/player/tutorial.pb.h"
#include "services/player_waits.h"
#include "services/service_manager.h"

namespace {

// Both parameters are taken by value, so they live in the coroutine while it is suspended, after
// the sending method has returned. The reply goes through WhilePlayerWaits only if there is a
// callback.
template <class Answer>
Task<> HandOver(Reply<Answer> reply, Callback<void(const Answer&)> callback) {
    std::optional<Answer> answer = co_await (callback ? WhilePlayerWaits(std::move(reply)) : reply);
    // A missing answer is replaced by one that carries RcErr, so *answer is valid below in both
    // cases.
    if (!answer) answer.emplace().set_ret(protocol::RcErr);
    callback(*answer);
}

}  // namespace

tutorial_raw* FirstTutorialOfType(protocol::TutorialType type) {
    for (tutorial_raw* row : tutorial_raw::GetDataList())
        if (row->type == type) return row;
    return nullptr;
}

// Only the row's page is normalized here, so url must already be in normalized form to match. A
// row without a page matches no url.
bool IsTriggeredByPage(const tutorial_raw& row, const std::string& url) {
    return !row.trigger_page_url.empty() && ui::Packages::Instance().NormalizeUrl(row.trigger_page_url) == url;
}

void TutorialService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    const protocol::RoleInfo& role = answer.base_info().role();
    mData.CurrentTutorialId = role.tutorial_id();
    // assign() replaces the old contents, so no ids from an earlier login remain.
    mData.CompletedTutorials.assign(role.tutorial_finishs().begin(), role.tutorial_finishs().end());
    mData.OpenTutorials.assign(role.tutorial_opens().begin(), role.tutorial_opens().end());
    LogInfo("Current tutorial: {} finished tutorial: {} open tutorial: {}", mData.CurrentTutorialId,
            mData.CompletedTutorials, mData.OpenTutorials);
}

void TutorialService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&TutorialService::OnOpenTutoriallistNtfMsg);
    RegisterOnMessageReceived(&TutorialService::OnStartTutorialIdAckMsg);
    RegisterOnMessageReceived(&TutorialService::OnFinishTutorialIdAckMsg);
}

// --- State

bool TutorialService::IsTutorialCompleted(protocol::TutorialType type) const {
    // Only the first row of the type counts here, whereas IsCanTriggerTutorial() accepts any row
    // of the type.
    const tutorial_raw* row = FirstTutorialOfType(type);
    return !row || IsTutorialCompleted(row->id);
}

bool TutorialService::IsTutorialCompleted(int tutorialId) const {
    return std::ranges::count(mData.CompletedTutorials, tutorialId) > 0;
}

bool TutorialService::IsAvaTriggerTutorial() const {
    return mData.CurrentTutorialId > 0 || !mData.OpenTutorials.empty();
}

bool TutorialService::IsAvaTriggerTutorial(const std::string& url) const {
    const auto isTriggered = [&](int id) {
        // An id from the server that has no config row is treated as not triggered.
        const tutorial_raw* row = tutorial_raw::GetData(id);
        return row && IsTriggeredByPage(*row, url);
    };
    return (mData.CurrentTutorialId > 0 && isTriggered(mData.CurrentTutorialId)) ||
           std::ranges::any_of(mData.OpenTutorials, isTriggered);
}

bool TutorialService::IsCanTriggerTutorial(protocol::TutorialType type) const {
    return std::ranges::any_of(tutorial_raw::GetDataList(), [&](const tutorial_raw* row) {
        return row->type == type && IsCanTriggerTutorial(row->id);
    });
}

bool TutorialService::IsCanTriggerTutorial(int tutorialId) const {
    return std::ranges::count(mData.OpenTutorials, tutorialId) > 0 && tutorial_raw::GetData(tutorialId);
}

// The current tutorial takes precedence over the open ones, which count in the server's order.
// With no current tutorial and open ids 7 and 9 the result is 7; with nothing open either it is 0.
int TutorialService::GetCurrentAvaTriggerTutorialId() const {
    if (mData.CurrentTutorialId > 0) return mData.CurrentTutorialId;
    return mData.OpenTutorials.empty() ? 0 : mData.OpenTutorials.front();
}

void TutorialService::OnOpenTutoriallistNtfMsg(const protocol::OpenTutoriallistNtfMsg& notice) {
    // The notice carries the whole list, not additions: ids missing from it are no longer open.
    // The event comes last so that its listeners see the new list.
    mData.OpenTutorials.assign(notice.tutorial_id().begin(), notice.tutorial_id().end());
    LogInfo("Open tutorial list update: {}", mData.OpenTutorials);
    OnNewTutorialOpen.Raise();
}

// --- Requests

void TutorialService::SendStartTutorialIdMsg(int tutorialId,
                                             Callback<void(const protocol::StartTutorialIdAckMsg&)> callback) {
    // Set before sending, and not taken back if the answer is an error. The id stays in
    // OpenTutorials until MarkCompleted() removes it.
    mData.CurrentTutorialId = tutorialId;
    protocol::StartTutorialIdMsg request;
    request.set_tutorial_id(tutorialId);
    HandOver(SendUntilAnswered<protocol::StartTutorialIdAckMsg>(request), std::move(callback));
}

void TutorialService::OnStartTutorialIdAckMsg(const protocol::StartTutorialIdAckMsg&) {
    LogInfo("Receive start tutorial ack.");
}

void TutorialService::SendFinishTutorialIdMsg(int tutorialId, FinishCallback callback) {
    // A completed tutorial causes no request; the callback gets a default-constructed answer.
    if (IsTutorialCompleted(tutorialId)) return callback({});
    // Marking before sending makes a second call for the same id end at the check above instead of
    // sending again.
    MarkCompleted(tutorialId);
    if (tutorialId == mData.CurrentTutorialId) mData.CurrentTutorialId = 0;
    protocol::FinishTutorialIdMsg request;
    request.set_tutorial_id(tutorialId);
    HandOver(SendUntilAnswered<protocol::FinishTutorialIdAckMsg>(request), std::move(callback));
}

void TutorialService::SendFinishCurrentTutorialIdMsg(FinishCallback callback) {
    // The id is passed by value, so the request keeps it even though the callee resets
    // CurrentTutorialId to 0.
    SendFinishTutorialIdMsg(mData.CurrentTutorialId, std::move(callback));
}

void TutorialService::OnFinishTutorialIdAckMsg(const protocol::FinishTutorialIdAckMsg& answer) {
    LogInfo("Receive finish tutorial ack id = {}.", answer.tutorial_id());
    MarkCompleted(answer.tutorial_id());
}

// Can be repeated for the same id, as happens when the answer follows SendFinishTutorialIdMsg().
// With open ids 3 and 4 and completed id 1, marking 3 leaves 4 open and 1 and 3 completed; marking
// 3 again changes nothing.
void TutorialService::MarkCompleted(int tutorialId) {
    std::erase(mData.OpenTutorials, tutorialId);
    if (!IsTutorialCompleted(tutorialId)) mData.CompletedTutorials.push_back(tutorialId);
}

void TutorialService::SendTutorialCollectShipNtf() { Send(protocol::TutorialCollectShipNtfMsg()); }

SERVICE(TutorialService, 50)
