#pragma once

#include "engine/app/input.h"
#include "engine/widget/inspect.h"
#include "engine/widget/rect.h"
#include "tests/support/test_world.h"

/// A World with a canvas and a finger. Everything the finger does takes a frame.
struct WidgetTest : WorldTest {
    using Kind = engine::PointerEvent::Kind;

    /// A laid-out canvas with these children, written as the inside of a JSON list.
    engine::Object& MakeCanvas(std::string_view children)
    {
        canvas = Make(fmt::format(R"({{"Canvas": {{}}, "children": [{}]}})", children));
        RunFrames(1);
        return *canvas;
    }

    /// In the canvas that was made last.
    template <class T = engine::Rect>
    T& The(std::string_view name)
    {
        const engine::Object* object = canvas->FindNamed(name);
        if (!object || !object->Get<T>())
            throw std::logic_error(fmt::format("the test's layout lacks {}", name));
        return *object->Get<T>();
    }

    void Send(engine::InputEvent event)
    {
        world.Get<engine::Input>().Push(std::move(event));
        RunFrames(1);
    }

    void Finger(Kind kind, engine::Vec2 point, int pointer = 0) { Send(engine::PointerEvent{kind, point, pointer}); }

    void TapAt(engine::Vec2 point)
    {
        Finger(Kind::Down, point);
        Finger(Kind::Up, point);
    }

    void Tap(std::string_view path) { TapAt(engine::PressPoint(engine::FindOnScreen(path))); }
    std::string Read(std::string_view path) { return engine::StateOf(engine::FindOnScreen(path)); }

    engine::Ref<engine::Object> canvas;
};
