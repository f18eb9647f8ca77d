# Sourced by ./play, ./host, ./join and ./check: gets the machine and the build ready. Leaves the caller in the repository's root.
set -euo pipefail
cd "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")/.."

data_home=${XDG_DATA_HOME:-$HOME/.local/share}

# install_packages LIST...: installs the Debian packages that the files name and that are missing
install_packages()
{
    local package installed missing=()
    installed=$(dpkg-query -W -f '|${Package}:${db:Status-Status}|' $(cat "$@") 2>/dev/null || true)
    for package in $(cat "$@"); do
        [[ $installed == *"|$package:installed|"* ]] || missing+=("$package")
    done
    [ ${#missing[@]} -gt 0 ] || return 0

    local root=()
    if [ $EUID != 0 ]; then
        command -v sudo >/dev/null || { echo "As root, install what is missing: apt-get install ${missing[*]}" >&2; exit 1; }
        root=(sudo)
    fi
    echo "Installing ${missing[*]}" >&2
    "${root[@]}" apt-get -qq update || true   # other people's package sources may be out of reach
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qq install -y --no-install-recommends "${missing[@]}" >&2
}

show_progress()
{
    local line
    while read -r line; do
        [[ -t 2 && $line =~ ^\[([0-9]+)/([0-9]+)\] ]] && printf '\rBuilding %s of %s ' "${BASH_REMATCH[@]:1}" >&2
    done
    [ ! -t 2 ] || printf '\r\e[K' >&2
}

# build PRESET TARGET...
build()
{
    local folder=build/$1 log=build/$1.log
    mkdir -p build
    if [ ! "$folder/build.ninja" -nt CMakePresets.json ]; then
        cmake --preset "$1" >"$log" 2>&1 || { cat "$log" >&2; exit 1; }
    fi
    local steady=(setarch -R) # at fixed addresses the compiler maps its precompiled headers without touching them
    "${steady[@]}" true 2>/dev/null || steady=()
    if ! "${steady[@]}" cmake --build "$folder" --target "${@:2}" 2>&1 | tee "$log" | show_progress; then
        # After an upgrade of the system, its headers are new but have old dates: the compiler notices, Ninja doesn't.
        if grep -q 'rebuild precompiled header' "$log"; then
            rm "$folder"/CMakeFiles/*/cmake_pch.hxx.pch
            build "$@"
            return
        fi
        grep -vE '^\[[0-9]+/[0-9]+\]|^ninja: build stopped' "$log" | head -60 >&2 || true
        echo "The build failed, see $PWD/$log" >&2
        exit 1
    fi
}

# pack_content PRESET: makes the asset bundles that the game downloads from its server
pack_content()
{
    [ ! -x "build/$1/pack-bundles" ] || "build/$1/pack-bundles" content/bundles build/bundles
}

# prepare_programs TARGET...: builds them for playing and sets $programs to their folder. A test names a folder of
# finished programs in DUSTLINE_PROGRAMS instead.
prepare_programs()
{
    programs=${DUSTLINE_PROGRAMS:-build/release}
    [ -z "${DUSTLINE_PROGRAMS:-}" ] || return 0
    require_room "$PWD/build"
    exec {building}>build/release.lock   # several may start together
    flock $building
    install_packages tools/packages.txt
    build release pack-bundles "$@"
    pack_content release
    exec {building}>&-
}

# wants_help OPTION...
wants_help() { [[ " $* " == *" --help "* ]]; }

# require_room FOLDER: makes the folder when it is missing, and ends unless there is room to write in it
require_room()
{
    local reason room=24M   # for a copy of the content and what the first evening stores
    local test=$1/room.test   # removed before it is written, so starts at the same time don't disturb each other
    reason=$( (mkdir -p "$1" && exec 3>"$test" && rm -f "$test" && head -c $room /dev/zero >&3) 2>&1) && return
    echo "Dustline can't write to $1: ${reason##*: }. It needs the right to write there and $room of free space." >&2
    exit 1
}

# lock_data FOLDER SENTENCE: keeps a second program out of the data folder for as long as the caller runs
lock_data()
{
    require_room "$1"
    exec {lock}>"$1/running.lock"
    flock -n $lock || { echo "$2" >&2; exit 1; }
}

# keep_content FOLDER: copies what programs read while they run into their data folder, so that an update of the working
# tree doesn't change it under them. Each start replaces the copy of the last one.
keep_content()
{
    rm -rf "$1/content" "$1/bundles" 2>/dev/null || {
        echo "Dustline can't replace $1/content. It belongs to $(stat -c %U "$1/content")." >&2
        exit 1
    }
    cp -r content build/bundles "$1"
}
