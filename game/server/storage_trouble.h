#pragma once

#include "engine/app/world.h"
#include "engine/widget/text.h"
#include "game/game.h"

// What the player is told when the disk fails: by the game where it writes itself, else by the server.

namespace game {

/// The server's error code for what it cannot store. Its message is one of the texts below.
constexpr std::string_view NotStoredCode = "507";

/// The source text.
constexpr std::string_view WordsFor(StorageTrouble trouble)
{
    switch (trouble) {
    case StorageTrouble::Full: return "디스크가 가득 차서 저장할 수 없습니다. 공간을 비워 주세요.";
    case StorageTrouble::Unwritable: return "폴더에 저장할 수 없습니다. 폴더의 쓰기 권한을 확인해 주세요.";
    case StorageTrouble::Damaged: return "계정 데이터베이스가 손상되었습니다.";
    case StorageTrouble::Newer: return "새로운 버전이 나왔습니다. 업데이트해 주세요.";
    }
}

inline Text WithFolder(const Text& complaint, const std::filesystem::path& folder)
{
    return complaint + Raw("\n") + Tr("폴더: {0}", folder.string());
}

} // namespace game
