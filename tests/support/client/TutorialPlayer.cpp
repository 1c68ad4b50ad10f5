#include "tests/support/client/TutorialPlayer.h"

#include "client/battle/roll/PlayButton.h"
#include "client/tutorial/TutorialStep.h"
#include "client/tutorial/TutorialTag.h"
#include "engine/canvas/Graphic.h"
#include "engine/input/Button.h"
#include "localserver/world/PlayedWorld.h"
#include "tests/support/engine/TextFaults.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr double Patience = 120, Glance = 0.25, LongFrame = 0.1;

const std::set<std::string> ChapterNames = {"show main panel",      "tap edit button",        "enter training",
                                            "open hero edit panel", "enter training preview", "dialogue after skirmish",
                                            "gm message 1"};
// Besides the first step of each tag.
const std::set<std::string> NamesWorthALook = {"highlight dialogue button", "dialogue", "dialogue 2", "score reached"};

const Seen* FrontMostAt(Vector2 point) {
    Display::Current().Compose(Scene::Current().Root());
    return Display::Current().FrontMost(point);
}

}  // namespace

TutorialPlayer::TutorialPlayer(std::string product) : ShellTest(product, Server::PlayedWorld(product)) {}

bool TutorialPlayer::IsRunning() {
    const auto tutorials = GameServices::TryGetService<TutorialManager>();
    return tutorials && tutorials->IsAnyTutorialActive();
}

void TutorialPlayer::Begin(std::optional<int> savedStep) {
    if (savedStep) _server.Control(fmt::format("tutorial {}", *savedStep));
    PlayAsGuest();
    ASSERT_TRUE(StepUntil([this] { return IsRunning(); }));
}

void TutorialPlayer::Resume() {
    StartAgain();
    ASSERT_TRUE(StepUntil([this] { return IsRunning(); }));
}

// ---- Waiting

void TutorialPlayer::Step() {
    if (!_takesLongFrames || IsAnythingUnderWay()) return ShellTest::Step();
    _clock->Advance(LongFrame);
    _application->Step(LongFrame);
}

bool TutorialPlayer::WaitFor(const std::function<bool()>& condition, double seconds) {
    const Temporarily hurry(_takesLongFrames, true);
    for (const double end = Now() + seconds; !condition(); Step())
        if (Now() >= end) return false;
    return true;
}

void TutorialPlayer::Wait(double seconds) {
    std::ignore = WaitFor([] { return false; }, seconds);
}

// ---- Seeing

bool TutorialPlayer::IsFrontMost(const Engine::Ref<SceneObject>& object) {
    if (!object) return false;
    LayOutNow(Root());
    const Seen* front = FrontMostAt(object->WorldBounds().Center());
    for (const SceneObject* at = front ? &front->Element->Object() : nullptr; at; at = at->Parent())
        if (at == object.Get()) return true;
    return false;
}

std::string TutorialPlayer::OnTopOf(Vector2 point) {
    const Seen* front = FrontMostAt(point);
    return front ? front->Element->Object().Path() : "nothing";
}

Engine::Ref<SceneObject> TutorialPlayer::Wanted() {
    const std::string tag = Tutorials().TutorialTag();
    if (tag.empty()) return {};
    std::vector<Engine::Ref<SceneObject>> tagged;
    Root().ForEachBelow([&](SceneObject& object) {
        const auto own = object.Get<TutorialTag>();
        if (own && own->Tag().starts_with(tag) && object.Get<Button>() && object.IsActiveInHierarchy())
            tagged.emplace_back(&object);
    });
    const auto found = std::ranges::find_if(tagged, [this](const auto& object) { return IsFrontMost(object); });
    return found != tagged.end() ? *found : nullptr;
}

bool TutorialPlayer::StepUntilWanted() {
    return WaitFor([this] { return static_cast<bool>(Wanted()); }, 20);
}

// Whether the words lie below the veil, which covers all that takes no taps.
bool TutorialPlayer::IsVeiled(const std::string& words) {
    const auto label = Find(words), veil = Find("TutorialBlocker/Dark");
    if (!IsShown(words) || !veil || !veil->IsActiveInHierarchy()) return false;
    Display::Current().Compose(Scene::Current().Root());
    const auto place = [](const auto& object) {
        return std::ranges::find(Display::Current().Elements(), object.Get(),
                                 [](const Seen& seen) { return &seen.Element->Object(); });
    };
    return place(label) < place(veil);
}

// Checks the step's look. If a hand shows, it must be on what the step asks for.
void TutorialPlayer::Look() {
    const auto& step = dynamic_cast<const TutorialStep&>(*Tutorials().CurrentStep());
    EXPECT_THAT(TextFaults(), testing::IsEmpty()) << "step " << Index();
    for (const char* speech : {"Cloud/Speech", "Speech/Words", "TutorialMessage/Words"})
        EXPECT_FALSE(IsVeiled(speech)) << "step " << Index();
    if (const auto roll = Find("TrainingPanel/Roll"); roll && step.BlockInput) {
        EXPECT_EQ(roll->Get<Button>()->CurrentLook(), Button::Look::Disabled) << "step " << Index();
    }
    if (!_pictures || !_pictured.insert(std::to_string(Index())).second) return;
    const bool opensChapter = Index() == 1 || ChapterNames.contains(step.Name);
    const bool isNewTag = _pictured.insert(step.Tag).second;
    if (!isNewTag && !opensChapter && !NamesWorthALook.contains(step.Name)) return;

    Wait(0.75);
    if (step.ShowHand && isNewTag && !_hammers) {
        ASSERT_TRUE(WaitFor([this] { return IsShown("TutorialHand"); }, 16)) << "step " << Index();
        StepFrames(2);
        ASSERT_TRUE(Wanted());
        EXPECT_TRUE(Wanted()->WorldBounds().Contains(Find("TutorialHand")->WorldPosition())) << "step " << Index();
    }
    EXPECT_EQ(IsShown("TutorialFrame"), step.ShowMarker) << "step " << Index();
    const std::string name = opensChapter ? std::to_string(++_chapter) : fmt::format("step{:03}", Index());
    TakePicture(fmt::format("{}-tutorial-{}{}", _product, name, *_pictures));
}

// ---- Playing

void TutorialPlayer::Act(double secondsInStep) {
    if (Wanted()) {
        Look();
        if (const auto wanted = Wanted()) Tap(*wanted);
        return;
    }
    if (IsFrontMost(Find("ChangePlayerName/Input")) && !IsShown("ChangePlayerName/Confirm")) {
        Tap("ChangePlayerName/Input");
        return Type("Wren");
    }
    for (const char* path : {"ChangePlayerName/Confirm", "LevelUp/Collect", "CritAttack/Collect", "CritAttack/Middle"})
        if (IsFrontMost(Find(path))) return Tap(path);

    const bool isSkirmish = Tutorials().CurrentStep()->Name == "wait for battle finished";
    if (isSkirmish && secondsInStep > 5) _clock->Advance(1);
    if ((isSkirmish || secondsInStep > 5) && IsFrontMost(Find("TrainingPanel/Roll"))) Tap("TrainingPanel/Roll");
}

// Mostly taps. Now and then the player holds the button down for a while.
void TutorialPlayer::Hammer() {
    const auto button = Find("TrainingPanel/Roll");
    if (!IsFrontMost(button)) return Step();
    if (++_hammerings % 23 != 0) return Tap(*button);
    Press(button->WorldBounds().Center());
    Wait(3);
    Release();
}

void TutorialPlayer::PlayUntil(const std::function<bool()>& isDone) {
    const Temporarily hurry(_takesLongFrames, true);
    int index = Index();
    for (double stepBegan = Now(); !isDone() && !HasFatalFailure();) {
        ASSERT_TRUE(IsRunning()) << "it has ended at step " << Index();
        if (std::exchange(index, Index()) != Index()) stepBegan = Now();
        const double seconds = Now() - stepBegan;
        if (seconds > Patience) {
            Engine::TakePicture(_product + "-tutorial-stuck");
            FAIL() << "step " << index << ", \"" << Tutorials().CurrentStep()->Name
                   << "\", does not go on; in front is " << OnTopOf(Find("Canvas")->WorldBounds().Center());
        }
        if (seconds > 0) Act(seconds);
        for (const double next = Now() + Glance; Now() < next && !isDone();) _hammers ? Hammer() : Step();
    }
}

void TutorialPlayer::PlayUntilStep(int index) {
    PlayUntil([this, index] { return Index() >= index; });
}

void TutorialPlayer::PlayToTheEnd() {
    PlayUntil([this] { return !IsRunning(); });
}

}  // namespace Velmora
