/*
 * Gathers written text in a memory buffer and hands it to the open file when asked, when the
 * buffer grows large, before a read and on closing. One mutex guards the file and the buffer
 * together, so reads and writes from several threads cannot mix. A null file marks a closed
 * stream, which is why it is tested under the lock before use.
 */
#include "framework/core/files/FileStream.h"

#include "framework/core/utils/StringUtils.h"

#include <system_error>
#include <utility>

namespace Tessane {

namespace {

// Compared after the new text is added, so a single large write may pass it and then goes out
// whole.
constexpr std::size_t LargestBuffer = 64 * 1024;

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
    return bytes ? std::optional(StringUtils::DecodeByMark(std::move(*bytes))) : std::nullopt;
}

std::vector<std::string> FileStream::ReadLines(std::uint32_t offset, std::uint32_t linesToRead) {
    const std::string text = ReadString().value_or("");
    std::vector<std::string> lines;
    // "a\r\nb" gives "a" with `end` 1; the pair there moves `start` to 3, where "b" begins. A line
    // end that closes the text adds no empty line after it.
    for (std::size_t start = 0, index = 0; start < text.size() && (linesToRead == 0 || lines.size() < linesToRead);
         ++index) {
        const std::size_t end = std::min(text.find_first_of("\r\n", start), text.size());
        if (index >= offset) lines.push_back(text.substr(start, end - start));
        start = end + (text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
    }
    return lines;
}

void FileStream::ProcessLines(const std::function<void(const std::string&)>& processLine) {
    // The lines are collected first, so the callback runs without the lock and may use this
    // stream.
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
    // The file leaves the member before the write, so the stream counts as closed even if writing
    // throws.
    if (const auto file = std::move(_file)) WriteBuffer(*file);
}

bool FileStream::IsClosed() const {
    const std::lock_guard lock(_mutex);
    return !_file;
}

void FileStream::WriteBuffer(IFile& file) {
    // Emptied before the call: after a failure a second try could put part of the text into the
    // file twice.
    if (!_buffer.empty()) file.Append(std::exchange(_buffer, {}));
}

}  // namespace Tessane
