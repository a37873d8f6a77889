// Opens the device's mail program with a mail to the support.
#pragma once

struct CommonMessageErrorInfo;

namespace EmailUtil {

void SendContactEmail();
void SendErrorEmail(const CommonMessageErrorInfo* errorInfo);  // null for a mail without an error

}  // namespace EmailUtil
