#!/bin/bash
# A guest keeps his garage when the host's address changes, and when another server or a backup has taken its place for a
# while.
# Called by ./check, in the repository's root.
set -euo pipefail

work=$(mktemp -d)
trap 'kill $(jobs -p) 2>/dev/null || true; wait; rm -rf "$work"' EXIT
fail() { echo "Guests: $*"; tail -n 15 "$work"/*.log | cut -c1-300; exit 1; }

# wait_for WHAT COMMAND…: does the command again and again until it succeeds, for as long as a busy machine may need
wait_for()
{
    local end=$((SECONDS + 600)) what=$1
    shift
    until "$@"; do
        ((SECONDS < end)) || fail "$what"
        sleep 0.1
    done
}

export DUSTLINE_PROGRAMS=$work/programs XDG_DATA_HOME=$work ASAN_OPTIONS=detect_leaks=0 LC_ALL=C
mkdir "$work/programs"
ln -s "$PWD"/build/dev/{dustline-server,check-invitation} "$work/programs"
ln -s "$PWD/build/dev/scripted-client" "$work/programs/dustline"   # the same game, played through its standard input
mkfifo "$work/commands"
exec {commands}<>"$work/commands"   # stays open: the game ends with its input
database=$work/dustline/host/server.db
guests=$work/dustline/guest

# host_at NAME: starts the server under this name, and at another port than before
host_at()
{
    rm -f "$work/dustline/host/invitation.json"
    ./host "$1" --port 0 --rooms-port 0 --ready >>"$work/host.log" 2>&1 & server=$!
    wait_for "no invitation is written" test -s "$work/dustline/host/invitation.json"
}

stop_host() { kill $server; wait $server; }

# expect_player NUMBER WHEN [GUEST]: the guest enters the hangar as this player
expect_player()
{
    local game loaded='/player/save of player '
    : >"$work/host.log"
    ./join "$work/dustline/host/invitation.json" ${3:-bob} --headless <&$commands >"$work/game.log" 2>&1 & game=$!
    echo start >&$commands
    wait_for "the game doesn't reach the hangar $2" grep -qs "$loaded" "$work/host.log"
    kill $game
    wait $game || true
    grep -q "$loaded$1," "$work/host.log" || fail "the guest has lost his garage $2"
}

host_at 127.0.0.1
stop_host
cp "$database" "$work/earlier.db"

host_at 127.0.0.1
expect_player 1 "at the first start" ann
expect_player 2 "at the first start"
expect_player 3 "at the first start" 2-bob
stop_host

mv "$database" "$work/later.db"
cp "$work/earlier.db" "$database"
host_at 127.0.0.1
expect_player 1 "on a backup from before his first visit"
stop_host
mv "$work/later.db" "$database"

# old_folder PLAYER URL NAME: up to version 1.1.0 folders were named after the server's address, and no login named its server
old_folder()
{
    mv "$guests"/*/"$1" "$guests/$3"
    sed -i -E "s/_GUID[0-9]+/_GUID/; s/_Mark/_Unused/" "$guests/$3/preferences.json"
    sed -i "s|http://127[^/]*|$2|" "$guests/$3/dustline.log"
}
old_folder 2-bob http://192.168.1.7:5810 192-168-1-7-5810-2-bob
old_folder bob https://games.example.org games-example-org-bob
host_at localhost
expect_player 2 "after an update and a move"
expect_player 3 "after an update and a move" 2-bob
stop_host

rm "$database"
host_at 127.0.0.1
expect_player 1 "on a server without players"
stop_host

rm "$database"
mv "$database.copy.old" "$database"
host_at 127.0.0.1
expect_player 2 "after his host has restored the players"
