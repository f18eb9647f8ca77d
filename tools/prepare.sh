# Sourced by ./play and ./check: gets the machine and the build ready. Leaves the caller in the repository's root.
set -euo pipefail
cd "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")/.."

install_packages()
{
    local package installed missing=()
    installed=$(dpkg-query -W -f '|${Package}:${db:Status-Status}|' $(<tools/packages.txt) 2>/dev/null || true)
    for package in $(<tools/packages.txt); do
        [[ $installed == *"|$package:installed|"* ]] || missing+=("$package")
    done
    [ ${#missing[@]} -gt 0 ] || return 0

    echo "Installing ${missing[*]}" >&2
    local root=()
    [ $EUID = 0 ] || root=(sudo)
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

# build PRESET TARGET
build()
{
    local folder=build/$1 log=build/$1.log
    mkdir -p build
    if [ ! "$folder/build.ninja" -nt CMakePresets.json ]; then
        cmake --preset "$1" >"$log" 2>&1 || { cat "$log" >&2; exit 1; }
    fi
    local steady=(setarch -R) # at fixed addresses the compiler maps its precompiled headers without touching them
    "${steady[@]}" true 2>/dev/null || steady=()
    if ! "${steady[@]}" cmake --build "$folder" --target "$2" 2>&1 | tee "$log" | show_progress; then
        grep -vE '^\[[0-9]+/[0-9]+\]|^ninja: build stopped' "$log" | head -60 >&2
        echo "The build failed, see $PWD/$log" >&2
        exit 1
    fi
}

# pack_content PRESET: makes the asset bundles that the game downloads from its server
pack_content()
{
    [ ! -x "build/$1/pack-bundles" ] || "build/$1/pack-bundles" content/bundles build/bundles
}
