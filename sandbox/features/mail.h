// Sends mail for other features. The text and contents of a mail are in its row of sys_mail.
#pragma once

#include <string>
#include <vector>

#include "sandbox/books/books.h"

namespace sandbox {

// Adds the items to those of the row. The arguments replace {0}, {1}, … in the title and the text; names to be
// translated by the client have a tag, as in [loc]LOC_RAID_RANK_1[/loc].
void SendMail(Player& player, int rowId, const Items& items = {}, const std::vector<std::string>& arguments = {});

// The last argument of mails about something that has ended: whether they contain rewards that were not taken.
std::string WhetherLeft(const Items& left);

}  // namespace sandbox
