// Mails to the support, begun for the player in the device's own mail program.
#pragma once

struct CommonMessageErrorInfo;

namespace EmailUtil {

void SendContactEmail();
void SendErrorEmail(const CommonMessageErrorInfo* errorInfo);  // what went wrong, if it is known

}  // namespace EmailUtil
