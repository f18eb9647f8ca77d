#!/bin/bash
# Plays one short battle twice with bot-battles, and checks its table and its picture. Called by ./check, in the
# repository's root.
set -euo pipefail

work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
fail() { echo "bot-battles: $*"; cat "$work/table"; exit 1; }

cp -r content "$work/content"
sed -i 's/"battleDuration": [0-9]*/"battleDuration": 40/' "$work/content/server/options.json"

# So short a battle misses the thresholds of duration and kills, which the tool must report.
status=0
ASAN_OPTIONS=detect_leaks=0 build/dev/bot-battles --content "$work/content" --seeds 1 --runs 2 --picture "$work/tracks.png" \
    >"$work/table" 2>&1 || status=$?
[ $status = 1 ] && grep -q '^FAIL mean duration' "$work/table" || fail "it ended with $status, and should miss the duration"

for row in 'battles that start and end' 'unexpected error lines' 'runs of a seed that differ' 'latest first hit' 'time that the player drives' \
    'mean speed'; do
    grep -q "^ok   $row" "$work/table" || fail "the row '$row' doesn't hold"
done
[ "$(stat -c %s "$work/tracks.png")" -gt 5000 ] || fail "the picture is empty"
