/*
 * Puts the current season's number, name, picture, division and remaining time on a header.
 * Changes of the season, the catalogue or the language lead to the same full Refresh, which reads
 * everything anew from the model.
 */
#include "client/season/SeasonHeader.h"

#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/start/Localization.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

const Registered<SeasonHeader> registered;

std::uint64_t FileOf(const Bridge::StaticSeasonBackground& pictures, SeasonPicture picture) {
    if (picture == SeasonPicture::Home) return pictures.HomeBg.Value;
    return picture == SeasonPicture::Hub ? pictures.SeasonHubBg.Value : pictures.MainBackground.Value;
}

}  // namespace

void SeasonHeader::OnEnable() {
    Listen<Bridge::Season>(&SeasonHeader::Refresh);
    Listen<Bridge::StaticSeasons>(&SeasonHeader::Refresh);
    Listen<LocalizationChangedEvent>(&SeasonHeader::Refresh);
    // Fills the header at once, without waiting for one of the changes above.
    Refresh();
}

void SeasonHeader::Refresh() {
    const auto data = GameServices::Data();
    if (!data) return;
    const Bridge::Season& season = data->Season;
    const auto known = data->StaticSeasons.Find(season.No.Value);
    // Leaves before any part is touched, so number, name and timer go on showing the same season
    // together.
    if (!known && !_showsUnknownSeason) return;

    _no->SetText(season.No.Value);
    // From here on the season may be missing from the catalogue; then the name is empty and the
    // picture's file is 0.
    _name->SetText(known ? Localization::ReplaceServerTags(known->Name.Value) : "");
    _background->Setup(known ? FileOf(known->Background, _picture) : 0);
    _division->SetText(OwnDivision());
    // A season that ends exactly now counts as ended and gets no countdown.
    if (GameServices::GetCurrentTimestamp() < season.EndTimestamp.Value)
        _timer->SetTimer(GameServices::GetCurrentTimestamp, season.EndTimestamp.Value);
    else
        _timer->StopAndHideTimer();
}

int OwnDivision() {
    const auto guild = OwnGuild();
    return guild ? guild->Division.Value : 0;
}

}  // namespace Velmora
