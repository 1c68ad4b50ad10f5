#pragma once
#include "client/shell/widgets/SpriteCache.h"
#include "engine/scene/Owner.h"

#include <deque>
#include <map>
#include <set>

namespace Velmora {

// Hands out pictures that take a while to get: from memory while anybody still shows them, else from their file, else
// from their maker. They are read or made one after the other, in the order of asking, and once for all who wait for
// the same key. A picture that nobody waits for any more when its turn comes is left out. A failure is not remembered,
// except for ten minutes that there is no such picture. The queue is a member of the service that brings the makers.
class PictureQueue : public Owner {
public:
    enum class Memory { Always, UnlessScarce };  // scarce: on devices of quality 50

    struct Made {
        Sprite Picture{};         // none is a failure
        bool MayBeStored = true;  // otherwise only those who wait get it, and it is kept nowhere
        bool IsMissing = false;   // there is none to be had
    };
    struct Order {
        std::string Key;                              // names one version of one picture
        std::function<Routine(Callback<Made>)> Make;  // ending without an answer is a failure
        std::string File{};                           // in the file storage; empty: it is never saved
        std::string OlderFiles{};                     // a pattern, "101_*": these go from its folder when it is saved
    };

    PictureQueue(std::string name, Memory memory) : _name(std::move(name)), _memory(memory) {}  // a name for the log

    // A picture in memory comes inside the call. A file that is no picture is deleted, and the picture made anew.
    void Get(Order order, Callback<Sprite> onPicture);

    // Empties a folder of the file storage on a pool thread, but leaves the folders in it.
    static void RemoveFiles(std::string folder, const std::string& jobName);

private:
    struct Request {
        PictureQueue::Order Order;
        std::vector<Callback<Sprite>> Waiting{};
    };

    Routine Serve();  // until nobody waits any more
    Routine Fetch(Order order);
    Routine Read(Order order);
    void HandOut(const Made& made);  // to those who wait for the first request

    const std::string _name;
    const Memory _memory;
    SpriteCache _cache;
    std::map<std::string, double> _missing;  // by key, since when
    std::deque<Request> _requests;           // the first is being served
    std::set<std::string> _unsaved;          // by key: handed out, but a pool thread is still saving them
    Latest _serving;
    Latest _question;  // to the file or to the maker
    Made _made;        // the answer
};

}  // namespace Velmora
