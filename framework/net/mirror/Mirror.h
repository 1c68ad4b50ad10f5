#pragma once
#include "framework/net/mirror/Document.h"
#include "framework/net/mirror/Entity.h"

namespace Tessane {

// The top of the tree that holds all that the server has told. Each document is read straight into it. Its number
// counts the updates, also over a Clear. Main thread only.
class Mirror : public Entity {
public:
    struct Changed {
        const std::type_info& Type;
        const void* Member;  // an object of exactly that type
    };

    void Update(const Document& document) { Read(document.Root(), ++_updateNumber); }
    void Update(std::string_view json) { Update(Document(json)); }  // for what the client writes; throws like Document
    void Clear();

    // The members that later updates have carried, each once, in the order of List.
    std::vector<Changed> ChangedSince(int updateNumber) const;
};

}  // namespace Tessane
