#!/bin/bash
# Hosts with ./host, joins with two real clients through ./join, and sees them in one battle. Then tries what can be wrong
# with an invitation. Called by ./check, in the repository's root.
set -euo pipefail

work=$(mktemp -d)
children=()
trap 'touch "$work/go" "$work/done"; kill "${children[@]}" 2>/dev/null; wait; rm -rf "$work"' EXIT
fail() { echo "Playing together: $*"; tail -n 15 "$work"/*.log | cut -c1-300; exit 1; }

# wait_for SECONDS WHAT COMMAND…
wait_for()
{
    local end=$((SECONDS + $1)) what=$2
    shift 2
    until "$@"; do
        ((SECONDS < end)) || fail "$what"
        sleep 0.2
    done
}

# The game is the scripted client: the same program, played through its standard input.
export DUSTLINE_PROGRAMS=$work/programs XDG_DATA_HOME=$work/host ASAN_OPTIONS=detect_leaks=0 LC_ALL=C
mkdir "$work/programs"
ln -s "$PWD"/build/dev/{dustline-server,check-invitation} "$work/programs"
ln -s "$PWD/build/dev/scripted-client" "$work/programs/dustline"

./host 127.0.0.1 --address 127.0.0.1 --port 0 --rooms-port 0 --ready >"$work/host.log" 2>&1 & children+=($!)
invitation=$work/host/dustline/host/invitation.json
wait_for 30 "no invitation is written" grep -qs "$invitation" "$work/host.log"

# Both click when both are in the hangar.
play_as()
{
    printf 'start\nstate\n'
    wait_for 120 "the two don't reach the hangar" test -e "$work/go" >&2
    printf 'sleep %s\nclick PanelBot Battle\nwait UnitSelection\nautopilot\nwait BattleMiniMap\nsleep 3\nstate\n' "$1"
    wait_for 180 "the other one never fights" test -e "$work/done" >&2
}
delay=1
for player in ann bob; do
    play_as $((delay++)) | XDG_DATA_HOME=$work/guests ./join "$invitation" $player --headless >"$work/$player.log" 2>&1 &
    children+=($!)
done
have_answered() { for player in ann bob; do [ "$(grep -ac '^@ .*"errors"' "$work/$player.log")" -ge "$1" ] || return; done; }
wait_for 120 "the two don't reach the hangar" have_answered 1
touch "$work/go"
wait_for 180 "no battle begins" have_answered 2

state() { grep -a '^@ .*"errors"' "$work/$1.log" | tail -n 1; }
room() { state "$1" | grep -oE '"room":.?"name":"[0-9a-f]{16}"'; }
[ "$(room ann)" = "$(room bob)" ] && [ -n "$(room ann)" ] || fail "the two are in different rooms"
for player in ann bob; do
    for expected in Player1#1 Player2#2 '"hasStarted":true' '"errors":\[\]'; do
        state $player | grep -q "$expected" || fail "$player's battle lacks $expected"
    done
done

# refuses SENTENCE COMMAND…: the command fails with one line that holds the sentence
refuses()
{
    local sentence=$1 said
    shift
    ! said=$("$@" 2>&1 </dev/null) && [[ $said == *"$sentence"* && $said != *$'\n'* ]] || fail "'$said' in place of '$sentence'"
}
altered() { sed -E "$1" "$invitation" >"$work/altered.json" && ./join "$work/altered.json" --headless; }
port=$(grep -oE 'http://127.0.0.1:[0-9]+' "$invitation" | cut -d: -f3)
refuses "No server answers" altered "s/:$port/:1/"
refuses "doesn't accept this invitation's key" altered 's/"signingKey":"/&0/'
refuses "but its rooms" altered 's/"127.0.0.1:[0-9]+"/"127.0.0.1:1"/'
refuses "is no invitation" ./join README.md
refuses "in the game already" env XDG_DATA_HOME="$work/guests" ./join "$invitation" ann --headless
refuses "another program uses port $port" ./host 127.0.0.1 --address 127.0.0.1 --port "$port"
mkdir -p "$work/older/content"
echo '{ "version": "0.9" }' >"$work/older/content/project.json"
refuses "this game is version 0.9" env -C "$work/older" "$work/programs/check-invitation" "$invitation"

key=$(grep -oE '[0-9a-f]{64}' "$invitation")
! grep -aqs "$key" "$work"/*.log $(printf '/proc/%s/cmdline ' "${children[@]}") || fail "the key is in a log or on a command line"
