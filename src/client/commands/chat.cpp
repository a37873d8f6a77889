// Commands that let other players write in the public chat channel:
//
//     let brannock say "Ahoy!"
//     let vask get ship 103
//     let vask boast of crew 31055      announces that it has reached its maximum level
#include "sandbox/features/chat.h"

#include "client/commands/other_players.h"
#include "client/script/command.h"
#include "config/crews_info_raw.h"
#include "config/item_raw.h"
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "sandbox/features/crews/deeds.h"
#include "sandbox/handlers.h"
#include "services/chat/chat_manager.h"

namespace {

void LetSay(const Arguments& say) {
    const int64_t channelId = ChatManager::Instance().Server().GetChannelId(protocol::ChatChannelType_Public);
    WithPlayer(say.Text(0), [&](sandbox::Player& player) { sandbox::SayInChat(player, channelId, say.Text(1)); });
}

void LetGetShip(const Arguments& say) {
    const int itemId = Need(item_raw::GetShipItem(say.Whole(1)), "ship of this kind").id;
    WithPlayer(say.Text(0), [&](sandbox::Player& player) { sandbox::Grant(player, {{itemId}}, protocol::IcsNone); });
}

void LetBoastOfCrew(const Arguments& say) {
    const crews_info_raw& kind = Need(crews_info_raw::GetData(say.Whole(1)), "crew of this kind");
    WithPlayer(say.Text(0), [&](sandbox::Player& player) {
        sandbox::Did(player, sandbox::RaisedCrewLevel{sandbox::NewCrew(player, kind, kind.level_max)});
    });
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("let PLAYER say TEXT", LetSay);
    commands.Add("let PLAYER get ship KIND", LetGetShip);
    commands.Add("let PLAYER boast of crew KIND", LetBoastOfCrew);
}
