#!/bin/bash
# tools/backup.sh FILE: copies the database of ./host to FILE, also while the server runs. A damaged or missing database
# leaves the last backup as it is.
[ $# = 1 ] || { echo "Usage: tools/backup.sh FILE" >&2; exit 2; }
backup=$(readlink -m "$1")
source "$(dirname "$(readlink -f "$0")")/prepare.sh"

database=$data_home/dustline/host/server.db
new=$backup.new
rm -f "$new"*
quoted=\"$(sed 's/[\\"]/\\&/g' <<<"$new")\"   # as SQLite's shell reads it
[ -s "$database" ] && sqlite3 "$database" ".backup $quoted" && [ "$(sqlite3 "$new" "PRAGMA quick_check")" = ok ] ||
    fail "No backup of $database: it is missing or damaged, or $new can't be written. The last backup stays."
mv "$new" "$backup"
