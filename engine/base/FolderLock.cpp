#include "engine/base/FolderLock.h"

#include "engine/base/Files.h"

#include <cerrno>
#include <fcntl.h>
#include <stdexcept>
#include <sys/file.h>
#include <system_error>
#include <unistd.h>

namespace Engine {

FolderLock::FolderLock(const std::filesystem::path& folder) {
    MakePrivateFolder(folder);
    _descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (_descriptor < 0) throw std::system_error(errno, std::generic_category(), "cannot open " + folder.string());
    // A file system without locks is no reason not to run.
    if (flock(_descriptor, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    close(_descriptor);
    throw std::runtime_error(folder.string() + " is in use: this program is running there already");
}

FolderLock::~FolderLock() { close(_descriptor); }

}  // namespace Engine
