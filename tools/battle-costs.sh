#!/bin/bash
# Plays short battles in one run without a screen, and prints what each cost: the longest frame on the way in, which is
# the map's loading, the time from the click to the battle's start, and live objects and memory back in the hangar.
# It needs scripted-client and dustline-server of the release build. Usage: tools/battle-costs.sh [BATTLES]
set -eu
cd "$(dirname "$(readlink -f "$0")")/.."
battles=${1:-10}
programs=build/release
work=$(mktemp -d)
trap 'kill ${server:-} 2>/dev/null || true; rm -rf "$work"' EXIT

cp -r content "$work/content"
sed -i -E 's/("battleDuration": )[0-9]+/\130/; s/("maxAdsWatches": )[0-9]+/\10/' "$work/content/server/options.json"
"$programs/pack-bundles" content/bundles "$work/bundles" >/dev/null
"$programs/dustline-server" --port 0 --rooms-port off --ready --content "$work/content" --bundles "$work/bundles" \
    --settings "$work/settings.json" --database "$work/server.db" --invitation "$work/invitation.json" >/dev/null &
server=$!
until [ -f "$work/invitation.json" ]; do kill -0 $server; sleep 0.1; done

script() {
    echo start
    for _ in $(seq "$battles"); do
        printf '%s\n' 'sleep 1' cost 'click PanelBot Battle' 'wait UnitSelection' autopilot 'wait BattleCenter' cost \
            'wait EndBattle' 'sleep 6' 'click EndBattle Hangar' 'sleep 3' \
            'close BattleResult' 'sleep 1' 'close RankUp'
    done
    printf '%s\n' 'sleep 1' cost
}

echo "battle  loading (s)  click to start (s)  live objects  memory (MB)"
script | "$programs/scripted-client" --headless --data "$work/player" --settings "$work/invitation.json" 2>/dev/null |
    awk -F '[:,}]' '/^@.*failed/ { print; exit 1 }
        !/^@.*liveObjects/ { next }
        ++answers % 2 == 0 { loading = $8; start = $2 - clicked; next }
        answers > 1 { printf "%6d %12.2f %19.1f %13d %12d\n", answers / 2, loading, start, $4, $6 }
        { clicked = $2 }'
