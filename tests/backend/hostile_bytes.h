#pragma once

#include <string_view>

/// Throws any bytes at the codec and the services. A crash, a logged error or a reply that is no envelope is a finding.
///
/// The first line names a path; each further line is a field, "key=value". A mark before the key has the value wrapped
/// as the wire asks, so that it gets past the signature and the cipher: "~" as a text, "*" as a list. After the
/// chat's path, each line is a message to that service.
///
/// A thorough try costs several times as much: it first reads the whole player back, and also sends the bytes
/// unwrapped.
void TryHostileBytes(std::string_view bytes, bool isThorough = true);
