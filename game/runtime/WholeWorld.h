#pragma once
#include "framework/net/connection/IDataUpdateListener.h"

#include <functional>
#include <map>

namespace Velmora {

namespace Bridge {
class Root;
}

// Some answers describe a part of the root completely, above all those to a login and a resume. Whatever they leave out
// has gone meanwhile. All other news only tells what has changed, even if it comes while such an answer is awaited.
class WholeWorld final : public Tessane::IDataUpdateListener {
public:
    using Mark = std::function<void(bool isWhole)>;  // whether the next document replaces that part of the root

    // Passes each document on. Both must outlive it.
    WholeWorld(Bridge::Root& data, Tessane::IDataUpdateListener& next) : _data(data), _next(next) {}

    void ExpectFrom(int requestId, bool namesAllBattles);  // a login or a resume: all guilds and battles
    void ExpectPartFrom(int requestId, Mark mark);
    void End();  // the answer is in the root

    void OnDataUpdate(const Tessane::Document& updatedData, const Tessane::Model::Root& originalData) override;

private:
    void MarkWorld(bool isWhole, bool namesAllBattles);

    Bridge::Root& _data;
    Tessane::IDataUpdateListener& _next;
    std::map<int, Mark> _expected;  // by request id
    Mark _marked;                   // by the last document
};

}  // namespace Velmora
