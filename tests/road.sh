#!/bin/bash
# Plays the way to the hangar with keys and clicks alone, on a display of its own: start, choose another car, quit, start
# again, enter a battle. build/pictures/ keeps a picture of each step. Called by ./check, in the repository's root.
set -euo pipefail

programs=$PWD/build/dev
pictures=$PWD/build/pictures
work=$(mktemp -d)
port=$((20000 + RANDOM % 12000))   # below the range from which outgoing connections get their ports
mkdir -p "$pictures"
rm -f "$pictures"/road-*.png
patience=600   # seconds
children=()
trap 'kill "${children[@]}" 2>/dev/null; wait; rm -rf "$work"' EXIT

fail() { echo "The way to the hangar: $*"; tail -n 20 "$work/game.log" "$work/server.log" || true; exit 1; }
picture() { import -window root "$pictures/road-$1.png"; }

exec {displayPipe}<> <(:)
Xvfb -noreset -displayfd "$displayPipe" -screen 0 1280x720x24 2>/dev/null & children+=($!)
read -r -t $patience -u "$displayPipe" display || fail "no display"
export DISPLAY=:$display XDG_DATA_HOME=$work ASAN_OPTIONS=detect_leaks=0 LC_ALL=C SDL_AUDIODRIVER=dummy

cp -r content "$work/content"
sed -i "s/127.0.0.1:5810/127.0.0.1:$port/" "$work/content/resources/_ProjectContext/ServerList.object.json"
echo '{ "signingKey": "of this test" }' >"$work/settings.json"
"$programs/dustline-server" --port $port --rooms-port $((port + 1)) --settings "$work/settings.json" --database "$work/server.db" --bundles build/bundles \
    --ready >"$work/server.log" 2>&1 & children+=($!)

start() { "$programs/dustline" --content "$work/content" --settings "$work/settings.json" >>"$work/game.log" 2>&1 & game=$!; children+=($game); }

# colour_at X Y: sets red, green and blue
colour_at()
{
    read -r red green blue < <(import -window root -crop "1x1+$1+$2" -depth 8 rgb:- | od -An -tu1)
}
has_picture() { colour_at 640 10; ((red > 0)); }

# The button's amber, also under the shine that passes over it.
is_amber() { colour_at "$1" "$2"; ((red > 220 && green > 140 && green < 215 && blue < 150)); }

# The lower right corner of a chosen card is bone.
is_chosen() { colour_at $((215 + $1 * 227)) 674; ((red > 220 && green > 210 && blue > 185)); }

# wait_for WHAT COMMAND…: does the command again and again until it succeeds, for as long as a busy machine may need
wait_for()
{
    local end=$((SECONDS + patience)) what=$1
    shift
    until "$@"; do
        ((SECONDS < end)) || { picture failed; fail "$what"; }
        kill -0 $game 2>/dev/null || fail "the game has ended before: $what"
        sleep 0.3
    done
}
press_until_chosen() { xdotool mousemove 640 300 key space; is_chosen "$1"; }
click() { xdotool mousemove "$1" "$2" mousedown 1; sleep 0.3; xdotool mouseup 1; }

start
wait_for "a first picture" has_picture
picture 1-start
wait_for "the hangar with the first car" press_until_chosen 0
picture 2-hangar
click 360 628
wait_for "the second car is chosen" is_chosen 1
sleep 1
picture 3-chosen

xdotool key Escape
wait_for "the question whether to leave, with its amber button" is_amber 680 450
sleep 1
picture 4-quit
click 783 450
timeout $patience tail --pid=$game -f /dev/null || fail "the game does not end"
wait $game || fail "the game ended with status $?"

start
wait_for "the second car is still chosen" press_until_chosen 1
picture 5-again
! is_chosen 0 || fail "two cars are chosen"

# A mouse button that was released while the window was hidden is free for the next click.
window=$(xdotool getwindowfocus)
xdotool mousemove 360 628 mousedown 1 windowunmap --sync "$window" mouseup 1 sleep 1 windowmap --sync "$window"
click 133 628
wait_for "one click chooses the first car" is_chosen 0
xdotool windowfocus "$window"

# The button that leaves the choice of a car, and the enemy's plate of the score, are red.
is_red() { colour_at "$1" "$2"; ((red > 160 && green < 90 && blue < 80)); }
click_battle() { click 1113 503; ! is_amber 1000 503; }   # the button gives way to the search
wait_for "the search for a battle" click_battle
sleep 1
picture 6-search
wait_for "the choice of a car" is_red 1200 20
picture 7-choice
click 335 640
wait_for "the battle's display" is_red 772 20
xdotool keydown d mousedown 1 sleep 2
picture 8-battle
xdotool keyup d mouseup 1 key Escape
wait_for "the battle's menu with its red button" is_red 780 362
sleep 1
picture 9-settings
kill -0 $game 2>/dev/null || fail "the game has ended in the battle"

# Bots log "default STATE" and detours without a path as errors in normal play.
! grep -aP "^error: (?!default |Не удалось расчитать путь из точки)" "$work/game.log" || fail "there are error lines"
