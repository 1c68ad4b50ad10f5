#include "client/hero/portrait/HeroAvatarRenderer.h"

#include "client/hero/figure/HeroLookChangedSounds.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/HeroRendererInstance.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/HeroLooks.h"
#include "engine/canvas/Camera.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const Registered<HeroAvatarRenderer> registered{{"ClearSavedRenders", &HeroAvatarRenderer::ClearSavedRenders}};

constexpr std::string_view Folder = "avatars_v5";
constexpr double SecondsToTakePose = 0.3;

}  // namespace

std::string HeroAvatarRenderer::Sitter::Key() const {
    std::string key = Skin.GenerateKey(nullptr);
    if (Emotion != AvatarEmotion::Normal) key += "_e" + NameOf(Emotion);
    if (Mount.Present()) key += fmt::format("_m{}", Mount.Id.Value);
    return key;
}

void HeroAvatarRenderer::OnWake() { GameServices::AddService(this); }
void HeroAvatarRenderer::OnDestroy() { GameServices::RemoveService(this); }

Bridge::PlayerSkin HeroAvatarRenderer::GetSkin(std::int64_t playerId) { return _heroLooks->GetSkin(playerId); }

Bridge::PlayerMount HeroAvatarRenderer::GetMount(std::int64_t playerId, std::int64_t currentTimestamp) {
    return _heroLooks->GetMount(playerId, currentTimestamp);
}

void HeroAvatarRenderer::GetAvatar(std::int64_t playerId, bool showMount, AvatarEmotion emotion,
                                   Callback<Sprite> onPortrait) {
    const Sitter sitter{playerId, GetSkin(playerId),
                        showMount ? GetMount(playerId, GameServices::GetCurrentTimestamp()) : Bridge::PlayerMount(),
                        emotion};
    const std::string key = sitter.Key();
    if (const Sprite portrait = _incomplete.TryGet(key)) return onPortrait(portrait);
    _portraits.Get(
        {.Key = key,
         .Make = [this, sitter](Callback<PictureQueue::Made> onMade) { return Render(sitter, std::move(onMade)); },
         .File = fmt::format("{}/{}.png", Folder, key)},
        std::move(onPortrait));
}

// The figures get player id 0: one that followed a change of look now would be stored under the former look's key.
Routine HeroAvatarRenderer::Render(Sitter sitter, Callback<PictureQueue::Made> onMade) {
    Services::Log().Info(fmt::format("hero avatar: generating: {} player id: {}", sitter.Key(), sitter.PlayerId));
    _tidying.Stop();
    _avatarsCamera->Object().SetActive(true);
    bool isThere = true, isComplete = false, isSharp = false;
    if (_heroRenderer) {
        co_await DressRiggedFigure(sitter);
        isThere = static_cast<bool>(_heroRenderer->Instance());
        isComplete = _heroRenderer->ElementsLoadedSuccessfully();
        isSharp = !_heroRenderer->UsesStandIns();
    } else {
        _skarrowDataLoader->Load(sitter.Skin, 0, RenderContext::GeneralView);
        co_await Frames(1);  // never several portraits in one frame
        co_await Until([this] { return !_skarrowDataLoader->IsLoading(); });
        isComplete = _skarrowDataLoader->AllElementsLoadedSuccessfully();
        isSharp = !_skarrowDataLoader->UsesStandIns();
    }
    const Sprite portrait = isThere ? MakeSprite(_avatarsCamera->TakePicture()) : nullptr;
    _avatarsCamera->Object().SetActive(false);
    if (_heroRenderer) Run(_tidying, AfterFrames(1, [this] { _heroRenderer->Clear(); }));  // unless another one follows
    if (portrait && isSharp && !isComplete) _incomplete.Add(sitter.Key(), portrait);
    onMade({portrait, isComplete && isSharp});
}

Routine HeroAvatarRenderer::DressRiggedFigure(Sitter sitter) {
    _heroRenderer->Setup(sitter.Skin, sitter.Mount, 0);
    co_await Frames(1);  // never several portraits in one frame
    if (!_heroRenderer->Instance()) co_return;
    if (const auto sounds = _heroRenderer->Instance()->Sounds()) sounds->DestroyComponent();  // it dresses silently
    co_await Until([this] { return !_heroRenderer->IsLoading(); });

    // The clips start from their beginning, so that equal looks give equal pictures.
    const Ref<Animator> animator = _heroRenderer->Animator();
    animator->SetEnabled(false);
    animator->SetEnabled(true);
    _heroRenderer->SetupEmotion(sitter.Emotion);
    animator->Advance(SecondsToTakePose);

    const SceneObject& place = sitter.Mount.Present() ? *_riderFacePlace : *_facePlace;
    SceneObject& figure = _heroRenderer->Object();
    figure.Placement.Position = {};
    figure.Placement.Scale = place.Placement.Scale;
    figure.SetWorldPosition(figure.WorldPosition() + place.WorldPosition() - _heroRenderer->Instance()->FacePosition());
}

void HeroAvatarRenderer::ClearSavedRenders() {
    PictureQueue::RemoveFiles(std::string(Folder), "Remove cached avatar renders");
}

}  // namespace Velmora
