// Mail, as other features send it. What a letter says and holds is its row of sys_mail.
#pragma once

#include <string>
#include <vector>

#include "sandbox/books/books.h"

namespace sandbox {

// The items come beside those of the row. The arguments stand for {0}, {1}, … in its title and its body; a name that
// the client shall put in words has its tag, as in [loc]LOC_RAID_RANK_1[/loc].
void SendMail(Player& player, int rowId, const Items& items = {}, const std::vector<std::string>& arguments = {});

// The last argument of letters about what has ended: whether anything was left to fetch, which is enclosed.
std::string WhetherLeft(const Items& left);

}  // namespace sandbox
