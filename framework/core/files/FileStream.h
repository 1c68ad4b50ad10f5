#pragma once
#include "framework/core/files/FileSystem.h"

#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>
#include <vector>

namespace Tessane {

class FileStream;

// Flushes the stream that gave it, if that is still open.
class FileStreamFlusher {
public:
    explicit FileStreamFlusher(std::weak_ptr<FileStream> stream) : _stream(std::move(stream)) {}
    void Flush() const;

private:
    std::weak_ptr<FileStream> _stream;
};

// An open file of the storage, for any thread. Every read begins at the file's start and sees all that was written;
// every write goes to its end. Failures are thrown, and what could not be written is dropped. Once it is closed, reads
// give nothing and writes do nothing.
class FileStream : public std::enable_shared_from_this<FileStream> {
public:
    explicit FileStream(std::unique_ptr<IFile> file) : _file(std::move(file)) {}
    ~FileStream();  // closes; to hear of a failure, call Dispose first

    std::optional<std::string> ReadBytes();
    std::optional<std::string> ReadString();  // as UTF-8; a byte-order mark tells the file's encoding and is left out
    // Lines end at "\n", "\r" or "\r\n". Skips `offset` lines; `linesToRead` 0 reads all the rest.
    std::vector<std::string> ReadLines(std::uint32_t offset = 0, std::uint32_t linesToRead = 0);
    void ProcessLines(const std::function<void(const std::string&)>& processLine);

    // Text or bytes, as they are. Answers a flusher when it wrote something without flushing.
    std::optional<FileStreamFlusher> Write(std::string_view content, bool flush);
    // Each line that is not empty, followed by "\n".
    std::optional<FileStreamFlusher> Write(const std::vector<std::string>& lines, bool flush);
    void Flush();

    void Dispose();  // flushes and closes
    bool IsClosed() const;

private:
    void WriteBuffer(IFile& file);

    mutable std::mutex _mutex;
    std::unique_ptr<IFile> _file;
    std::string _buffer;
};

}  // namespace Tessane
