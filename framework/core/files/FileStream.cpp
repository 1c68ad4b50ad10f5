#include "framework/core/files/FileStream.h"

#include <iconv.h>
#include <system_error>
#include <utility>

namespace Tessane {

namespace {

using namespace std::string_view_literals;

constexpr std::size_t LargestBuffer = 64 * 1024;

std::string ToUtf8(std::string text, const char* encoding) {
    const iconv_t converter = iconv_open("UTF-8", encoding);
    if (converter == reinterpret_cast<iconv_t>(-1)) throw std::system_error(errno, std::generic_category(), encoding);
    std::string result(text.size() * 2, '\0');  // two bytes become three at most
    char *from = text.data(), *to = result.data();
    std::size_t unread = text.size(), room = result.size();
    iconv(converter, &from, &unread, &to, &room);
    iconv_close(converter);
    if (unread > 0) throw std::system_error(EILSEQ, std::generic_category(), encoding);
    result.resize(result.size() - room);
    return result;
}

std::string Decode(std::string bytes) {
    // The longer mark first where one begins with another.
    constexpr std::pair<std::string_view, const char*> Marks[] = {{"\xFF\xFE\0\0"sv, "UTF-32LE"},
                                                                  {"\0\0\xFE\xFF"sv, "UTF-32BE"},
                                                                  {"\xFF\xFE"sv, "UTF-16LE"},
                                                                  {"\xFE\xFF"sv, "UTF-16BE"}};
    for (const auto& [mark, encoding] : Marks)
        if (bytes.starts_with(mark)) return ToUtf8(bytes.substr(mark.size()), encoding);
    constexpr std::string_view Utf8Mark = "\xEF\xBB\xBF";
    if (bytes.starts_with(Utf8Mark)) bytes.erase(0, Utf8Mark.size());
    return bytes;
}

}  // namespace

void FileStreamFlusher::Flush() const {
    if (const auto stream = _stream.lock()) stream->Flush();
}

FileStream::~FileStream() {
    try {
        Dispose();
    } catch (const std::system_error&) {  // nobody is left to tell
    }
}

std::optional<std::string> FileStream::ReadBytes() {
    const std::lock_guard lock(_mutex);
    if (!_file) return std::nullopt;
    WriteBuffer(*_file);
    return _file->ReadAll();
}

std::optional<std::string> FileStream::ReadString() {
    auto bytes = ReadBytes();
    return bytes ? std::optional(Decode(std::move(*bytes))) : std::nullopt;
}

std::vector<std::string> FileStream::ReadLines(std::uint32_t offset, std::uint32_t linesToRead) {
    const std::string text = ReadString().value_or("");
    std::vector<std::string> lines;
    for (std::size_t start = 0, index = 0; start < text.size() && (linesToRead == 0 || lines.size() < linesToRead);
         ++index) {
        const std::size_t end = std::min(text.find_first_of("\r\n", start), text.size());
        if (index >= offset) lines.push_back(text.substr(start, end - start));
        start = end + (text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
    }
    return lines;
}

void FileStream::ProcessLines(const std::function<void(const std::string&)>& processLine) {
    for (const std::string& line : ReadLines()) processLine(line);
}

std::optional<FileStreamFlusher> FileStream::Write(std::string_view content, bool flush) {
    const std::lock_guard lock(_mutex);
    if (!_file || content.empty()) return std::nullopt;
    _buffer += content;
    if (flush || _buffer.size() >= LargestBuffer) WriteBuffer(*_file);
    return flush ? std::nullopt : std::optional(FileStreamFlusher(weak_from_this()));
}

std::optional<FileStreamFlusher> FileStream::Write(const std::vector<std::string>& lines, bool flush) {
    std::string text;
    for (const std::string& line : lines)
        if (!line.empty()) text.append(line).push_back('\n');
    return Write(text, flush);
}

void FileStream::Flush() {
    const std::lock_guard lock(_mutex);
    if (_file) WriteBuffer(*_file);
}

void FileStream::Dispose() {
    const std::lock_guard lock(_mutex);
    if (const auto file = std::move(_file)) WriteBuffer(*file);
}

bool FileStream::IsClosed() const {
    const std::lock_guard lock(_mutex);
    return !_file;
}

void FileStream::WriteBuffer(IFile& file) {
    if (!_buffer.empty()) file.Append(std::exchange(_buffer, {}));
}

}  // namespace Tessane
