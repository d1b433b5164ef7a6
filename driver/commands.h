#pragma once

#include "driver/words.h"

// The commands that have a file of their own. The table in commands.cpp says what each does.

namespace game {
class Fighter;
}

namespace driver {

/// How many seconds a command waits, unless it is told otherwise.
constexpr double UsualPatience = 60;

// hands.cpp: fingers and keys

/// What the next word names on the screen.
Object& Named(Driver& driver, Words& words);
void Tap(Driver& driver, Words& words);
void Hold(Driver& driver, Words& words);
void Drag(Driver& driver, Words& words);
void Stick(Driver& driver, Words& words);
void Type(Driver& driver, Words& words);
void PressKey(Driver& driver, Words& words);

// way_in.cpp: from the title into a scene, and back to the one before

void Go(Driver& driver, Words& words);
void Return(Driver& driver, Words& words);

// fight.cpp: what no button of the fight does or tells

/// The skills of his that go on, and the seconds until those in his slots are ready.
std::string SkillsOf(const game::Fighter& fighter);
void EndSkill(Driver& driver, Words& words);
void LetHimDash(Driver& driver, Words& words);
void LureAllMonsters(Driver& driver, Words& words);
void DrawDebugMarks(Driver& driver, Words& words);
void HaltCart(Driver& driver, Words& words);

// reports.cpp: what is there

std::string Tree(Driver& driver, Words& words);
std::string ListFlaws(Driver& driver, Words& words);
std::string ListRoutines(Driver& driver, Words& words);
std::string ListFighters(Driver& driver, Words& words);

} // namespace driver
