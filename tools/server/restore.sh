#!/bin/bash
# Puts the last copy on this machine in place of the data, or the archive that is named, with the version that wrote it.
set -euo pipefail
. /etc/kelvora/settings
. /etc/kelvora/backup
copy=/var/lib/kelvora-copy
versions=/opt/kelvora
archive=${1-}
now=$(date +%Y-%m-%d-%H%M%S)

if [ -n "$archive" ]; then
  [ ! -e "$copy" ] || mv "$copy" "$copy-$now"
  (cd / && borg extract "::$archive" "${copy#/}")
fi
version=$(cat "$copy/version")
if [ ! -f "$versions/$version/backend/dist/server.js" ]; then
  echo "The copy belongs to version $version. Build it in $versions/$version, then call this again without an archive."
  exit 1
fi

# All of this takes its time beside a server that still runs, and needs the room that half a copy would keep.
trap 'rm -rf "$DATA_DIR.new"' EXIT
rm -rf "$DATA_DIR.new"
mkdir -m 700 "$DATA_DIR.new"
for part in "$copy"/*; do
  case $(basename "$part") in
    version | roles.sql | database.dump) ;;
    files) cp -al "$part" "$DATA_DIR.new/" ;;
    *) cp -a "$part" "$DATA_DIR.new/" ;;
  esac
done
chown -R kelvora: "$DATA_DIR.new"
if [ -n "${DATABASE_URL-}" ]; then
  cd /
  runuser -u postgres -- psql --quiet < "$copy/roles.sql" || true # Those that are there already are refused.
  runuser -u postgres -- dropdb --if-exists kelvora-new
  runuser -u postgres -- createdb --owner kelvora kelvora-new
  runuser -u postgres -- pg_restore --exit-on-error --dbname kelvora-new < "$copy/database.dump"
fi

trap - EXIT
systemctl stop kelvora
if [ -n "${DATABASE_URL-}" ]; then
  runuser -u postgres -- psql --quiet --set ON_ERROR_STOP=1 --single-transaction \
    --command "alter database kelvora rename to \"kelvora-$now\"" \
    --command 'alter database "kelvora-new" rename to kelvora'
fi
mv "$DATA_DIR" "$DATA_DIR-$now"
mv "$DATA_DIR.new" "$DATA_DIR"
ln -sfn "$version" $versions/current
systemctl start kelvora
echo "Version $version runs with the copy. What it replaced lies in $DATA_DIR-$now."
