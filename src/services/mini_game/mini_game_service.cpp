/*
 * Follows the player's current level and chapters in one shared protocol message. Login creates
 * it, and the answer handlers edit it in place: finishing a level marks it as finished, claiming
 * its reward marks it as awarded and brings in the next level, and claiming a chapter reward adds
 * its level count to the chapter. The flags of the chapter rewards are kept in the config rows,
 * which are updated at login and by a chapter claim. Without login data there is no message, and
 * the handlers do not create one.
 */
#include "services/mini_game/mini_game_service.h"

#include <algorithm>

#include "base/log.h"
#include "config/mini_game_chapter_reward_raw.h"
#include "protocol/player/login.pb.h"
#include "services/service_manager.h"

void MiniGameService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&MiniGameService::OnFinishMiniGameCampaignAckMsg);
    RegisterOnMessageReceived(&MiniGameService::OnTakeMiniGameCampaignAwardAckMsg);
    RegisterOnMessageReceived(&MiniGameService::OnTakeMiniGameChapterAwardAckMsg);
}

void MiniGameService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // Reset before the check, so a login without progress ends with null, which the other methods
    // test for, and not with the progress of an earlier session.
    mMiniGameInfo = nullptr;
    if (!answer.player_assets().has_mini_game_info()) return LogError("MiniGame info is empty!");
    mMiniGameInfo = std::make_shared<protocol::MiniGameInfo>(answer.player_assets().mini_game_info());
    mini_game_chapter_reward_raw::UpdateRewardStates(*mMiniGameInfo);
}

bool MiniGameService::HasRewardsToClaim() const {
    if (!mMiniGameInfo) return false;
    const auto& level = mMiniGameInfo->campaign();
    // The current level is checked first; the chapter rewards are consulted only if it has nothing
    // to claim.
    return (level.is_finished() && !level.is_awarded()) ||
           mini_game_chapter_reward_raw::CheckHasRewardsToClaim(*mMiniGameInfo);
}

// The result points into mMiniGameInfo, so an edit through it is also seen by those who hold the
// pointer from MiniGameInfo().
protocol::MiniGameInfo::ChapterInfo* MiniGameService::FindChapter(uint32_t chapter) {
    if (!mMiniGameInfo) return nullptr;
    for (auto& known : *mMiniGameInfo->mutable_chapters())
        if (known.chapter() == chapter) return &known;
    return nullptr;
}

void MiniGameService::UpdateMiniGameInfo(const protocol::MiniGameInfo::CampaignInfo& campaign,
                                         const protocol::MiniGameInfo::ChapterInfo& chapter) {
    if (!mMiniGameInfo) return;
    *mMiniGameInfo->mutable_campaign() = campaign;
    // A chapter that is already listed is overwritten and an unknown one is appended, so repeated
    // updates add no duplicates.
    auto* known = FindChapter(chapter.chapter());
    *(known ? known : mMiniGameInfo->add_chapters()) = chapter;
}

Reply<protocol::FinishMiniGameCampaignAckMsg> MiniGameService::SendFinishCurrentLevelReq() {
    return Send<protocol::FinishMiniGameCampaignAckMsg>(protocol::FinishMiniGameCampaignReqMsg());
}

void MiniGameService::OnFinishMiniGameCampaignAckMsg(const protocol::FinishMiniGameCampaignAckMsg& answer) {
    if (answer.ret() == protocol::RcOk && mMiniGameInfo) mMiniGameInfo->mutable_campaign()->set_is_finished(true);
    OnUpdateCurrentLevelInfoListener.Raise();
}

Reply<protocol::TakeMiniGameCampaignAwardAckMsg> MiniGameService::SendTakeCurrentLevelRewardReq() {
    return Send<protocol::TakeMiniGameCampaignAwardAckMsg>(protocol::TakeMiniGameCampaignAwardReqMsg());
}

void MiniGameService::OnTakeMiniGameCampaignAwardAckMsg(const protocol::TakeMiniGameCampaignAwardAckMsg& answer) {
    // Unlike the other two handlers, this one raises no event after a refusal.
    if (answer.ret() != protocol::RcOk || !mMiniGameInfo) return;
    // The order matters to listeners. During the first event, campaign() is still the level just
    // finished, now marked as awarded. UpdateMiniGameInfo then puts the level from the answer in
    // its place, and the second event announces it. Updating earlier would hide the finished level
    // from listeners of the first event.
    mMiniGameInfo->mutable_campaign()->set_is_awarded(true);
    OnTakenLevelRewardListener.Raise();
    UpdateMiniGameInfo(answer.campaign(), answer.chapter());
    OnUpdateToNextLevelListener.Raise();
}

Reply<protocol::TakeMiniGameChapterAwardAckMsg> MiniGameService::SendTakeChapterRewardReq(int chapterId,
                                                                                          int levelCount) {
    protocol::TakeMiniGameChapterAwardReqMsg request;
    request.set_chapter(static_cast<uint32_t>(chapterId));
    request.set_level_num(static_cast<uint32_t>(levelCount));
    return Send<protocol::TakeMiniGameChapterAwardAckMsg>(request);
}

void MiniGameService::OnTakeMiniGameChapterAwardAckMsg(const protocol::TakeMiniGameChapterAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        auto* chapter = FindChapter(answer.chapter());
        // Keeps a level count from being listed twice when the chapter from the server already
        // contains it.
        if (chapter && std::ranges::count(chapter->taked_level_award(), answer.level_num()) == 0)
            chapter->add_taked_level_award(answer.level_num());
        // The rows carry their own flags beside the progress. If the answer names level count 10,
        // only rows of this chapter with level_num 10 change.
        for (auto* row : mini_game_chapter_reward_raw::GetMiniGameRewardsByPart(static_cast<int>(answer.chapter()))) {
            if (row->level_num != static_cast<int>(answer.level_num())) continue;
            row->IsRewardTaken = true;
            row->CanTakeReward = false;
        }
    }
    OnTakenChapterRewardListener.Raise(answer);
}

SERVICE(MiniGameService, 50)
