#!/bin/bash
# Runs the tools that make content or measure the game, side by side on a copy of the content, and checks what they
# write. Called by ./check, in the repository's root. Arguments such as check_cards pick single checks.
set -uo pipefail

programs=$PWD/build/dev
shipped=$PWD/content
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
export XDG_DATA_HOME=$work ASAN_OPTIONS=detect_leaks=0 LC_ALL=C SDL_AUDIODRIVER=dummy

# Each check has its own folder with a copy of the content, and stops at its first failing command.
with_display() { xvfb-run -n $((400 + BASHPID % 500)) -a -s '-screen 0 320x180x24' "$@"; }
shows_something() { [ "$(identify -format %k "$1")" -gt 20 ]; }   # counts colours

check_scatter()
{
    rm content/styles/scattered/saltYardThings.object.json
    with_display "$programs/scatter" saltYard preview.png
    shows_something preview.png
    grep -q '"extends"' content/styles/scattered/saltYardThings.object.json
    cp -r content first
    "$programs/scatter" saltYard
    diff -rq first content   # a second run changes nothing
}

check_cards()
{
    rm content/resources/Cards/Plants_*
    with_display "$programs/cards" Cards/Plants
    shows_something content/resources/Cards/PlantsAtlas.texture.png
    grep -q '"meshes"' content/resources/Cards/Plants_agave.asset.json
}

check_car_pictures()
{
    rm content/resources/UI/Sprites/Tavro/Q2/car_*.png
    "$programs/car-pictures"
    for picture in "$shipped"/resources/UI/Sprites/Tavro/Q2/car_*.png; do
        shows_something "content/${picture#"$shipped"/}"
    done
}

check_map_pictures()
{
    touch started
    with_display "$programs/map-pictures"
    local pictures
    pictures=$(find content -name '*.png' -newer started)
    [ "$(wc -l <<<"$pictures")" -ge 4 ]   # a minimap and a loading picture for each map
    for picture in $pictures; do shows_something "$picture"; done
}

check_ground_heights()
{
    [ "$("$programs/ground-heights" scnb_flotsa_1 <<<"-42 0")" = "[-42, 0, 0]" ]   # a base
    ! "$programs/ground-heights" scnb_flotsa_1 <<<"900 0"
}

check_picture()
{
    for mesh in shed barrel; do
        with_display "$programs/picture" $mesh.png Models/World/$mesh
        shows_something $mesh.png
    done
    ! cmp shed.png barrel.png   # they show the meshes, not the game's first scene
}

check_record_sounds()
{
    rm -r content/bundles/sounds/music   # it takes long to make
    "$programs/record-sounds" content sounds
    [ "$(stat -c %s sounds/bundles/sounds/shots/Clips/HeavyShot.wav)" -gt 50000 ]
}

check_battle_sound()
{
    "$programs/battle-sound" battle.wav 3 | tee levels
    grep -Eq '^3 s, peak -[0-9]+\.[0-9] dB, .* 0 samples at full scale' levels
}

check_battle_frames()
{
    with_display "$programs/battle-frames" 0.5 Low . | tee costs
    grep -q 'Low .*median [0-9]' costs
    shows_something Low-00.png
}

declare -A running
for check in ${@:-$(compgen -A function check_)}; do
    mkdir "$work/$check" && cp -r "$shipped" "$work/$check/content"
    (set -e; cd "$work/$check"; $check) >"$work/$check.log" 2>&1 &
    running[$check]=$!
done

status=0
for check in "${!running[@]}"; do
    wait "${running[$check]}" || { echo "The tools: $check failed"; tail -n 15 "$work/$check.log"; status=1; }
done
exit $status
