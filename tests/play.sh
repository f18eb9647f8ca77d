#!/bin/bash
# Plays with ./play, whose server crashes: another takes its place, the game goes on, and nothing is left when it ends.
# One that crashes at once isn't started for ever. When ./play is killed, its programs end too.
# Called by ./check, in the repository's root.
set -euo pipefail

work=$(mktemp -d)
trap 'kill $(jobs -p) 2>/dev/null || true; wait; rm -rf "$work"' EXIT
log=$work/dustline/server.log
fail() { echo "Playing alone: $*"; tail -n 15 "$work/game.log" "$log" | cut -c1-300; exit 1; }

# wait_for WHAT COMMAND…: does the command again and again until it succeeds, for as long as a busy machine may need
wait_for()
{
    local end=$((SECONDS + 600)) what=$1
    shift
    until "$@"; do
        ((SECONDS < end)) && kill -0 $play || fail "$what"
        sleep 0.2
    done
}

export DUSTLINE_PROGRAMS=$work/programs XDG_DATA_HOME=$work ASAN_OPTIONS=detect_leaks=0 LC_ALL=C
mkdir "$work/programs"
ln -s "$PWD/build/dev/dustline-server" "$work/programs"
ln -s "$PWD/build/dev/scripted-client" "$work/programs/dustline"   # the same game, played through its standard input
mkfifo "$work/commands"
exec {commands}<>"$work/commands"
./play --ready --headless <"$work/commands" >"$work/game.log" 2>&1 {commands}>&- & play=$!

server() { pgrep -f "dustline-server .*$work"; }
requests() { grep -cs 'of player 1, request' "$log"; }
has_requests() { (($(requests) > $1)); }

echo start >&$commands
wait_for "the game doesn't reach the hangar" grep -qs '^@' "$work/game.log"
kill -KILL "$(server)"
known=$(requests)
echo 'click PanelTop Chat' >&$commands
wait_for "no server answers the game after the crash" has_requests $known

rm "$work/programs/dustline-server"
printf '#!/bin/bash\nkill -ABRT $$\n' >"$work/programs/dustline-server"
chmod +x "$work/programs/dustline-server"
kill -KILL "$(server)"
wait_for "no server takes the place of the second one" grep -qs Aborted "$log"
sleep 1
[ "$(grep -c Aborted "$log")" = 1 ] || fail "a server that can't start is started again and again"

exec {commands}>&-   # the game ends with its input
wait $play || fail "the game ended with status $?"
! server || fail "the server is still there"

ln -sf "$PWD/build/dev/dustline-server" "$work/programs"
rm "$log"
exec {commands}<>"$work/commands"
./play --headless <"$work/commands" >"$work/game.log" 2>&1 {commands}>&- & play=$!
wait_for "./play doesn't start again" grep -qs 'of player 1, request' "$log"
kill -KILL $play
for _ in {1..600}; do pgrep -f "$work/programs" >/dev/null || exit 0; sleep 0.1; done
fail "after ./play was killed, its programs are still there"
