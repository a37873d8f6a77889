// The player's progress in the mini-games, a chain of levels with rewards.
#pragma once

#include <memory>

#include "protocol/mini_game/mini_game.pb.h"
#include "services/lobby_session_service.h"

// Sending a request alters nothing here. The progress changes when the answer arrives, and the
// events declared after the request then tell listeners.
class MiniGameService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    // Null if the server has sent no progress.
    const std::shared_ptr<protocol::MiniGameInfo>& MiniGameInfo() const { return mMiniGameInfo; }
    bool HasRewardsToClaim() const;
    // Does nothing while there is no progress, and raises no event itself.
    void UpdateMiniGameInfo(const protocol::MiniGameInfo::CampaignInfo& campaign,
                            const protocol::MiniGameInfo::ChapterInfo& chapter);

    Reply<protocol::FinishMiniGameCampaignAckMsg> SendFinishCurrentLevelReq();
    // Also raised after a refusal, so read is_finished() instead of assuming success.
    Event<> OnUpdateCurrentLevelInfoListener;
    Reply<protocol::TakeMiniGameCampaignAwardAckMsg> SendTakeCurrentLevelRewardReq();
    // Raised in this order and only on success: first while the claimed level is still the current
    // one, then after its replacement.
    Event<> OnTakenLevelRewardListener, OnUpdateToNextLevelListener;
    Reply<protocol::TakeMiniGameChapterAwardAckMsg> SendTakeChapterRewardReq(int chapterId, int levelCount);
    // Passes refusals on too; check ret() in the answer.
    Event<const protocol::TakeMiniGameChapterAwardAckMsg&> OnTakenChapterRewardListener;

protected:
    void RegisterResponseMessages() override;

private:
    protocol::MiniGameInfo::ChapterInfo* FindChapter(uint32_t chapter);
    void OnFinishMiniGameCampaignAckMsg(const protocol::FinishMiniGameCampaignAckMsg& answer);
    void OnTakeMiniGameCampaignAwardAckMsg(const protocol::TakeMiniGameCampaignAwardAckMsg& answer);
    void OnTakeMiniGameChapterAwardAckMsg(const protocol::TakeMiniGameChapterAwardAckMsg& answer);

    // Shared with callers of MiniGameInfo(). A login installs a new object, so a pointer kept from
    // before is no longer updated.
    std::shared_ptr<protocol::MiniGameInfo> mMiniGameInfo;
};
