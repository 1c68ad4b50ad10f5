// ZIP archives in memory, as error and bug reports send their logs. Any thread may make one.
#pragma once
#include "engine/base/Namespaces.h"

#include <deque>
#include <memory>
#include <string>
#include <utility>
#include <vector>

struct zip;
struct zip_source;

namespace Tessane {

enum class CompressionLevel { Optimal, Fastest, NoCompression };

// An archive being written. Whatever fails throws std::runtime_error.
class ZipWriter {
public:
    ZipWriter();

    void CreateZipEntry(const std::string& entryName, std::string content, CompressionLevel compressionLevel);
    std::string Finish() &&;  // the archive's bytes

private:
    std::deque<std::string> _contents;  // read only when the archive is finished
    std::unique_ptr<zip_source, void (*)(zip_source*)> _buffer;
    std::unique_ptr<zip, void (*)(zip*)> _archive;
};

// The archive's bytes; empty on any failure, such as a name that is empty or used twice.
namespace Packer {

using Entries = std::vector<std::pair<std::string, std::string>>;  // name and content, in the archive's order

std::string CreateZip(Entries entries, CompressionLevel compressionLevel);
std::string CreateZip(std::string entryName, std::string content, CompressionLevel compressionLevel);

}  // namespace Packer

}  // namespace Tessane
