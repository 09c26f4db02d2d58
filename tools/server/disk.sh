#!/bin/bash
# Writes to the operator once the disk is nearly full. At 90 % Kelvora takes no more files.
set -euo pipefail
. /etc/kelvora/settings

used=$(df --output=pcent "$DATA_DIR" | tail -n 1 | tr -dc 0-9)
[ "$used" -lt 85 ] ||
  df --human-readable "$DATA_DIR" | kelvora-alarm "The disk of $PUBLIC_ORIGIN is $used % full"
