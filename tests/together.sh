#!/bin/bash
# Hosts with ./host, joins with two real clients through ./join, and sees them in one battle. Then tries what can be wrong
# with an invitation. Called by ./check, in the repository's root.
set -euo pipefail

work=$(mktemp -d)
children=()
trap 'kill "${children[@]}" 2>/dev/null; wait; rm -rf "$work"' EXIT
fail() { echo "Playing together: $*"; tail -n 15 "$work"/*.log | cut -c1-300; exit 1; }

# wait_for WHAT COMMAND…: does the command again and again until it succeeds, for as long as a busy machine may need
wait_for()
{
    local end=$((SECONDS + 600)) what=$1
    shift
    until "$@"; do
        ((SECONDS < end)) || fail "$what"
        [ "$(jobs -pr | wc -l)" = ${#children[@]} ] || fail "$what, and one of the programs has ended"
        sleep 0.2
    done
}

# The game is the scripted client: the same program, played through its standard input.
export DUSTLINE_PROGRAMS=$work/programs XDG_DATA_HOME=$work/host ASAN_OPTIONS=detect_leaks=0 LC_ALL=C
mkdir "$work/programs"
ln -s "$PWD"/build/dev/{dustline-server,check-invitation} "$work/programs"
ln -s "$PWD/build/dev/scripted-client" "$work/programs/dustline"

# On a busy machine the games answer late. Yet the room must stay open until both are in, and nobody may lose the battle
# or the master role for it.
cp -r content "$work/content"
sed -i 's/"timeToCloseRoom": [0-9]*/"timeToCloseRoom": 1000/' "$work/content/resources/_ProjectContext/MainDataWithOthers.object.json"
sed -i 's/"GameData": {/&"maxPing": 60000, "maxMasterPing": 60000,/; s/"battleDuration": [0-9]*/"battleDuration": 3000/
    s/"selectionOfMaster": \[\]/"selectionOfMaster": [{ "factor": "deviceType", "isActive": true, "type": "SingleValue" }]/' \
    "$work/content/server/options.json"

./host 127.0.0.1 --address 127.0.0.1 --port 0 --rooms-port 0 --ready --content "$work/content" >"$work/host.log" 2>&1 & children+=($!)
invitation=$work/host/dustline/host/invitation.json
wait_for "no invitation is written" grep -qs "$invitation" "$work/host.log"

tell() { printf '%s\n' "${@:2}" >"$work/$1.commands"; }
states() { grep -as '^@ .*"errors"' "$work/$1.log"; }
has_states() { [ "$(states "$1" | wc -l)" -ge "$2" ]; }

# sees PLAYER TEXT: asks the player's game for its state, and looks for the text in it
sees()
{
    local next=$(($(states "$1" | wc -l) + 1))
    tell "$1" state
    wait_for "$1's game doesn't answer" has_states "$1" $next
    [[ $(states "$1" | tail -n 1) == *"$2"* ]]
}

for player in ann bob; do
    mkfifo "$work/$player.commands"
    exec {commands}<>"$work/$player.commands"   # stays open: the game ends with its input
    XDG_DATA_HOME=$work/guests ./join "$invitation" $player --headless --content "$work/content" \
        <&$commands >"$work/$player.log" 2>&1 & children+=($!)
    tell $player start
done
for player in ann bob; do wait_for "$player doesn't reach the hangar" sees $player '"silver"'; done
tell ann 'click PanelBot Battle'
wait_for "ann opens no room" sees ann '"isOpen":true'
tell bob 'click PanelBot Battle'
wait_for "bob doesn't come into ann's room" sees ann '"2":{"name"'
tell ann closeRoom
for player in ann bob; do tell $player 'wait UnitSelection' autopilot 'wait BattleMiniMap'; done
for player in ann bob; do wait_for "$player's battle doesn't start" sees $player '"hasStarted":true'; done

room() { states "$1" | tail -n 1 | grep -oE '"room":.?"name":"[0-9a-f]{16}"'; }
[ "$(room ann)" = "$(room bob)" ] && [ -n "$(room ann)" ] || fail "the two are in different rooms"
for player in ann bob; do
    for expected in Player1#1 Player2#2 '"errors":\[\]'; do
        states $player | tail -n 1 | grep -q "$expected" || fail "$player's battle lacks $expected"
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
# A proxy whose server is off.
perl -MIO::Socket -e 'my $s = IO::Socket::INET->new(Listen => 1, LocalAddr => "127.0.0.1"); $| = 1; print $s->sockport;
    my $c = $s->accept; sysread $c, $_, 65536; print $c "HTTP/1.1 502 Bad Gateway\r\n\r\n"' >"$work/proxy" & children+=($!)
wait_for "the proxy doesn't start" test -s "$work/proxy"
refuses "No server answers" altered "s/:$port\b/:$(cat "$work/proxy")/"
refuses "doesn't accept this invitation's key" altered 's/"signingKey":"/&0/'
refuses "goes by another address" altered "s|//127.0.0.1:$port|//localhost:$port|"
refuses "but its rooms" altered 's/"127.0.0.1:[0-9]+"/"127.0.0.1:1"/'
refuses "is no invitation" ./join README.md
refuses "Can't read $work: Is a directory" ./join "$work"
refuses "in the game already" env XDG_DATA_HOME="$work/guests" ./join "$invitation" ann --headless
refuses "uses $XDG_DATA_HOME/dustline/host already" ./host 127.0.0.1
refuses "another program uses port $port" env XDG_DATA_HOME="$work/second" ./host 127.0.0.1 --address 127.0.0.1 --port "$port"
for program in ./play "./join $invitation" ./host; do
    refuses "can't write to /proc/" env XDG_DATA_HOME=/proc $program
done
[[ $(./host --help) == *"where to listen; ::"* ]] || fail "the help of ./host misleads"
mkdir -p "$work/older/content"
echo '{ "version": "0.9" }' >"$work/older/content/project.json"
refuses "this game is version 0.9" env -C "$work/older" "$work/programs/check-invitation" "$invitation" "$work/guests" ann

# Several games that start at the same time look for room in one folder.
starts=()
for _ in {1..20}; do
    bash -c 'source tools/prepare.sh; require_room "$1"' start "$work/room" & starts+=($!)
done
for start in "${starts[@]}"; do wait "$start" || fail "games that start at the same time disturb each other"; done

key=$(grep -oE '[0-9a-f]{64}' "$invitation")
! grep -aqs "$key" "$work"/*.log $(printf '/proc/%s/cmdline ' "${children[@]}") || fail "the key is in a log or on a command line"
