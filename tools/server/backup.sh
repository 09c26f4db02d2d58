#!/bin/bash
# Saves all that Kelvora keeps. With the name of a version it changes over to that one in the same pause.
set -euo pipefail
. /etc/kelvora/settings
. /etc/kelvora/backup
copy=/var/lib/kelvora-copy
versions=/opt/kelvora
next=${1-}

if [ -n "$next" ] && [ ! -f "$versions/$next/backend/dist/server.js" ]; then
  echo "There is no build in $versions/$next."
  exit 1
fi

rm -rf "$copy.new"
mkdir -m 700 "$copy.new"
# Whatever fails from here on, people get their server back, and the room that half a copy takes.
trap 'rm -rf "$copy.new"; systemctl start kelvora' EXIT
systemctl stop kelvora
basename "$(readlink -f $versions/current)" > "$copy.new/version"
for part in "$DATA_DIR"/*; do
  case $(basename "$part") in
    server.lock) ;;
    files) cp -al "$part" "$copy.new/" ;; # They never change under their name: a second name is as good as a copy.
    *) cp -a "$part" "$copy.new/" ;;
  esac
done
if [ -n "${DATABASE_URL-}" ]; then
  runuser -u postgres -- pg_dumpall --roles-only > "$copy.new/roles.sql"
  runuser -u postgres -- pg_dump --format=custom kelvora > "$copy.new/database.dump"
fi
# The older copy goes only now that this one is whole.
rm -rf "$copy"
mv "$copy.new" "$copy"
[ -z "$next" ] || ln -sfn "$next" $versions/current
systemctl start kelvora
trap - EXIT

# A second name counts as a change of the file, so its time and size tell whether it is new.
borg create --files-cache mtime,size --compression zstd --stats '::{now:%Y-%m-%d-%H%M%S}' "$copy" /etc/kelvora
borg prune --keep-daily 7 --keep-weekly 4 --keep-monthly 3
borg compact
[ "$(date +%u)" != 7 ] || borg check

openssl x509 -in /etc/kelvora/certificate.pem -noout -checkend 1209600 > /dev/null ||
  { echo 'All is saved, but the certificate runs out within two weeks.'; exit 1; }
