/*
 * Plays a script against the driver and stops at the first line that fails. The last answer is
 * kept between lines, for the checks that follow it; a refusal that was expected counts as an
 * answer too, and can be checked in the same way.
 */
#include "driver/script.h"

#include "driver/words.h"

#include <iostream>

namespace driver {
namespace {

std::string RefusalOf(Driver& driver, const std::string& command)
{
    try {
        driver.Do(command);
    } catch (const std::runtime_error& refusal) {
        return refusal.what();
    }
    // Thrown outside the `try`, as the handler above would take this error for the refusal it
    // waits for.
    throw CommandError("this was done, but should have been refused");
}

void Check(const std::string& answer, const std::string& expected, bool wholly)
{
    if (wholly ? answer != expected : answer.find(expected) == answer.npos)
        throw CommandError("the answer was \"{}\"", answer);
}

} // namespace

bool RunScript(Driver& driver, std::istream& script, std::ostream& answers)
{
    std::string answer;
    std::string line;
    for (int number = 1; std::getline(script, line); ++number) {
        Words words(line);
        // An empty line is treated as a remark, but still counts in the line numbers.
        const std::string first = words.AreLeft() ? words.Next() : "#";
        if (first == "quit")
            break;
        try {
            if (first == "=" || first == "~") {
                Check(answer, words.Rest(), first == "=");
            } else if (!first.starts_with('#')) {
                // The driver gets the whole line and reads the first word again itself.
                answer = first == "!" ? RefusalOf(driver, words.Rest()) : driver.Do(line);
                answers << answer << std::endl;
            }
        } catch (const std::runtime_error& error) {
            answers << "line " << number << ": " << line << ": " << error.what() << std::endl;
            return false;
        }
    }
    return true;
}

} // namespace driver
