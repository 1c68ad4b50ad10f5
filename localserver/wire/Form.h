// Multipart forms, as the client posts them.
#pragma once
#include <string_view>
#include <vector>

namespace Server {

struct FormPart {
    std::string_view Name, FileName, Data;  // a text field has no file name
};

std::vector<FormPart> ReadForm(std::string_view body);  // views into it; as many parts as are whole

}  // namespace Server
