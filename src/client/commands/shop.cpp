// Commands that disturb purchases:
//
//     break the receipt check       all checks fail until "mend the receipt check"
//     mend the receipt check
//     forge the next receipt
//     lose the next confirmation    as if the device failed after the goods were granted, but before the store was told
#include "base/log.h"
#include "client/game.h"
#include "client/sandbox_store.h"
#include "client/script/command.h"
#include "sandbox/account_server.h"
#include "sandbox/sandbox.h"

namespace {

constexpr char kReceiptCheck[] = "order_check/google";

SandboxStore& TestStore() {
    return dynamic_cast<SandboxStore&>(Need(OutsideSdks::Instance().purchasing.get(), "store"));
}

void SetReceiptCheck(bool works) {
    sandbox::AccountServer& accounts = Need(Game::Current(), "game").Sandbox().accounts;
    const std::lock_guard guard(accounts.lock);
    if (works) accounts.trouble.erase(kReceiptCheck);
    else accounts.trouble[kReceiptCheck] = {.status = 500};
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.AddSetting("break the receipt check", [](const Arguments&) { SetReceiptCheck(false); });
    commands.Add("mend the receipt check", [](const Arguments&) { SetReceiptCheck(true); });
    commands.Add("forge the next receipt", [](const Arguments&) { TestStore().forgesNextReceipt = true; });
    commands.Add("lose the next confirmation", [](const Arguments&) { TestStore().losesNextConfirmation = true; });
}
