// The mirror's job, done with another library, for the comparison alone.
#pragma once
#include <memory>
#include <string>

namespace Tessane {

// Takes in one document after the other: objects are merged, the fighters of a line by their "id", all else is
// replaced. What is replaced is freed, since the tree lasts for the whole run.
class LastingTree {
public:
    virtual ~LastingTree() = default;
    virtual void Read(const std::string& document) = 0;
    virtual std::string ToJson() const = 0;
};

std::unique_ptr<LastingTree> MakeNlohmannTree();

}  // namespace Tessane
