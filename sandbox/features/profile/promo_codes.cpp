// Promo codes from content/sandbox/promo_codes.csv. Each player can use each code once.
#include "config/system_config_raw.h"
#include "protocol/player/promo_code.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

constexpr int kPauseAfterCode = 70, kWrongCodesUntilPause = 71, kPauseAfterWrongCodes = 72;  // rows of system_config

// The codes are stored as AsPrinted returns them, so another spelling of a used code is
// recognized.
struct UsedPromoCodes {
    static constexpr char kName[] = "promo_codes";
    std::set<std::string> codes;
    FIELDS(codes)
};

int PromoRule(int row) { return static_cast<int>(RowOrRefuse<system_config_raw>(row).value); }

// Converts the code to capitals without blanks.
std::string AsPrinted(std::string code) {
    // The character functions are undefined for negative values, which a plain char may have,
    // hence unsigned char here and below.
    std::erase_if(code, [](unsigned char letter) { return std::isspace(letter); });
    for (char& letter : code) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    return code;
}

void TellPromoState(const protocol::ClientPromoCodeBagInfo& state, protocol::ExchangePromoCodeAckMsg& answer) {
    answer.set_last_exchange_time(state.last_exchange_time());
    answer.set_last_in_err_cd_time(state.last_in_err_cd_time());
    answer.set_err_times(state.err_times());
    answer.set_last_err_exchange_time(state.last_err_exchange_time());
}

void CountWrongCode(protocol::ClientPromoCodeBagInfo& state) {
    state.set_err_times(state.err_times() + 1);
    state.set_last_err_exchange_time(NowInSeconds());
    // The count is not reset after a pause, so with a limit of 3, the pauses start at the wrong
    // codes 3, 6 and 9. The lower bound of 1 avoids a division by zero.
    if (state.err_times() % std::max(1, PromoRule(kWrongCodesUntilPause)) == 0)
        state.set_last_in_err_cd_time(NowInSeconds());
}

void ExchangePromoCode(Player& player, const protocol::ExchangePromoCodeReqMsg& request,
                       protocol::ExchangePromoCodeAckMsg& answer) {
    auto& state = *player.Assets().mutable_promo_code_info();
    // Filled in here too, because a refusal below leaves the function before the final call.
    TellPromoState(state, answer);
    const int64_t now = NowInSeconds();
    // The stored time is the start of the pause: with a pause of 60 seconds from 1000, a code is
    // refused at 1059 and accepted at 1060.
    if (now < state.last_in_err_cd_time() + PromoRule(kPauseAfterWrongCodes))
        Refuse(protocol::RcInErrTimesCd, "the player has tried too many");
    if (now < state.last_exchange_time() + PromoRule(kPauseAfterCode)) Refuse(protocol::RcTime, "it comes too soon");

    const std::string code = AsPrinted(request.code());
    const std::vector<StoredRow> codes = ReadStoredRows("promo_codes");
    // Only the player's input is converted, so the codes in the table must be in capitals without
    // blanks.
    const auto found = std::ranges::find(codes, code, [](const StoredRow& row) { return row.Text("code"); });
    if (found == codes.end()) {
        answer.set_ret(protocol::RcCodeNotExist);  // no Refuse(), because it would undo the count of wrong codes
        CountWrongCode(state);
    } else {
        // Inserting both tests and records the use. A used code neither counts as wrong nor starts
        // a pause.
        if (!player.Record<UsedPromoCodes>().codes.insert(code).second)
            Refuse(protocol::RcPlayerAlreadyUsed, "the player has used the code");
        state.set_last_exchange_time(now);
        Grant(player, ItemsOfText(found->Text("items")), protocol::IcsNone).ListItems(*answer.mutable_items());
    }
    TellPromoState(state, answer);
}

void EndPauses(Player& player) {
    // After the clock goes back, the stored times may lie in the future and would prolong the
    // pauses. The count of wrong codes stays.
    auto& state = *player.Assets().mutable_promo_code_info();
    state.clear_last_exchange_time();
    state.clear_last_in_err_cd_time();
}

GATHERED(Handlers& handlers) {
    handlers.Add(ExchangePromoCode);
    handlers.onClockBack.Add(EndPauses);
}

}  // namespace
}  // namespace sandbox
