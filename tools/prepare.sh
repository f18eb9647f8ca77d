# Sourced by ./play, ./host, ./join and ./check: gets the machine and the build ready. Leaves the caller in the repository's root.
set -euo pipefail
cd "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")/.."

fail() { echo "$*" >&2; exit 1; }

export HOME=~   # a system service may have none
data_home=${XDG_DATA_HOME:-$HOME/.local/share}
[[ $PWD/ != "$(readlink -m "$data_home/dustline")"/* ]] ||
    fail "The game keeps its data in $data_home/dustline, so this clone must lie elsewhere: move $PWD"

# install_packages LIST...: installs the Debian packages that the files name and that are missing
install_packages()
{
    local package installed missing=()
    installed=$(dpkg-query -W -f '|${Package}:${db:Status-Status}|' $(cat "$@") 2>/dev/null || true)
    for package in $(cat "$@"); do
        [[ $installed == *"|$package:installed|"* ]] || missing+=("$package")
    done
    [ ${#missing[@]} -gt 0 ] || return 0

    command -v apt-get >/dev/null ||
        fail "Dustline knows Debian 12 and 13. This system has no apt-get to install: ${missing[*]}"
    # One command, so that sudo asks once. The update may fail: other people's package sources may be out of reach.
    local install='apt-get -qq update; DEBIAN_FRONTEND=noninteractive apt-get -qq install -y --no-install-recommends "$@"'
    local root=$([ $EUID = 0 ] && echo env || command -v sudo)
    echo "Installing ${missing[*]}" >&2
    [ -n "$root" ] && "$root" sh -c "$install" sh "${missing[@]}" >&2 ||
        fail "As root, install what is missing: apt-get install ${missing[*]}"
}

show_progress()
{
    local line
    while read -r line; do
        [[ -t 2 && $line =~ ^\[([0-9]+)/([0-9]+)\] ]] && printf '\rBuilding %s of %s ' "${BASH_REMATCH[@]:1}" >&2
    done
    [ ! -t 2 ] || printf '\r\e[K' >&2
}

# is_sound BUILD_FOLDER: it was made for this place, and a power cut has left no empty file there that Ninja takes for finished
is_sound()
{
    [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$1/CMakeCache.txt" 2>/dev/null)" -ef . ] &&
        [ -z "$(find "$1" -type f -empty \
            \( -perm -100 -o -name '*.o' -o -name '*.pch' -o -name '*.ninja' -o -name CMakeCache.txt \) -print -quit)" ]
}

# keep_compiler_cache: a user without a home folder, such as a system service's, has its cache in the build folder
keep_compiler_cache()
{
    local cache=$(ccache --get-config cache_dir)
    [[ -d $cache && -w $cache ]] || mkdir -p "$cache" 2>/dev/null || export CCACHE_DIR=$PWD/build/ccache
}

# build PRESET TARGET...
build()
{
    local folder=build/$1 log=build/$1.log awkward='[][\";$|<>]'
    [[ ! $PWD =~ $awkward ]] || fail "The game can't be built in a folder whose name has a ${BASH_REMATCH[0]}: rename $PWD"
    require_room "$PWD/build"
    keep_compiler_cache
    is_sound "$folder" || rm -rf "$folder"
    find build/lto-cache -name 'llvmcache-*' -empty -delete 2>/dev/null || true   # the linker crashes on them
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
        fail "The build failed, see $PWD/$log"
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
    local foreign=$(find "$1" ! -user $EUID ! -writable -print -quit 2>/dev/null)   # as after a start with sudo
    [ -z "$foreign" ] ||
        fail "Dustline can't write to $foreign. It belongs to $(stat -c %U "$foreign"). As root: chown -R $(id -un) '$1'"
    local reason room=24M   # for a copy of the content and what the first evening stores
    local test=$1/room.test   # removed before it is written, so starts at the same time don't disturb each other
    reason=$( (mkdir -p "$1" && exec 3>"$test" && rm -f "$test" && head -c $room /dev/zero >&3) 2>&1) && return
    fail "Dustline can't write to $1: ${reason##*: }. It needs the right to write there and $room of free space."
}

# lock_data FOLDER SENTENCE: keeps a second program out of the data folder for as long as the caller runs
lock_data()
{
    require_room "$1"
    exec {lock}>"$1/running.lock"
    flock -n $lock || fail "$2"
}

# keep_content FOLDER: copies what programs read while they run into their data folder, so that an update of the working
# tree doesn't change it under them. Each start replaces the copy of the last one.
keep_content()
{
    rm -rf "$1/content" "$1/bundles"
    cp -r content build/bundles "$1"
}
