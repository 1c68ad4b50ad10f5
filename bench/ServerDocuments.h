// What a server sends to a player of long standing, made with a fixed seed: the same letters in every run.
#pragma once
#include <string>
#include <vector>

namespace Tessane {

struct ServerDocuments {
    ServerDocuments();

    // 20 guilds, 30 members, 6 battles of 10 lines with 12 fighters, 200 gifts, 300 chat messages: about 200 kB.
    std::string Login;
    std::string StaticData;          // 3,000 items: about 560 kB
    std::vector<std::string> Rolls;  // 1,000 answers of about 400 bytes, which change the battles of the login
};

}  // namespace Tessane
