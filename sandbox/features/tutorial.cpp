// The client plays the open tutorials, and reports their start and end. A row of tutorial.csv opens when the previous
// one is finished and its condition holds.
#include "sandbox/features/tutorial.h"

#include <algorithm>

#include "config/tutorial_raw.h"
#include "protocol/player/tutorial.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/level.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

struct Newcomers {
    static constexpr char kName[] = "newcomers";
    bool skipTutorials = false;
    FIELDS(skipTutorials)
};

bool IsTutorialOpen(const Player& player, int id) {
    return std::ranges::count(player.data.base_info().role().tutorial_opens(), id) > 0;
}

bool IsTutorialFinished(const Player& player, int id) {
    return std::ranges::count(player.data.base_info().role().tutorial_finishs(), id) > 0;
}

// A tutorial whose prev_id is its own id is never due: only OpenTutorial opens it.
bool IsTutorialDue(const Player& player, const tutorial_raw& row) {
    if (IsTutorialOpen(player, row.id) || IsTutorialFinished(player, row.id)) return false;
    return (row.prev_id == 0 || IsTutorialFinished(player, row.prev_id)) && Holds(player, row.pre_condition);
}

void TellOpenTutorials(Player& player) {
    protocol::OpenTutoriallistNtfMsg notice;
    *notice.mutable_tutorial_id() = player.Role().tutorial_opens();
    player.Send(notice);
}

void OpenDueTutorials(Player& player) {
    bool isNew = false;
    for (const tutorial_raw* row : tutorial_raw::GetDataList())
        if (IsTutorialDue(player, *row)) player.Role().add_tutorial_opens(row->id), isNew = true;
    if (isNew) TellOpenTutorials(player);
}

// Grants the tutorial's reward only if the player was allowed to begin it.
void Finish(Player& player, int id) {
    protocol::RoleInfo& role = player.Role();
    role.add_tutorial_finishs(id);
    if (role.tutorial_id() == id) role.set_tutorial_id(0);
    if (!IsTutorialOpen(player, id)) return;
    role.mutable_tutorial_opens()->erase(std::ranges::find(role.tutorial_opens(), id));
    Grant(player, ItemsOfPackage(std::max(RowOrRefuse<tutorial_raw>(id).item_pkg, 0)),
          protocol::IcsTutorialRewardItemPkg);
    OpenDueTutorials(player);
}

void StartTutorial(Player& player, const protocol::StartTutorialIdMsg& request, protocol::StartTutorialIdAckMsg&) {
    const int id = request.tutorial_id();
    if (!IsTutorialOpen(player, id)) Refuse(protocol::RcTutorialNotOpen, "tutorial {} is not open", id);
    player.Role().set_tutorial_id(id);
}

// Does not refuse tutorials that are finished or not open, because the client reports these too.
void FinishTutorial(Player& player, const protocol::FinishTutorialIdMsg& request,
                    protocol::FinishTutorialIdAckMsg& answer) {
    const int id = request.tutorial_id();
    answer.set_tutorial_id(id);
    if (id < 1) Refuse(protocol::RcTutorialNotMach, "{} is no tutorial", id);
    if (!IsTutorialFinished(player, id)) Finish(player, id);
}

// Ignores this notification, which contains no data.
void HearOfCollectedShip(Player&, const protocol::TutorialCollectShipNtfMsg&) {}

// --- Players without tutorials

void FinishAllTutorials(Player& player) {
    for (const tutorial_raw* row : tutorial_raw::GetDataList())
        if (row->prev_id != row->id) player.Role().add_tutorial_finishs(row->id);
}

void BeginTutorials(Player& player, const Registered&) {
    if (!player.world.Record<Newcomers>().skipTutorials) player.Role().clear_tutorial_finishs();
}

void OpenStoredTutorial(Player& player, const StoredRow& row) {
    auto& finished = *player.Role().mutable_tutorial_finishs();
    finished.erase(std::remove(finished.begin(), finished.end(), row.Number("tutorial")), finished.end());
    OpenTutorial(player, row.Number("tutorial"));
}

// Finishes all tutorials for players who were saved by a version without tutorials.
void MendTutorials(Player& player) {
    DropWhereRowIsGone<tutorial_raw>(*player.Role().mutable_tutorial_opens(), std::identity());
    if (player.Role().tutorial_opens().empty() && player.Role().tutorial_finishs().empty()) FinishAllTutorials(player);
}

GATHERED(Handlers& handlers) {
    handlers.Add(StartTutorial);
    handlers.Add(FinishTutorial);
    handlers.Add(HearOfCollectedShip);
    handlers.onNewPlayer.Add(FinishAllTutorials);
    handlers.AddListener(BeginTutorials);
    handlers.AddStoredRows("tutorials", OpenStoredTutorial);
    handlers.onLoad.Add(MendTutorials);
    handlers.onTime.Add(OpenDueTutorials);
}

}  // namespace

void OpenTutorial(Player& player, int tutorialId) {
    if (IsTutorialOpen(player, tutorialId) || IsTutorialFinished(player, tutorialId)) return;
    player.Role().add_tutorial_opens(RowOrRefuse<tutorial_raw>(tutorialId).id);
    TellOpenTutorials(player);
}

void CompleteTutorials(Player& player, protocol::TutorialType type) {
    for (const tutorial_raw* row : tutorial_raw::GetDataList())
        if (row->type == type && IsTutorialOpen(player, row->id)) Finish(player, row->id);
}

void LetNewcomersSkipTutorials(World& world, bool skip) { world.Record<Newcomers>().skipTutorials = skip; }

}  // namespace sandbox
