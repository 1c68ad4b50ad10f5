/*
 * Lets one request run at a time. A pull calls the handler, and if that answers true, further
 * pulls are ignored until the owner calls UpdateFinished.
 */
#include "client/guild/chat/PullScrollBehaviour.h"

#include "engine/content/Registered.h"
#include "framework/ui/scroll/ScrollRectEx.h"

namespace Velmora {

static const Registered<PullScrollBehaviour> registered;

void PullScrollBehaviour::OnEnable() { Listen(_scrollRect->OnPullEnd, &PullScrollBehaviour::OnPullEnd); }

void PullScrollBehaviour::OnPullEnd() {
    if (_isUpdating || !_onPulled) return;
    // The handler must not call UpdateFinished before it returns true: this assignment would set
    // the flag again, and later pulls would be ignored.
    _isUpdating = _onPulled();
    ShowHint();
}

// A false moreLoaded changes only the hint; the next pull still calls the handler.
void PullScrollBehaviour::UpdateFinished(bool moreLoaded) {
    _isUpdating = false;
    _moreLoaded = moreLoaded;
    ShowHint();
}

void PullScrollBehaviour::ShowHint() {
    _updatingText->SetActive(_isUpdating);
    _pullText->SetActive(!_isUpdating && _moreLoaded);
    _noMoreText->SetActive(!_isUpdating && !_moreLoaded);
}

}  // namespace Velmora
