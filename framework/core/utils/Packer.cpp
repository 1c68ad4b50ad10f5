#include "framework/core/utils/Packer.h"

#include <stdexcept>
#include <zip.h>

namespace Tessane {

namespace {

// The date of every entry, so that equal content gives equal bytes: a bundle is named by its MD5.
constexpr zip_uint16_t FirstOfJanuary1980 = 1 << 5 | 1;

void Require(bool succeeded, const std::string& what) {
    if (!succeeded) throw std::runtime_error("ZIP archive: cannot " + what);
}

// The end record alone. libzip writes nothing for an archive without entries.
std::string EmptyArchive() { return "PK\x05\x06" + std::string(18, '\0'); }

// libzip fills static numbers at its first opening, without a lock, and refuses a thread that reads them half filled.
// So this archive is opened before there are threads.
const ZipWriter first;

}  // namespace

ZipWriter::ZipWriter()
    : _buffer(zip_source_buffer_create(nullptr, 0, 0, nullptr), zip_source_free), _archive(nullptr, zip_discard) {
    _archive.reset(zip_open_from_source(_buffer.get(), ZIP_TRUNCATE, nullptr));
    Require(_archive != nullptr, "begin");
    zip_source_keep(_buffer.get());  // the archive has taken one hold; ours outlasts its closing
}

void ZipWriter::CreateZipEntry(const std::string& entryName, std::string content, CompressionLevel compressionLevel) {
    Require(!entryName.empty(), "add an entry without a name");
    const std::string& kept = _contents.emplace_back(std::move(content));
    zip_source_t* source = zip_source_buffer(_archive.get(), kept.data(), kept.size(), 0);
    const zip_int64_t index = zip_file_add(_archive.get(), entryName.c_str(), source, ZIP_FL_ENC_UTF_8);
    if (index < 0) zip_source_free(source);
    Require(index >= 0, "add " + entryName);
    Require(zip_file_set_dostime(_archive.get(), index, 0, FirstOfJanuary1980, 0) == 0, "date " + entryName);

    const int method = compressionLevel == CompressionLevel::NoCompression ? ZIP_CM_STORE : ZIP_CM_DEFLATE;
    const int effort = compressionLevel == CompressionLevel::Optimal ? 9 : 1;
    Require(zip_set_file_compression(_archive.get(), index, method, effort) == 0, "compress " + entryName);
}

std::string ZipWriter::Finish() && {
    if (zip_get_num_entries(_archive.get(), 0) == 0) return EmptyArchive();
    Require(zip_close(_archive.get()) == 0, "write");
    _archive.release();  // closing has freed it

    zip_stat_t status;
    Require(zip_source_stat(_buffer.get(), &status) == 0 && zip_source_open(_buffer.get()) == 0, "read back");
    std::string bytes(status.size, '\0');
    Require(zip_source_read(_buffer.get(), bytes.data(), bytes.size()) == std::ssize(bytes), "read back");
    return bytes;
}

std::string Packer::CreateZip(Entries entries, CompressionLevel compressionLevel) {
    try {
        ZipWriter archive;
        for (auto& [name, content] : entries) archive.CreateZipEntry(name, std::move(content), compressionLevel);
        return std::move(archive).Finish();
    } catch (const std::exception&) {
        return {};
    }
}

std::string Packer::CreateZip(std::string entryName, std::string content, CompressionLevel compressionLevel) {
    Entries entries;
    entries.emplace_back(std::move(entryName), std::move(content));
    return CreateZip(std::move(entries), compressionLevel);
}

}  // namespace Tessane
