#pragma once

namespace Tessane {

class Document;
namespace Model {
class Root;
}

// Sees each of the server's documents, and the tree before the document is read into it. To learn what will change, it
// reads the document into a copy of that part of the tree. The update's number will be the root's plus 1.
class IDataUpdateListener {
public:
    virtual ~IDataUpdateListener() = default;
    virtual void OnDataUpdate(const Document& updatedData, const Model::Root& originalData) = 0;
};

}  // namespace Tessane
