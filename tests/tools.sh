#!/bin/bash
# Runs the tools that make content or measure the game, side by side on a copy of the content, and checks what they
# write. Then what the scripts in the root do before they start a program. Called by ./check, in the repository's root.
# Arguments such as check_cards pick single checks.
set -uo pipefail

root=$PWD
programs=$root/build/dev
shipped=$root/content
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

check_old_graphics_card()
{
    timeout 300 xvfb-run -n $((400 + BASHPID % 500)) -a -s '-screen 0 1280x720x24' bash -c 'MESA_GL_VERSION_OVERRIDE=3.2 "$0" --data . 2>said &
        while kill -0 $!; do xdotool mousemove 640 $((y = (y + 10) % 720)) click 1; done   # the button below the message
        ! wait $!' "$programs/dustline"
    grep 'needs OpenGL 3.3' said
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

check_unfinished_language()
{
    echo '{ "UI_Yes": "Ja" }' >content/texts/German.json
    "$programs/check-content" content | tee said
    grep -E 'German lacks [0-9]+ texts' said
    echo '{ "UI_Yes": "Doch" }' >content/texts/German.more.json
    ! "$programs/check-content" content
}

check_misspelt_names()
{
    sed -i 's/"icon": "buff_mix"/"icon": "buff_mx"/' content/server/options.json
    sed -i 's/"sound": 163, "effect": { "id": 39 }/"sound": 9163, "effect": { "id": 939 }/' content/styles/fx/car.object.json
    sed -i 's/"resource": "Muzzle"/"resource": "Muzle"/' content/resources/_ProjectContext/Effects.object.json
    sed -i 's/"resource": "LightShot"/"resource": "LihgtShot"/' content/bundles/sound_settings/Sounds.object.json
    "$programs/check-content" content >said 2>&1 && return 1
    for name in 'sprite buff_mx' 'sound 9163' 'effect 939' 'effect Muzle' 'sound LihgtShot'; do
        grep "there is no $name" said
    done
    grep '^5 errors' said
}

# A small project, built by the same script as the game.
check_builds()
{
    mkdir -p first/tools
    cp "$root/tools/prepare.sh" first/tools
    cp "$root/CMakePresets.json" first
    echo 'cmake_minimum_required(VERSION 3.25)
        project(small NONE)
        add_custom_command(OUTPUT program COMMAND cp ${CMAKE_SOURCE_DIR}/source program DEPENDS ${CMAKE_SOURCE_DIR}/source)
        add_custom_target(small DEPENDS program)' >first/CMakeLists.txt
    echo 'echo first' >first/source
    chmod +x first/source
    build() { bash -c 'source $0/tools/prepare.sh; build quick small' "$1" && [ "$(sh "$1/build/quick/program")" = "$2" ]; }

    build first first
    touch first/build/quick/kept
    build first first
    [ -e first/build/quick/kept ]

    cp -r first second
    echo 'echo second' >second/source
    build second second   # beside the original, which stays as it is
    build first first
    [ -e first/build/quick/kept ]

    mkdir 'a[b'
    cp -r first/tools 'a[b'
    build 'a[b' first 2>said && return 1
    grep 'has a \[' said

    mv first third
    build third first
    for file in program CMakeCache.txt build.ninja; do   # a power cut leaves empty files
        : >third/build/quick/$file
        build third first
    done
    mkdir third/build/lto-cache
    : >third/build/lto-cache/llvmcache-1   # on which the linker would crash
    build third first
    [ ! -e third/build/lto-cache/llvmcache-1 ]
}

check_missing_packages()
{
    mkdir programs
    ln -s "$(command -v cat)" "$(command -v env)" "$(command -v sh)" programs
    install='source "$0/tools/prepare.sh"; PATH=$1; install_packages tools/packages.txt'
    bash -c "$install" "$root" "$PWD/programs" 2>said || true
    grep 'Debian 12 and 13.* clang-19 ' said

    printf '#!/bin/sh\nexit 1\n' | tee programs/apt-get >programs/sudo
    chmod +x programs/{apt-get,sudo}
    bash -c "$install" "$root" "$PWD/programs" 2>said || true
    grep 'As root, .*apt-get install .* clang-19 ' said
}

check_place_of_the_clone()
{
    mkdir dustline
    cp -r "$root"/{play,host,join,tools} content dustline
    for script in play host "join x"; do
        XDG_DATA_HOME=$PWD dustline/$script 2>said && return 1
        grep "must lie elsewhere" said
        diff -r content dustline/content
    done
}

check_address_of_a_host()
{
    mkdir programs
    printf '#!/bin/sh\ncat "%s"\n' "$PWD/addresses" >programs/ip
    printf '#!/bin/sh\necho "$@"\n' >programs/dustline-server
    chmod +x programs/*
    # says TEXT: ./host does, once the machine also has the addresses on the standard input, written as by "ip"
    says()
    {
        cat >>addresses
        PATH=$PWD/programs:$PATH DUSTLINE_PROGRAMS=$PWD/programs XDG_DATA_HOME=$PWD timeout 20 "$root/host" >said 2>&1 || true
        grep -e "$1" said
    }
    says 'Waiting for a network address' <<'END'
1: lo    inet 127.0.0.1/8 scope host lo\       valid_lft forever
1: lo    inet6 ::1/128 scope host \       valid_lft forever
2: docker0    inet 172.17.0.1/16 brd 172.17.255.255 scope global docker0\       valid_lft forever
3: br-0123456789ab    inet 172.18.0.1/16 scope global br-0123456789ab\       valid_lft forever
4: virbr0    inet 192.168.122.1/24 brd 192.168.122.255 scope global virbr0\       valid_lft forever
5: eth0    inet6 fe80::2/64 scope link \       valid_lft forever
END
    says '--public-name fd00::2 --' <<'END'
5: eth0    inet6 fd00::3/64 scope global temporary dynamic \       valid_lft 600sec
5: eth0    inet6 fd00::2/64 scope global dynamic mngtmpaddr \       valid_lft 600sec
END
    says '--public-name 10.0.0.2 --' < <(for _ in {1..3000}; do   # rented machines may have many
        echo '6: br0    inet 10.0.0.2/24 scope global br0\       valid_lft forever'
    done)
    says '--public-name 192.168.0.2 --' <<'END'
7: enx02: <BROADCAST,MULTICAST,UP,LOWER_UP> mtu 1500 state UP\    link/ether 02:00:00:00:00:02 parentbus usb parentdev 2-1:1.0
7: enx02    inet 192.168.0.2/24 scope global enx02\       valid_lft forever
END
}

check_backup()
{
    export XDG_DATA_HOME=$PWD
    local database=dustline/host/server.db
    mkdir -p dustline/host
    sqlite3 $database "CREATE TABLE players AS SELECT hex(randomblob(100000)) AS name"
    cp $database whole.db
    "$root/tools/backup.sh" "Ann's backup.db"
    [ "$(sqlite3 "Ann's backup.db" "SELECT length(name) FROM players")" = 200000 ]

    mv "Ann's backup.db" backup.db
    cp backup.db last.db
    for damage in 'rm FILE' 'truncate -s 0 FILE' 'truncate -s 50000 FILE' 'dd if=/dev/zero of=FILE bs=4096 seek=1 count=9 conv=notrunc'; do
        cp whole.db $database
        ${damage/FILE/$database}
        "$root/tools/backup.sh" backup.db && return 1
        cmp backup.db last.db
    done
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
