#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>

namespace engine {

/// A tar file of assets, mapped into memory: only what is read from it costs any.
class Pack {
public:
    /// Throws a `DataError` if the file cannot be read or is cut off.
    explicit Pack(const std::filesystem::path& file);

    /// Gives back the memory of what has been read, and of what the system has read along with it.
    void Forget() const;

    /// The contents by file name; they stay valid as long as the pack lives.
    std::map<std::string, std::string_view> files;

private:
    std::shared_ptr<const char> mapping;
    size_t length = 0;
};

} // namespace engine
