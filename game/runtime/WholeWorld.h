#pragma once
#include "framework/net/connection/IDataUpdateListener.h"

namespace Velmora {

namespace Bridge {
class Root;
}

// The answer to a login or a resume describes guilds and battles whole: whom it leaves out has gone meanwhile. All
// other news are lists of changes, also those that come in while that answer is awaited.
class WholeWorld final : public Tessane::IDataUpdateListener {
public:
    // Passes each document on. Both must outlive it.
    WholeWorld(Bridge::Root& data, Tessane::IDataUpdateListener& next) : _data(data), _next(next) {}

    void ExpectFrom(int requestId, bool namesAllBattles);
    void End();  // the answer has come

    void OnDataUpdate(const Tessane::Document& updatedData, const Tessane::Model::Root& originalData) override;

private:
    void Mark(bool isWhole);

    Bridge::Root& _data;
    Tessane::IDataUpdateListener& _next;
    int _requestId = 0;
    bool _namesAllBattles = false, _isMarked = false;
};

}  // namespace Velmora
