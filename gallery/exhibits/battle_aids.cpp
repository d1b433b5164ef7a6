// Pages for trying pieces of a fight by hand: a boss's five attacks, and an agent's way.

#include "engine/app/input.h"
#include "engine/app/random.h"
#include "engine/draw/particles.h"
#include "engine/motion/agent.h"
#include "engine/skeleton/skeleton.h"
#include "engine/widget/button.h"
#include "engine/widget/graphic.h"
#include "engine/widget/label.h"
#include "engine/widget/toggle.h"
#include "gallery/gallery.h"
#include "game/battle/character.h"

namespace gallery {
namespace {

/// Moves its object on a page with the arrow keys or WASD.
class MovePlayer : public Component {
public:
    // A component field that FIELDS exposes by name, so a layout can set another pace than 5.
    float speed = 5; ///< In world units a second.
    FIELDS(speed)

private:
    // The speed in units becomes pixels, and the frame's time makes the step independent of the
    // frame rate: with an axis at 1, a speed of 5 and a frame of 0.02 s, the object moves by 0.1
    // unit.
    void Tick() override { Owner().position += Service<Input>().Axes() * (speed * PixelsPerUnit * Time().Delta()); }
};

/// Five buttons that play a boss's attacks, one at a time. Places are art pixels from the boss.
class BossSkill : public Component {
public:
    VIEWS(skill, logText, ground, boss, hero)

private:
    // Show() uses the value as an index into its lines, so a new state needs a line at the same
    // place there.
    enum class State { Idle, EnergyBall, Stomp, Nail, Breath, Meteor };

    static constexpr Vec2 BallSpawn{140, 220};
    static constexpr Vec2 BreathLane{-580, 0};
    static constexpr Vec2 StompSpot{-200, 0};
    static constexpr float MeteorLeft = -1000;
    static constexpr float MeteorRight = -100;
    static constexpr int MeteorWaves = 7;
    static constexpr int MostMeteors = 11;
    static constexpr double LongestEffect = 2;

    void OnStarted() override
    {
        Show(State::Idle);
        // The nail attack plays nothing on the boss and sets the state back by itself, so it is
        // started without RestAfter() and without a look at the state.
        skill[0]->onClick.Listen(*this, [this] { Start(Nail()); });
        // Pointers to members let one listener serve four buttons. Their order is that of the
        // views after the nail's: skill[1] is the energy ball, skill[2] the meteors, skill[3] the
        // breath and skill[4] the stomp.
        for (int button = 1;
             const auto attack : {&BossSkill::EnergyBall, &BossSkill::Meteor, &BossSkill::Breath, &BossSkill::Stomp})
            skill[button++]->onClick.Listen(*this, [this, attack] {
                // While another state is shown, the press is dropped, not queued.
                if (state == State::Idle)
                    Start(RestAfter((this->*attack)()));
            });
    }

    void Show(State shown)
    {
        // One line for each State, in the order of the enum: Meteor has the value 5 and takes the
        // last.
        constexpr std::string_view Lines[] = {"Ilde 상태",        "에너지볼 스킬 진행중", "쿵! 스킬 진행중",
                                              "손톱 스킬 진행중", "브래스 스킬 진행중",   "메테오 스킬 진행중"};
        state = shown;
        logText->SetText(Tr(Lines[static_cast<int>(state)]));
    }

    void IdleMode() { boss->Play("idle", Repeat::Loop); }

    // The removal is started together with the effect, so a caller may forget what it placed. It
    // has to pass a longer time if the effect needs more than LongestEffect.
    Ref<Object> Place(std::string_view name, Vec2 position, double seconds = LongestEffect)
    {
        Object& effect = Instantiate(name, &*ground);
        effect.position = position;
        Start(RemoveLater(effect, seconds));
        return effect;
    }

    // Stretches what takes one second at normal speed over the whole time until the removal: a
    // warning of 1.5 s runs at about 0.67 of its speed, one of 0.9 s at about 1.11. The time must
    // not be zero.
    void Warn(std::string_view name, Vec2 position, float seconds)
    {
        Place(name, position, seconds)->Get<Particles>()->timeScale = 1 / seconds;
    }

    static Routine RemoveLater(Ref<Object> effect, double seconds)
    {
        co_await Seconds(seconds);
        effect->Destroy();
    }

    // The common end of the four attacks that share the check for Idle. The state returns to Idle
    // only when the awaited attack has run out, which keeps their buttons shut until then.
    Routine RestAfter(Routine attack)
    {
        co_await attack;
        IdleMode();
        Show(State::Idle);
    }

    Routine Nail()
    {
        // The hero's position is read once, so the effect stays where he stood even if he moves
        // on.
        Place("VFXNailAtk", hero->position);
        Show(State::Nail);
        co_await Seconds(2.4);
        Show(State::Idle);
    }

    // Keeps the ball itself instead of calling Place(), since it has to steer it each frame and
    // remove it at the end of the flight, long after LongestEffect.
    Routine EnergyBall()
    {
        Show(State::EnergyBall);
        boss->Play("attack1");
        const Ref<Object> ball = Instantiate("VFXEnergyBall", &*ground);
        ball->position = BallSpawn;
        co_await Seconds(0.5);
        IdleMode();
        co_await Seconds(0.23);
        // The ball keeps homing through both phases; only the particles that it plays change.
        for (const auto& [phase, seconds] : BallFlight) {
            ball->Get<Particles>()->Play(phase);
            for (float flown = 0; flown < seconds; flown += Time().Delta()) {
                // Each frame closes a share of the gap equal to the frame's time: 2% at 0.02 s.
                // The ball is thus fast from afar and slows as it nears, and a hero who moves is
                // followed because his position is read anew.
                ball->position += (hero->position - ball->position) * Time().Delta();
                co_await NextFrame();
            }
        }
        ball->Destroy();
    }

    Routine Meteor()
    {
        Show(State::Meteor);
        boss->Play("attack4");
        Random& random = EngineRandom();
        for (int wave = 0; wave < MeteorWaves; ++wave) {
            for (int fallen = 0; fallen < random.Range(0, MostMeteors + 1); ++fallen) {
                // Meteors fall at a random spot on the boss's left, between 1000 and 100 pixels
                // away. Each is removed by its own timer, so several can be seen at once.
                Place("VFXMeteoAtk", {random.Range(MeteorLeft, MeteorRight), 0});
                co_await Seconds(random.Range(0.0f, 0.5f));
            }
            co_await Seconds(random.Range(0.0f, 1.0f));
        }
        co_await Seconds(1);
    }

    // The warning is removed after the same 1.5 s that the routine waits, so the breath takes its
    // place. The breath's effect and the last wait also share a length, 0.933 s, after which
    // RestAfter() puts the boss at rest.
    Routine Breath()
    {
        Show(State::Breath);
        Warn("VFXBreathWarning", BreathLane, 1.5f);
        co_await Seconds(1.5);
        Place("VFXBreathAtk", BreathLane, 0.933);
        boss->Play("attack5");
        co_await Seconds(0.933);
    }

    // The boss starts to move 0.4 s into a warning of 0.9 s, so the two overlap for half a second.
    // The attack takes 1.3 s in all.
    Routine Stomp()
    {
        Show(State::Stomp);
        Warn("VFXHandAtkWarning", StompSpot, 0.9f);
        co_await Seconds(0.4);
        boss->Play("attack2");
        co_await Seconds(0.9);
    }

    // What the ball's particles play and for how many seconds: a flight of 8.467 s in all.
    static constexpr std::pair<std::string_view, float> BallFlight[] = {{"attack2", 8}, {"attack3", 0.467f}};

    std::array<View<Button>, 5> skill;
    View<Label> logText;
    View<> ground;
    View<Skeleton> boss;
    View<> hero;
    State state = State::Idle;
};

/// A score that counts for as long as its timer runs.
class BossBody : public Component {
public:
    VIEWS(scoreTxt, timeTxt, timeGauge, addScore, reTime)

private:
    static constexpr int FullTime = 1200; ///< In tenths of a second.

    void OnStarted() override
    {
        // The comparison counts as 1 or 0, so a press after the time has run out adds nothing.
        addScore->onClick.Listen(*this, [this] { score += timer > 0; });
        // CountDown() never ends, not even at zero, so setting the timer is enough to make it run
        // again. The score is kept.
        reTime->onClick.Listen(*this, [this] { timer = FullTime; });
        Start(CountDown());
    }

    Routine CountDown()
    {
        // The step comes after the wait, so the full time is shown first, and it stops at zero.
        // The whole division drops the tenths: 1199 is shown as 119 s. Presses of the buttons
        // become visible at the next round, at most about 0.1 s later.
        for (;; timer = std::max(timer - 1, 0)) {
            scoreTxt->SetText(Tr("점수 : ") + Raw(std::to_string(score)));
            timeTxt->SetText(Tr("남은시간 : ") + Raw(std::to_string(timer / 10)));
            timeGauge->SetValue(static_cast<double>(timer) / FullTime);
            co_await Seconds(0.1);
        }
    }

    View<Label> scoreTxt;
    View<Label> timeTxt;
    View<Gauge> timeGauge;
    View<Button> addScore;
    View<Button> reTime;
    int score = 0;
    int timer = FullTime;
};

/// Sends an unseen agent of the world to wherever the page is pressed, and shows it and its way on the page.
class Navigate : public Pressable {
public:
    // Read once, in OnStarted(): a later change doesn't recolour the way.
    game::ActionState actionState = game::ActionState::Idle; ///< Chooses the colour of the way.
    bool showPath = true;
    bool showAhead = true; ///< A short ray that tells where up is.
    FIELDS(actionState, showPath, showAhead)
    VIEWS(path, goal, walker, ahead, pathSwitch, aheadSwitch)

private:
    Color PathColor() const
    {
        switch (actionState) {
        case game::ActionState::Idle: return Color::Rgb(0x00ff00);
        case game::ActionState::Return: return Color::Rgb(0xffff00);
        case game::ActionState::Tracking: return Color::Rgb(0xff0000);
        default: return Color::Rgb(0x0000ff);
        }
    }

    void OnStarted() override
    {
        // Made without a parent, so OnDestroyed() has to remove it along with the page.
        ground = Instantiate("GalleryGround");
        agent = ground->Find<Agent>();
        path->style.color = goal->style.color = PathColor();
        Bind(*pathSwitch, showPath);
        Bind(*aheadSwitch, showAhead);
    }

    // The listener keeps a reference to the flag and writes it later, so the flag has to live as
    // long as this component, as its fields do. Setting the toggle first notifies nobody.
    void Bind(Toggle& toggle, bool& isShown)
    {
        toggle.SetOn(isShown, Notify::Nobody);
        toggle.onChanged.Listen(*this, [&isShown](bool isOn) { isShown = isOn; });
    }

    void OnDestroyed() override
    {
        if (ground)
            ground->Destroy();
    }

    void OnPress(Vec2 point) override { pointer = point; }
    void OnMove(Vec2 point) override { pointer = point; }
    // A press and its moves only note the pointer; the agent is sent on release. The point goes
    // from the screen to the page, then from pixels to world units, and last to the nearest place
    // that can be walked on.
    void OnRelease() override
    {
        destination = NearestWalkable(Area().FromScreen(pointer) / PixelsPerUnit);
        agent->SetDestination(destination);
    }

    void Tick() override
    {
        // The agent lives in world units and the page in pixels, so both ends are scaled before
        // they are compared.
        const Vec2 from = agent->Owner().position * PixelsPerUnit;
        const Vec2 way = destination * PixelsPerUnit - from;
        walker->MoveTo(from);
        goal->Area().MoveTo(from + way);
        // The bar is put halfway, made as long as the way and turned to its angle. For a way of
        // (30, 40) from the origin, that is a place of (15, 20), a width of 50 and about 53
        // degrees.
        path->Area().MoveTo(from + way / 2);
        path->Area().Change().width = way.Length();
        path.Owner().rotation = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
        path.SetActive(showPath && !agent->HasArrived());
        // The goal follows the path, so both vanish on arrival or when the switch is off.
        goal.SetActive(path->IsActive());
        ahead.SetActive(showAhead);
    }

    View<Panel> path;
    View<Panel> goal;
    View<Rect> walker;
    View<> ahead;
    View<Toggle> pathSwitch;
    View<Toggle> aheadSwitch;
    Ref<Object> ground;
    Ref<Agent> agent;
    Vec2 pointer;
    Vec2 destination;
};

GALLERY_COMPONENT(MovePlayer);
GALLERY_COMPONENT(BossSkill);
GALLERY_COMPONENT(BossBody);
GALLERY_COMPONENT(Navigate);

} // namespace
} // namespace gallery
