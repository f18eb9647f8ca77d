#!/bin/bash
# A guest keeps his garage when the host's address changes, and when another server or a backup has taken its place for a
# while. No other host gets the login that opens it.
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
export http_proxy=http://127.0.0.1:1   # game and scripts never use it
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
# Whoever passes on an invitation can add settings, such as a second address that only the game would read.
sed -i 's|}$|, "server.address": "http://127.0.0.1:1", "content.address": "http://127.0.0.1:1"}|' "$work/dustline/host/invitation.json"
# At this address, another host has left something in ann's folder, and a power cut half a login in that of 2-bob.
port=$(grep -oP 'http://127.0.0.1:\K[0-9]+' "$work/dustline/host/invitation.json" | head -n 1)
folder=$guests/127-0-0-1-$port.1
mkdir -p "$folder"/{ann,2-bob}
echo '{ "LastBattleMap": "_GUID\":" }' >"$folder/ann/preferences.json"
echo '{ "Local_GUID": "41' >"$folder/2-bob/preferences.json.broken"
expect_player 1 "at the first start" ann
expect_player 2 "at the first start"
expect_player 3 "at the first start" 2-bob
! grep -q LastBattleMap "$folder/ann/preferences.json" || fail "a garage begins among the files of another host"
[ -f "$folder/2-bob/preferences.json.broken" ] || fail "a damaged login is deleted"
stop_host

# Version 1.1 named folders after the server's address. Version 1.2 named them after its mark, and the login too.
for login in $(sqlite3 "$database" "SELECT login FROM logins"); do
    sqlite3 "$database" "UPDATE logins SET proof_name = '$(printf %s "$login" | sha512sum | head -c 128)' WHERE login = '$login'"
done
sed -i "s/_LoginAddress/_Unused/" "$guests"/*/*/preferences.json
old_folder()   # PLAYER URL NAME
{
    mv "$guests"/*/"$1" "$guests/$3"
    sed -i "s|http://127[^/]*|$2|" "$guests/$3/dustline.log"
}
old_folder 2-bob http://192.168.1.7:5810 192-168-1-7-5810-2-bob
old_folder bob https://games.example.org games-example-org-bob
mkdir "$guests/77"
mv "$guests"/*/ann "$guests/77"
sed -i 's/_GUID/&77/; 1s/{/&"Local_Mark": "77",/' "$guests/77/ann/preferences.json"
host_at localhost
expect_player 1 "after an update and a move" ann
expect_player 2 "after an update and a move"
expect_player 3 "after an update and a move" 2-bob
stop_host

mv "$database" "$work/later.db"
cp "$work/earlier.db" "$database"
host_at 127.0.0.1
expect_player 1 "on a backup from before his first visit"
stop_host

# Another host knows the key and the mark, and says that he knows whatever login he is asked for.
rm "$database" "$database.copy"
host_at 127.0.0.1
stop_host
sqlite3 "$database" "ATTACH '$work/later.db' AS real; INSERT INTO players SELECT * FROM real.players;
    INSERT INTO logins (kind, login, proof_name, player) SELECT kind, 'unknown ' || player, proof_name, player FROM real.logins;
    REPLACE INTO marks SELECT * FROM real.marks WHERE name = 'server'"
host_at 127.0.0.1
expect_player 4 "with a false host"
stop_host
[ "$(sqlite3 "$database" "ATTACH '$work/later.db' AS real; SELECT count(*) FROM logins JOIN real.logins USING (login)")" = 0 ] ||
    fail "a false host has got the login for another server"
mv "$work/later.db" "$database"
host_at 127.0.0.1
expect_player 2 "after he has played elsewhere"
stop_host

rm "$database"
host_at 127.0.0.1
expect_player 1 "on a server without players"
stop_host

rm "$database"
mv "$database.copy.old" "$database"
host_at 127.0.0.1
expect_player 2 "after his host has restored the players"
