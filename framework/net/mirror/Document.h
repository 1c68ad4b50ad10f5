#pragma once
#include "framework/net/mirror/JsonView.h"

#include <memory>

namespace Tessane {

// A parsed JSON text; it does not need the text afterwards. Any thread may make one and hand it to another.
class Document {
public:
    static constexpr std::size_t SpareBytes = 64;

    // `spare` bytes behind the text may be read; with fewer than SpareBytes the text is copied first. Bytes that are
    // no UTF-8 and halves of an emoji become "|". Throws std::invalid_argument, with a reason that quotes nothing of
    // the text, if it is no JSON or holds a whole number beyond 64 bits.
    explicit Document(std::string_view text, std::size_t spare = 0);
    Document(Document&&) noexcept;
    Document& operator=(Document&&) noexcept;
    ~Document();

    JsonView Root() const;

private:
    struct Parsed;
    std::unique_ptr<Parsed> _parsed;
};

}  // namespace Tessane
