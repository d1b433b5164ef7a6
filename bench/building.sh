#!/usr/bin/env bash
# Measures a build from nothing, without the compiler's cache: of what ./play needs, and then of all other programs.
set -euo pipefail
source "$(dirname "$0")/../scripts/usage.sh"
expect '' "${1-}"
cd "$(dirname "$0")/.."
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
export CCACHE_DISABLE=1

cmake --preset release -B "$folder" >/dev/null
for target in gateward all; do
    ninja -C "$folder" $target >/dev/null
    echo "$target: $SECONDS s on $(nproc) cores"
done
