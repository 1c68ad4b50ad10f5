#pragma once
#include <string>
#include <vector>

namespace Engine {

// What is wrong with the labels that the Display lists now, each with its object's path and its text: one that sticks
// out of its rectangle or breaks a word, a bare translation tag, an unfilled "{0}". What a player types into a field is
// never wrong.
std::vector<std::string> TextFaults();

}  // namespace Engine
