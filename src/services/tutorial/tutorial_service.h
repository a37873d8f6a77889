// Which tutorials the server has opened to the player, and which he has completed. One counts as completed as soon as
// that is reported, whatever the server answers.
#pragma once

#include <string>
#include <vector>

#include "protocol/player/tutorial_types.pb.h"
#include "services/lobby_session_service.h"

namespace protocol {
class FinishTutorialIdAckMsg;
class OpenTutoriallistNtfMsg;
class StartTutorialIdAckMsg;
}  // namespace protocol

struct tutorial_raw;

tutorial_raw* FirstTutorialOfType(protocol::TutorialType type);  // it stands for its type; null when there is none
bool IsTriggeredByPage(const tutorial_raw& row, const std::string& url);

struct TutorialServiceData {
    int CurrentTutorialId = 0;  // the last one started; 0 for none
    std::vector<int> CompletedTutorials, OpenTutorials;
};

class TutorialService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    // --- State
    int CurrentTutorialId() const { return mData.CurrentTutorialId; }
    const std::vector<int>& OpenTutorialIds() const { return mData.OpenTutorials; }
    bool IsTutorialCompleted(protocol::TutorialType type) const;  // also when the type has no tutorial
    bool IsTutorialCompleted(int tutorialId) const;
    bool IsAvaTriggerTutorial() const;  // there is a current or an open one
    bool IsAvaTriggerTutorial(const std::string& url) const;
    bool IsCanTriggerTutorial(protocol::TutorialType type) const;
    bool IsCanTriggerTutorial(int tutorialId) const;
    int GetCurrentAvaTriggerTutorialId() const;
    Event<> OnNewTutorialOpen;

    // --- Requests. Each callback gets the answer to its own; silence reaches it as RcErr.
    using FinishCallback = Callback<void(const protocol::FinishTutorialIdAckMsg&)>;
    void SendStartTutorialIdMsg(int tutorialId, Callback<void(const protocol::StartTutorialIdAckMsg&)> callback = {});
    void SendFinishTutorialIdMsg(int tutorialId, FinishCallback callback = {});  // at once for a completed one
    void SendFinishCurrentTutorialIdMsg(FinishCallback callback = {});
    void SendTutorialCollectShipNtf();

private:
    void RegisterResponseMessages() override;
    void OnOpenTutoriallistNtfMsg(const protocol::OpenTutoriallistNtfMsg& notice);
    void OnStartTutorialIdAckMsg(const protocol::StartTutorialIdAckMsg& answer);
    void OnFinishTutorialIdAckMsg(const protocol::FinishTutorialIdAckMsg& answer);

    void MarkCompleted(int tutorialId);

    TutorialServiceData mData;
};
