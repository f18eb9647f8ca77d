#!/bin/bash
# Checks the layout of the sources, the include rules of ARCHITECTURE.md, the calls of receivers and the fields of the
# server's tables. Prints what is wrong and fails.
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/.."

sources() { find "$@" -name '*.h' -o -name '*.cpp'; }
status=0

sources app bench engine game server tests tools | xargs -P "$(nproc)" -n 100 clang-format --dry-run --Werror || status=1

# One line for each include: the file, then the header.
includes=$(sources app engine game server | xargs grep -HE '^#include' | sed -E 's/:#include ["<]([^">]*).*/ \1/')

# forbid FILES HEADERS WHY [EXCEPT]: regular expressions for the including file and the header
forbid()
{
    local found
    found=$(grep -E "^($1)[^ ]* ($2)" <<<"$includes" | grep -vE "${4:-^$}" || true)
    [ -z "$found" ] || { sed "s|\$|: $3|; s/ / includes /" <<<"$found"; status=1; }
}

forbid 'app|engine|game|server' '(tests|bench|tools)/' 'nothing includes tests, benchmarks or tools'
forbid 'engine' '(game|server)/' 'the engine knows nothing of the game'
forbid 'game' 'server/' 'the client knows nothing of the server'
forbid 'game/core' 'game/' 'game/core lies below all other modules' ' game/core/'
forbid 'game/interfaces' 'game/' 'game/interfaces knows only game/core' ' game/(core|interfaces)/'
forbid 'game' 'game/wiring/' 'only programs know the wiring' '^game/(wiring|devtools)/'
forbid 'server' '(game|engine)/' 'the server shares only the vocabularies, engine/base and the room service' \
    ' (game/(interfaces|core/values)|engine/(base|roomservice))/'

# Each library, and the only modules whose sources may include it.
while read -r headers modules; do
    forbid 'app|engine|game|server' "$headers" "only sources of $modules wrap this library" \
        "^($modules)/([^ ]*\\.cpp|ogre/|Bullet|Simulation)"
done <<'END'
Ogre            engine/render
bt[A-Z]|Bullet|LinearMath engine/physics
Detour|Recast   engine/navigation
AL/|sndfile     engine/audio
SDL|X11/        engine/input
curl/           engine/net
physfs          engine/resources
zip\.h          engine/bundles
sqlite3|microhttpd|unicode/ server
END

# tsort fails on a circle and names the modules in it.
sed -nE 's#^((engine|game)/[^/]+)/[^ ]* ((engine|game)/[^/]+)/.*#\1 \3#p' <<<"$includes" |
    sort -u | tsort >/dev/null || status=1

# A message that is handed to a receiver without Tell passes the check of its parameters by.
unchecked=$(sources game tests | xargs grep -nE '(->|\.)Reaction\(' | grep -v '^game/core/bus/' || true)
[ -z "$unchecked" ] || { sed 's/$/: call Tell instead/' <<<"$unchecked"; status=1; }

# A misspelt field in the server's tables would count as missing. Sticker kits have names of their own, the names of the
# bots' chances are put together, and settings and classes are members of enumerations.
unread=$(grep -ohP '"[A-Za-z]\w*"(?=:)' content/server/{options,rules}.json | sort -u |
    grep -vxFf <(sources game server | xargs grep -ohE '"\w+"' | sort -u) |
    grep -vxiFf <(grep -ohE '\w+' game/core/values/Setting.h game/interfaces/data/UnitClass.h | sed 's/.*/"&"/') |
    grep -vE '"stickers_|Bot\w+RoomChance"' || true)
[ -z "$unread" ] || { sed 's/^/content\/server: no source reads the field /' <<<"$unread"; status=1; }
exit $status
