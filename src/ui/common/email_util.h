// Opens the device's mail program with a prepared mail to the support.
#pragma once

struct CommonMessageErrorInfo;

namespace EmailUtil {

void SendContactEmail();
void SendErrorEmail(const CommonMessageErrorInfo* errorInfo);  // describes the error, if given

}  // namespace EmailUtil
