#!/bin/bash
# Tells the operator by mail that the backup failed, and what it said.
set -euo pipefail
. /etc/kelvora/settings
. /etc/kelvora/backup

sender="no-reply@${PUBLIC_ORIGIN#*://}"
case $SMTP_URL in
  smtp:*ignoreTLS*) encryption=() ;; # a mail server on this machine
  *) encryption=(--ssl-reqd) ;;
esac
{
  printf 'From: %s\nTo: %s\nSubject: The backup of %s failed\n\n' "$sender" "$ALARM_ADDRESS" "$PUBLIC_ORIGIN"
  journalctl --unit kelvora-backup --lines 30 --no-pager
} | curl --silent --show-error "${encryption[@]}" --url "${SMTP_URL%%\?*}" \
  --mail-from "$sender" --mail-rcpt "$ALARM_ADDRESS" --upload-file -
