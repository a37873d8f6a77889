// Tutorials: the client plays those that are open, and tells when it starts and finishes one. Nothing opens one by
// itself yet.
#include "sandbox/features/tutorial.h"

#include <algorithm>

#include "config/tutorial_raw.h"
#include "protocol/player/tutorial.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

bool IsTutorialOpen(Player& player, int id) { return std::ranges::count(player.Role().tutorial_opens(), id) > 0; }

bool IsTutorialFinished(Player& player, int id) { return std::ranges::count(player.Role().tutorial_finishs(), id) > 0; }

void StartTutorial(Player& player, const protocol::StartTutorialIdMsg& request, protocol::StartTutorialIdAckMsg&) {
    const int id = request.tutorial_id();
    if (!IsTutorialOpen(player, id)) Refuse(protocol::RcTutorialNotOpen, "tutorial {} is not open", id);
    player.Role().set_tutorial_id(id);
}

// The client also reports tutorials that the player has no need of. They were never open, and give no reward.
void FinishTutorial(Player& player, const protocol::FinishTutorialIdMsg& request,
                    protocol::FinishTutorialIdAckMsg& answer) {
    const int id = request.tutorial_id();
    answer.set_tutorial_id(id);
    if (id < 1 || IsTutorialFinished(player, id)) Refuse(protocol::RcTutorialNotMach, "{} is not to be finished", id);
    protocol::RoleInfo& role = player.Role();
    role.add_tutorial_finishs(id);
    if (role.tutorial_id() == id) role.set_tutorial_id(0);
    if (!IsTutorialOpen(player, id)) return;
    role.mutable_tutorial_opens()->erase(std::ranges::find(role.tutorial_opens(), id));
    Grant(player, ItemsOfPackage(std::max(RowOrRefuse<tutorial_raw>(id).item_pkg, 0)),
          protocol::IcsTutorialRewardItemPkg);
}

// It carries nothing, and nothing follows from it.
void HearOfCollectedShip(Player&, const protocol::TutorialCollectShipNtfMsg&) {}

void DropUnknownTutorials(Player& player) {
    DropWhereRowIsGone<tutorial_raw>(*player.Role().mutable_tutorial_opens(), std::identity());
}

GATHERED(Handlers& handlers) {
    handlers.Add(StartTutorial);
    handlers.Add(FinishTutorial);
    handlers.Add(HearOfCollectedShip);
    handlers.onLoad.Add(DropUnknownTutorials);
}

}  // namespace

void OpenTutorial(Player& player, int tutorialId) {
    if (IsTutorialOpen(player, tutorialId) || IsTutorialFinished(player, tutorialId)) return;
    player.Role().add_tutorial_opens(RowOrRefuse<tutorial_raw>(tutorialId).id);
    protocol::OpenTutoriallistNtfMsg notice;
    *notice.mutable_tutorial_id() = player.Role().tutorial_opens();
    player.Send(notice);
}

}  // namespace sandbox
