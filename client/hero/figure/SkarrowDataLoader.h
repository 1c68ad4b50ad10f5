#pragma once
#include "client/hero/figure/SkarrowRendererData.h"
#include "framework/assets/AssetHandle.h"
#include "game/model/player/PlayerMount.h"
#include "game/model/player/PlayerSkin.h"

namespace Velmora {

class SkarrowBackground;
class SkarrowMount;
class SkarrowRendererInstance;

// Kestrow's hero as a figure, in Widgets/Hero: the look's skin colour is the character, its armour the background.
// While it is enabled it follows the changes of its player's look, unless their id is 0.
class SkarrowDataLoader : public Component {
public:
    using Look = std::optional<Bridge::PlayerSkin>;
    using OnLoaded = Callback<SkarrowRendererInstance&>;

    // Only the last call counts. `onLoaded` comes a single time, and within the call if all is at hand. Without a look
    // there is no figure, and nobody is called.
    void Load(const Look& skin, std::int64_t playerId) { Load(skin, playerId, _context); }
    void Load(const Look& skin, std::int64_t playerId, RenderContext context, OnLoaded onLoaded = {});
    void Load(const Look& skin, std::int64_t playerId, RenderContext context, const Bridge::PlayerMount& mount,
              OnLoaded onLoaded);
    void Initialize() { _context = _defaultContext; }
    void Clear();  // removes miniature and mount badge, and follows nobody any more

    Ref<SkarrowRendererInstance> Instance() const { return _instance; }
    RenderContext CurrentContext() const { return _context; }

    bool IsLoading() const;
    bool AllElementsLoadedSuccessfully() const;
    bool UsesStandIns() const;             // shipped files, which sharper ones are to replace
    void AfterLoading(Callback<> action);  // at once when nothing is loading

protected:
    void OnEnable() override;

private:
    enum class Character { None, Loading, Shown, Missing };  // missing: the default one stands in

    void ShowCharacter(std::uint64_t itemId);
    void TellIfLoaded();
    Routine CallAfterLoading(Callback<> action);

    Ref<SkarrowRendererInstance> _instance = Field("_instance", Optional);
    RenderContext _defaultContext = Field("_defaultContext");
    std::string _defaultSkin = Field("_defaultSkin");  // a path, read when needed: its pieces come after the scene
    Ref<SkarrowBackground> _background = Field("_background", Optional);
    Ref<SkarrowMount> _mount = Field("_mount", Optional);

    RenderContext _context = _defaultContext;
    std::int64_t _playerId = 0;
    OnLoaded _onLoaded;
    Character _character = Character::None;
    AssetRef _file;  // of the character
    Latest _arrival;
};

}  // namespace Velmora
