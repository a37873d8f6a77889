// The tutorials that the server has opened for the player, and the completed ones.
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

tutorial_raw* FirstTutorialOfType(protocol::TutorialType type);  // null if there is none
bool IsTriggeredByPage(const tutorial_raw& row, const std::string& url);

struct TutorialServiceData {
    int CurrentTutorialId = 0;  // the tutorial started last; 0 for none
    std::vector<int> CompletedTutorials, OpenTutorials;
};

class TutorialService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    // --- State
    int CurrentTutorialId() const { return mData.CurrentTutorialId; }
    const std::vector<int>& OpenTutorialIds() const { return mData.OpenTutorials; }
    bool IsTutorialCompleted(protocol::TutorialType type) const;  // also true if the type has no tutorial
    bool IsTutorialCompleted(int tutorialId) const;
    bool IsAvaTriggerTutorial() const;  // whether a tutorial is running or can be started
    bool IsAvaTriggerTutorial(const std::string& url) const;
    bool IsCanTriggerTutorial(protocol::TutorialType type) const;
    bool IsCanTriggerTutorial(int tutorialId) const;
    int GetCurrentAvaTriggerTutorialId() const;
    Event<> OnNewTutorialOpen;

    // --- Requests. Each callback gets the answer to its own request, or RcErr if none arrives.
    using FinishCallback = Callback<void(const protocol::FinishTutorialIdAckMsg&)>;
    void SendStartTutorialIdMsg(int tutorialId, Callback<void(const protocol::StartTutorialIdAckMsg&)> callback = {});
    // Calls back at once if the tutorial is completed.
    void SendFinishTutorialIdMsg(int tutorialId, FinishCallback callback = {});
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
