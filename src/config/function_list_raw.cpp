#include "config/function_list_raw.h"

#include "config/loc.h"

std::vector<function_list_raw*> function_list_raw::GetFunctionList(const std::vector<int>& idList) {
    std::vector<function_list_raw*> functions;
    for (const int id : idList)
        if (function_list_raw* function = GetData(id)) functions.push_back(function);
    return functions;
}

std::string function_list_raw::LocalizationName() const { return Loc(button_name); }
