/*
 * Serves two tasks with one form: founding a guild and changing the own one, told apart by
 * _isEditMode, which Setup takes from the config. Setup fills the inputs, level and type; each
 * text change then runs ValuesChanged, which renews the counters, the prices and the create
 * switch. The two option lists write straight into _reqLevel and _guildType. CreateGuild and
 * UpdateGuild send the form, and each returns at once in the other's mode. An accepted edit closes
 * the panel, while CreateGuild does not close it itself.
 */
#include "client/guild/create/GuildCreatePanel.h"

#include "client/guild/banner/GuildBannerDisplay.h"
#include "client/guild/banner/GuildBannerLooks.h"
#include "client/guild/create/GuildBannerEditPanel.h"
#include "client/guild/create/GuildOptionSlot.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "engine/input/InputField.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

const Registered<GuildCreatePanel> registered{
    {"CloseGuildCreate", &GuildCreatePanel::CloseGuildCreate}, {"CreateGuild", &GuildCreatePanel::CreateGuild},
    {"UpdateGuild", &GuildCreatePanel::UpdateGuild},           {"EditGuildBanner", &GuildCreatePanel::EditGuildBanner},
    {"ChooseReqLevel", &GuildCreatePanel::ChooseReqLevel},     {"ChooseGuildType", &GuildCreatePanel::ChooseGuildType},
    {"OnClickBlocker", &GuildCreatePanel::OnClickBlocker}};
const Registered<GuildEditPanel> registeredEdit;

// The first level is also the default of a new guild.
const std::vector RequiredLevels{0, 10, 20, 30, 40, 50, 70, 100, 150, 200, 250, 300};
const std::vector GuildTypes{GuildType::Close, GuildType::Open};

// A price or a balance that is not present refuses the founding; a missing price does not count as
// free. Having exactly the price is enough.
bool CanPayForAGuild(const Bridge::Root& data) {
    const auto& price = data.Setup.GuildCreateCostGems;
    return data.Player.Gems.Present() && price.Present() && data.Player.Gems.Value >= price.Value;
}

}  // namespace

void GuildCreatePanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    const Config& own = config.As<Config>();
    _isEditMode = own.IsEditMode;
    _onClose = own.OnClose;
    // The pointer is shared, not the look copied, so that changes made in the banner editor show
    // here.
    _newGuildBanner = own.GuildBannerLook ? own.GuildBannerLook
                                          : std::make_shared<Bridge::GuildBannerLook>(GuildBannerLooks::MissingSkin);
    _editMode->SetState(_isEditMode);

    // The present guild is needed in both modes, for the notice that a founding leaves it. The
    // second pointer stays null in a founding, so a player who is in a guild still begins with
    // empty inputs and the defaults.
    const auto present = OwnGuild(), guild = _isEditMode ? present : nullptr;
    _leavesGuild->SetState(present != nullptr);
    if (present) _formerGuild->SetText(present->Name.Value);
    _nameInput->SetText(guild ? guild->Name.Value : "");
    _descriptionInput->SetText(guild ? guild->Description.Value : "");
    _reqLevel = guild ? guild->ReqLevel.Value : RequiredLevels.front();
    _guildType = guild ? guild->GuildType() : GuildType::Open;
    ShowBanner();
    ShowOptions();
}

void GuildCreatePanel::OnEnable() {
    Listen(_nameInput->ValueChangedEvent, &GuildCreatePanel::ValuesChanged);
    Listen(_descriptionInput->ValueChangedEvent, &GuildCreatePanel::ValuesChanged);
    // Counters, prices and the switch have to be right before the first keystroke too.
    ValuesChanged();
}

void GuildCreatePanel::ValuesChanged() {
    const Bridge::Root& data = *GameServices::Data();
    _nameCharacterLimitText->SetText(_nameInput->Length(), _nameInput->CharacterLimit());
    _descriptionCharacterLimitText->SetText(_descriptionInput->Length(), _descriptionInput->CharacterLimit());
    _guildCreateCost->SetText(data.Setup.GuildCreateCostGems.Value);
    _ownGems->SetText(data.Player.Gems.Value);
    // The length must exceed the minimum: with 3, a name of three characters is refused and one of
    // four passes. Gems matter only for a founding.
    _createSwitch->SetState(_nameInput->Length() > _minGuildNameLength && (_isEditMode || CanPayForAGuild(data)));
}

void GuildCreatePanel::ShowBanner() {
    const auto guild = OwnGuild();
    // The plain banner is set up by guild id in edit mode, with -1 if there is no guild. A
    // founding has no id yet, so it passes the look itself.
    if (_guildBanner && _isEditMode)
        _guildBanner->Setup(guild ? guild->Id : -1);
    else if (_guildBanner)
        _guildBanner->Setup(*_newGuildBanner);
    if (_guildBannerAnimated) _guildBannerAnimated->Setup(_isEditMode ? BannerOf(guild) : *_newGuildBanner, true);
}

// ---- The two lists

void GuildCreatePanel::ShowOptions() {
    GuildOptionSlot::Write(*_requiredLevelLabel, _reqLevel);
    GuildOptionSlot::Write(*_guildTypeLabel, _guildType);
}

// Serves both lists. The chosen option is held by reference in the rows' callbacks, so it must be
// a field of the panel and not a local. The option itself is copied, as it ends with the row's
// setup. In the level list, a tap on row 3 writes 30 into _reqLevel, closes the lists and renews
// the labels.
template <class Option>
void GuildCreatePanel::ListOptions(ScrolledSlots& list, const std::vector<Option>& options, Option& chosen) {
    list.RebuildSlots(static_cast<int>(options.size()), [&](GuildOptionSlot& slot, int index) {
        const Option option = options[index];
        slot.Setup(option, option == chosen, Late([this, &chosen, option] {
                       chosen = option;
                       CloseLists();
                       ShowOptions();
                   }));
    });
}

void GuildCreatePanel::ChooseReqLevel() {
    // Rebuilt before each toggle, so that the mark stands on the present choice.
    ListOptions(*_requiredLevels, RequiredLevels, _reqLevel);
    Toggle(*_chooseReqLevelSwitch);
}

void GuildCreatePanel::ChooseGuildType() {
    ListOptions(*_guildTypeSlots, GuildTypes, _guildType);
    Toggle(*_chooseGuildTypeSwitch);
}

void GuildCreatePanel::Toggle(MultiSwitch& list) {
    // A state of 0 or below counts as closed, so a negative one opens the list as well.
    const bool opens = list.State() <= 0;
    list.SetState(opens);
    _blocker->SetState(opens);
}

// Closes both lists, so callers need not know which one is open.
void GuildCreatePanel::CloseLists() {
    _chooseReqLevelSwitch->SetState(false);
    _chooseGuildTypeSwitch->SetState(false);
    _blocker->SetState(false);
}

// ---- Leaving

void GuildCreatePanel::CreateGuild() {
    if (_isEditMode) return;
    GameServices::Game()->GuildActions.CreateGuild(_nameInput->Text(), _descriptionInput->Text(), *_newGuildBanner,
                                                   _reqLevel, _guildType == GuildType::Open);
}

void GuildCreatePanel::UpdateGuild() {
    if (!_isEditMode) return;
    GameServices::Game()->GuildActions.EditGuild(_nameInput->Text(), _descriptionInput->Text(), _reqLevel,
                                                 _guildType == GuildType::Open,
                                                 LateUntilDisabled(&GuildCreatePanel::OnGuildUpdated));
}

void GuildCreatePanel::OnGuildUpdated(bool isAccepted) {
    Services::Log().Info(isAccepted ? "edit guild success" : "edit guild failed");
    // A refused edit leaves the panel open with what was typed.
    if (isAccepted) Close();
}

void GuildCreatePanel::EditGuildBanner() {
    if (_isEditMode) return PanelsManager::Show(PanelType::GuildBannerEdit);
    // The editor changes _newGuildBanner in place, so ShowBanner only has to redraw it on closing.
    PanelsManager::Show(
        PanelType::GuildBannerEdit,
        GuildBannerEditPanel::Config{
            .CreateGuildMode = true, .BannerLook = _newGuildBanner, .OnClose = Late(&GuildCreatePanel::ShowBanner)});
}

void GuildCreatePanel::Close() {
    // The opener is told before the base closes the panel.
    _onClose();
    GamePanel::Close();
}

void GuildCreatePanel::CloseGuildCreate() {
    _onClose();
    // Two panels go: this one and the banner's step.
    GameServices::GetService<PanelsManager>()->Close(2);
}

}  // namespace Velmora
