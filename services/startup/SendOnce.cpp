/*
 * Delivers a text from a coroutine that loops until the server accepts it, reading the text anew
 * for each try.
 */
#include "services/startup/SendOnce.h"

namespace Tessane {

SendOnce::SendOnce(Job job) : _job(std::move(job)) { StartOver(); }

void SendOnce::StartOver() { Run(_delivery, Deliver()); }

Routine SendOnce::Deliver() {
    co_await RealSeconds(1);
    while (true) {
        co_await Until([this] { return _job.MayBeSent() && !_job.Text().empty(); });
        // A refusal left from the last try would end the wait below at once.
        _answer.reset();
        _job.Send(_job.Text(), Late(_request, [this](bool accepted) { _answer = accepted; }));
        co_await Until([this] { return _answer.has_value(); });
        if (*_answer) co_return;
        co_await RealSeconds(_job.PauseSeconds);
    }
}

}  // namespace Tessane
