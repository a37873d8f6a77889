// Mail, as other features send it. What a letter says and holds is its row of sys_mail.
#pragma once

#include "sandbox/books/books.h"

namespace sandbox {

// The items come beside those of the row.
void SendMail(Player& player, int rowId, const Items& items = {});

}  // namespace sandbox
