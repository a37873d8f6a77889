// The chat server. It keeps the newest lines of each channel, and the players whom each player has blocked; the client
// hides their lines. Predefined players talk in the public channels, as defined in content/sandbox/chat.csv.
#include "sandbox/features/chat.h"

#include "base/text.h"
#include "config/ship_info_raw.h"
#include "config/system_config.h"
#include "engine/system_language.h"
#include "protocol/chat/chat.pb.h"
#include "sandbox/books/deeds.h"
#include "sandbox/connection.h"
#include "sandbox/features/crews/deeds.h"
#include "sandbox/features/fleet/extras.h"
#include "sandbox/features/fleet/talk.h"
#include "sandbox/features/hangar/deeds.h"
#include "sandbox/features/profile/player_cards.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// AddLine drops the oldest line as soon as a channel holds one more than this.
constexpr size_t kLinesOfHistory = 50;
constexpr int64_t kSecondsOfTurn = 75;  // minimum time between two lines of predefined players in a channel
constexpr int64_t kTurnsCaughtUp = 6;   // maximum number of lines that LetOthersTalk adds

// Ships and crews that reach these values are announced to all players.
constexpr int kNotableRarity = 5;
// Rank and ascension are compared with "at least", so each further raise beyond them is announced
// again. The crew level must match exactly, so a crew is announced once on its way up.
constexpr uint32_t kNotableRank = 6, kNotableAscension = 5, kNotableCrewLevel = 16;

// --- Records

struct ChatChannel {
    // Oldest first: AddLine appends at the back and erases at the front, and JoinChannel sends the
    // list in this order.
    std::vector<protocol::SpeakNtfMsg> lines;
    // The number of the last turn that LetOthersTalk has dealt with, counted in units of
    // kSecondsOfTurn since the epoch of the clock. It is 0 in a new channel, so the first call
    // adds the maximum number of turns.
    int64_t lastTurn = 0;
    FIELDS(lines, lastTurn)
};

struct ChatChannels {
    static constexpr char kName[] = "chat";
    std::map<int64_t, ChatChannel> byId;
    FIELDS(byId)
};

struct BlockedPlayers {
    static constexpr char kName[] = "chat_blocks";
    std::set<uint64_t> ids;
    FIELDS(ids)
};

// --- Rules

// A channel's id consists of its language (16 bits), its type (16 bits), and the fleet's id (32 bits), which is 1 for
// public channels.
int LanguageOfChannel(int64_t channelId) { return static_cast<int>(channelId >> 48); }
// The shift binds tighter than the mask, so the upper half is moved down first and the language
// bits are then cut off. The id 0x0001000200000007 gives type 2.
int TypeOfChannel(int64_t channelId) { return channelId >> 32 & 0xFFFF; }

// The cast keeps the lower 32 bits, which hold the fleet's id or the 1 of a public channel. The
// language is not looked at, so a player may join the public channel of any language.
bool MayJoin(Player& player, int64_t channelId) {
    const uint32_t number = static_cast<uint32_t>(channelId);
    // The test for 0 is needed because a card with fleet id 0 would otherwise match a fleet
    // channel with the number 0.
    if (TypeOfChannel(channelId) == protocol::ChatChannelType_Fleet)
        return number != 0 && number == CardOf(player).brief().fleet_id();
    return TypeOfChannel(channelId) == protocol::ChatChannelType_Public && number == 1;
}

// Requests to the chat come with a connection and not with a player. The player is found by
// searching the seats for that connection, so EnterChat has to come before every request that
// calls this.
Player& ChatterOrRefuse(const Guest& guest) {
    for (const auto& [playerId, seat] : guest.world.chatSeats)
        if (seat.connection == guest.connection) return *guest.world.FindPlayer(playerId);
    Refuse(protocol::RcErr, "the player has not logged in to the chat");
}

// AddLine copies the result into the line, so the history shows the name, icon and level that the
// speaker had when the line was added, even if they change later.
protocol::PlayerBriefInfo SpeakerOf(Player& player) {
    protocol::PlayerBriefInfo who;
    who.set_id(player.Id());
    *who.mutable_icon() = player.data.base_info().icon();
    who.mutable_role_info()->set_name(player.Role().name());
    who.mutable_role_info()->set_lv(player.Level());
    return who;
}

// Both real and simulated lines pass through here. The caller gives the time, because
// LetOthersTalk adds lines that belong to earlier turns. Nothing is checked here: length and
// membership are the callers' business.
void AddLine(World& world, const protocol::PlayerBriefInfo& who, int64_t channelId, const std::string& text,
             int64_t time) {
    protocol::SpeakNtfMsg line;
    *line.mutable_who() = who;
    line.set_channel_id(channelId);
    line.set_ts(static_cast<uint32_t>(time));
    protocol::ChatMessage content;
    content.set_name(who.role_info().name());
    content.set_txt(text);
    // The text travels as a serialized ChatMessage inside the notification, the same form that
    // RelayLine parses when a client speaks.
    line.set_content(content.SerializeAsString());

    // The index operator creates the channel's record when its first line arrives.
    auto& lines = world.Record<ChatChannels>().byId[channelId].lines;
    lines.push_back(line);
    // Each call adds a single line, so removing one is enough to keep the limit.
    if (lines.size() > kLinesOfHistory) lines.erase(lines.begin());
    // The speaker gets the line too if its seat has joined the channel. Players who have not
    // joined find it in the history later, unless it has been pushed out by then.
    for (const auto& [playerId, seat] : world.chatSeats)
        if (seat.channels.contains(channelId)) world.Send({nullptr, seat.connection, ToPacket(line)}, false);
}

// The turn number picks the row, so the table is read in a circle: with 10 rows, turn 23 takes the
// row at index 3, and turn 30 starts again at index 0.
void LetPublicTalk(Player& listener, int64_t channelId, int64_t turn) {
    const std::vector<StoredRow> talk = ReadStoredRows("chat");
    if (talk.empty()) return;
    const StoredRow& row = talk[turn % talk.size()];
    const bool isChinese = LanguageOfChannel(channelId) == SystemLanguage::ChineseSimplified;
    // If the row's player does not exist or is the listener, the turn passes without a line. The
    // line is dated to the start of its turn and not to the present.
    if (Player* speaker = listener.world.FindPlayer(row.Text("player")); speaker && speaker != &listener)
        AddLine(listener.world, SpeakerOf(*speaker), channelId, row.Text(isChinese ? "chs" : "en"),
                turn * kSecondsOfTurn);
}

// Adds the lines that simulated players have said since the last call. Which lines they say depends only on the time.
void LetOthersTalk(Player& listener, int64_t channelId) {
    // Whole turns only: seconds 150 to 224 all give turn 2.
    const int64_t now = NowInSeconds() / kSecondsOfTurn;
    // The new turn is stored before any line is added. When several players share a channel, the
    // first call in a turn adds the lines and the others return below.
    const int64_t last = std::exchange(listener.world.Record<ChatChannels>().byId[channelId].lastTurn, now);
    if (last >= now) return;
    // If the last turn was 100 and it is now 103, turns 101, 102 and 103 are added. After a long
    // silence, with the present turn at 1000, the loop starts at 995 and adds at most six lines.
    for (int64_t turn = std::max(last, now - kTurnsCaughtUp) + 1; turn <= now; ++turn)
        if (TypeOfChannel(channelId) == protocol::ChatChannelType_Public) LetPublicTalk(listener, channelId, turn);
        else if (const auto line = LineOfFleet(listener, turn))
            AddLine(listener.world, line->who, channelId, line->text, turn * kSecondsOfTurn);
}

// Sends an announcement to all players in the chat, or only to the fleet given in the info.
void Broadcast(World& world, const std::string& name, const protocol::ChatBoardcastInfo& info) {
    protocol::ChatBoardcastNtfMsg notice;
    notice.set_name(name);
    *notice.mutable_boardcast_info() = info;
    // A fleet id of 0 reaches every seat, even one that has joined no channel. Any other id
    // reaches only the seats that have joined that fleet's channel.
    for (const auto& [playerId, seat] : world.chatSeats)
        if (info.fleet_id() == 0 || seat.channels.contains(ChannelOfFleet(info.fleet_id())))
            world.Send({nullptr, seat.connection, ToPacket(notice)}, true);
}

// The fleet id stays unset and therefore 0, which makes Broadcast send the news to all seats.
void BroadcastShip(Player& player, protocol::ChatBoardcastType type, const protocol::ShipInfo& ship) {
    protocol::ChatBoardcastInfo info;
    info.set_type(type);
    *info.mutable_ship() = ship;
    Broadcast(player.world, player.Role().name(), info);
}

// --- Handlers

void TellChatAddress(Player& player, const protocol::ChatAddressReqMsg&, protocol::ChatAddressAckMsg& answer) {
    answer.set_chat_address(player.world.chatAddress);
}

// Puts the address into the login answer, so the client need not ask for it with the request that
// TellChatAddress serves.
void TellChatAddressAtLogin(Player& player, protocol::PlayerLoginAckMsg& answer) {
    answer.set_chat_address(player.world.chatAddress);
}

// Ties the connection to a player. The magic number in the request must equal the one held for
// that player, and a player whose magic is still empty is refused whatever the request contains.
void EnterChat(Guest& guest, const protocol::ChatLoginReqMsg& request, protocol::ChatLoginAckMsg& answer) {
    Player* player = guest.world.FindPlayer(request.player_id());
    if (!player || player->magic.empty() || player->magic != request.magic_number())
        Refuse(protocol::RcErr, "the login server did not send the player");
    for (const uint64_t id : player->Record<BlockedPlayers>().ids) answer.mutable_back_list()->add_black_player_id(id);
    // A player has one seat. Logging in over a second connection closes the first, while a
    // repeated login over the same connection leaves it open. In both cases the joined channels
    // are forgotten, and the client has to join them again.
    World::ChatSeat& seat = guest.world.chatSeats[player->Id()];
    if (seat.connection && seat.connection != guest.connection) seat.connection->Close();
    seat = {guest.connection, {}};
}

// The player leaves the previous channel of the same type.
void JoinChannel(Guest& guest, const protocol::JoinChatChannelReqMsg& request,
                 protocol::JoinChatChannelAckMsg& answer) {
    const int64_t channelId = request.channel_id();
    answer.set_channel_id(channelId);
    Player& player = ChatterOrRefuse(guest);
    if (!MayJoin(player, channelId)) Refuse(protocol::RcErr, "channel {:x} is not for the player", channelId);
    std::set<int64_t>& joined = guest.world.chatSeats[player.Id()].channels;
    // This also removes the requested channel itself if the player is joining it again. A seat
    // thus has at most one public channel and one fleet channel.
    std::erase_if(joined, [&](int64_t id) { return TypeOfChannel(id) == TypeOfChannel(channelId); });
    // The order matters. The missed lines are added first so that the history contains them, and
    // the channel is joined last so that AddLine does not send this player the same lines a second
    // time.
    LetOthersTalk(player, channelId);
    for (const auto& line : guest.world.Record<ChatChannels>().byId[channelId].lines) *answer.add_history() = line;
    joined.insert(channelId);
}

// The server sets the speaker and the time by itself.
void RelayLine(Guest& guest, const protocol::SpeakNtfMsg& notice) {
    Player& player = ChatterOrRefuse(guest);
    // MayJoin was checked when the channel was joined, so membership is enough here.
    if (!guest.world.chatSeats[player.Id()].channels.contains(notice.channel_id()))
        Refuse(protocol::RcErr, "the player has not joined the channel");
    protocol::ChatMessage content;
    // Only the text is taken from the client's message. AddLine fills in the name from the
    // player's own data.
    if (!content.ParseFromString(notice.content())) Refuse(protocol::RcErr, "the line cannot be read");
    SayInChat(player, notice.channel_id(), content.txt());
}

// The id may belong to a stored player or to an extra, but not to the player who asks. The ids
// form a set, so blocking someone twice changes nothing.
void BlockPlayer(Guest& guest, const protocol::AddBlockListReqMsg& request, protocol::AddBlockListAckMsg&) {
    Player& player = ChatterOrRefuse(guest);
    const uint64_t id = request.black_player_id();
    if (id == player.Id() || (!guest.world.FindPlayer(id) && !IsExtra(id)))
        Refuse(protocol::RcErr, "{} is no other player", id);
    player.Record<BlockedPlayers>().ids.insert(id);
}

// Erasing an id that is not in the set does nothing, so unblocking a player who was not blocked
// still succeeds.
void UnblockPlayer(Guest& guest, const protocol::RemoveBlockListReqMsg& request, protocol::RemoveBlockListAckMsg&) {
    ChatterOrRefuse(guest).Record<BlockedPlayers>().ids.erase(request.black_player_id());
}

// Runs LetOthersTalk for the channels of a player who stays in the chat, where JoinChannel does it
// only on entry. A seat can outlive its connection, hence the test that it is still open.
void KeepTalkGoing(Player& player) {
    const auto seat = player.world.chatSeats.find(player.Id());
    if (seat == player.world.chatSeats.end() || !seat->second.connection->IsOpen()) return;
    for (const int64_t channelId : seat->second.channels) LetOthersTalk(player, channelId);
}

void BroadcastNewShip(Player& player, const GotShip& deed) {
    if (RowOrRefuse<ship_info_raw>(deed.ship.cfg_id()).rarity >= kNotableRarity)
        BroadcastShip(player, protocol::ShipGet, deed.ship);
}

void BroadcastShipRankUp(Player& player, const RaisedShipRank& deed) {
    if (deed.ship.rank() >= kNotableRank) BroadcastShip(player, protocol::ShipRankUp, deed.ship);
}

void BroadcastShipAscension(Player& player, const AscendedShip& deed) {
    if (deed.ship.ascension_lv() >= kNotableAscension) BroadcastShip(player, protocol::ShipAscenedUp, deed.ship);
}

// Climb reports every level as a deed of its own, so a quick climb from 14 to 18 still passes 16
// and is announced once.
void BroadcastCrewLevel(Player& player, const RaisedCrewLevel& deed) {
    if (deed.crew.lv() != kNotableCrewLevel) return;
    protocol::ChatBoardcastInfo info;
    info.set_type(protocol::Equip16Lv);
    *info.mutable_crew_info() = deed.crew;
    Broadcast(player.world, player.Role().name(), info);
}

GATHERED(Handlers& handlers) {
    handlers.Add(TellChatAddress);
    handlers.Add(EnterChat);
    handlers.Add(JoinChannel);
    handlers.Add(RelayLine);
    handlers.Add(BlockPlayer);
    handlers.Add(UnblockPlayer);
    handlers.onLogin.Add(TellChatAddressAtLogin);
    handlers.onTime.Add(KeepTalkGoing);
    handlers.AddListener(BroadcastNewShip);
    handlers.AddListener(BroadcastShipRankUp);
    handlers.AddListener(BroadcastShipAscension);
    handlers.AddListener(BroadcastCrewLevel);
}

}  // namespace

// Refuses an empty line as well as one over the limit; a line of exactly the limit passes. It does
// not check that the player has joined the channel, so callers must do that first, as RelayLine
// does.
void SayInChat(Player& player, int64_t channelId, const std::string& text) {
    const int length = Utf16Length(text);
    if (length == 0 || length > SystemConfig::ChatMaxInputChar)
        Refuse(protocol::RcErr, "the line has {} characters", length);
    AddLine(player.world, SpeakerOf(player), channelId, text, NowInSeconds());
}

// The name is empty because the news belongs to no single player. The fleet id must not be 0,
// which Broadcast takes to mean everybody.
void TellFleetOfSunkBoss(World& world, int fleetId, int difficulty) {
    protocol::ChatBoardcastInfo info;
    info.set_type(protocol::FleetBoss);
    info.set_fleet_id(fleetId);
    info.set_defeat_fleet_boss_lv(difficulty);
    Broadcast(world, "", info);
}

// Fleet channels always carry English, so a fleet has one channel whatever its members speak. Both
// parts are widened to 64 bits before the shift, which a 32-bit int could not hold. The fleet's id
// must not be negative, because its sign would fill the upper bits.
int64_t ChannelOfFleet(int fleetId) {
    return int64_t{SystemLanguage::English} << 48 | int64_t{protocol::ChatChannelType_Fleet} << 32 | fleetId;
}

// Goes by the channel's type and not by the fleet's id, so it works even after the player's card
// has changed. The lookup with find avoids creating a seat for a player who is not in the chat.
void LeaveFleetChannel(Player& player) {
    if (const auto seat = player.world.chatSeats.find(player.Id()); seat != player.world.chatSeats.end())
        std::erase_if(seat->second.channels,
                      [](int64_t id) { return TypeOfChannel(id) == protocol::ChatChannelType_Fleet; });
}

}  // namespace sandbox
