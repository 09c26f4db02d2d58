#!/bin/bash
# Tells the operator by mail that the backup failed, and what it said. With a subject it sends what it is given instead.
set -euo pipefail
. /etc/kelvora/settings
. /etc/kelvora/backup

subject=${1-"The backup of $PUBLIC_ORIGIN failed"}
sender="no-reply@${PUBLIC_ORIGIN#*://}"
case $SMTP_URL in
  smtp:*ignoreTLS*) encryption=() ;; # a mail server on this machine
  *) encryption=(--ssl-reqd) ;;
esac
{
  printf 'Date: %s\nFrom: %s\nTo: %s\nSubject: %s\n' "$(date --rfc-email)" "$sender" "$ALARM_ADDRESS" "$subject"
  printf 'MIME-Version: 1.0\nContent-Type: text/plain; charset=utf-8\n\n'
  if [ $# -gt 0 ]; then cat; else journalctl --unit kelvora-backup --lines 30 --no-pager; fi
} | curl --silent --show-error --crlf "${encryption[@]}" --url "${SMTP_URL%%\?*}" \
  --mail-from "$sender" --mail-rcpt "$ALARM_ADDRESS" --upload-file -
