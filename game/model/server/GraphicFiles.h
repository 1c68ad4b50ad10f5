// The graphics that can be downloaded.
#pragma once
#include "framework/net/mirror/Array.h"

namespace Velmora::Bridge {

struct GraphicFile {
    std::uint64_t Id = 0;
    int Quality = 0;
    std::string Name, ShortName;

    static constexpr auto Positions =
        std::tuple{&GraphicFile::Id, &GraphicFile::Quality, &GraphicFile::Name, &GraphicFile::ShortName};
};

class GraphicFiles : public Array<GraphicFile> {};
class AssetsTimestamp : public Primitive<std::int64_t> {};  // when the files last changed

}  // namespace Velmora::Bridge
