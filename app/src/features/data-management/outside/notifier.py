#!/usr/bin/env python3
"""Tells Kelvora how Offshoot copies your cards.

Offshoot starts this script for each of its events. What could not be sent waits in a file beside your other settings,
and goes out with the next event. Whoever has this file can report copies in your name, nothing else; take its key back
in Kelvora when you no longer use it.
"""

import json
import os
import re
import sys
import threading
import time
import urllib.error
import urllib.request
import uuid
from datetime import datetime, timezone

ADDRESS = "{{address}}"
KEY = "{{key}}"

FOLDER = os.path.join(os.path.expanduser("~"), ".kelvora")
WAITING = os.path.join(FOLDER, "offshoot-" + KEY[:8] + ".jsonl")

MOST_EVENTS = 50
MOST_BYTES = 60_000
MOST_WAITING = 5_000
GATHER_SECONDS = 1
# Before it leaves the rest to the next event, so that the last one of a day gets through a short gap too.
RETRY_SECONDS = (2, 5, 10)
TIMEOUT_SECONDS = 15

# The label that Kelvora gave the source: the card, and in brackets the session.
LABEL = re.compile(r"[^\[\]\r\n/\\\"]{1,200} \[(?:sound )?[\w-]{8,200}\]")


class Lock:
    """Held by one process at a time; the system lets go of it when that process ends."""

    def __init__(self, name, wait=True):
        self.path = os.path.join(FOLDER, name + "-" + KEY[:8] + ".lock")
        self.wait = wait
        self.file = None

    def take(self):
        handle = open(self.path, "a+b")
        while not self._try(handle):
            if not self.wait:
                handle.close()
                return False
            time.sleep(0.02)
        self.file = handle
        return True

    def release(self):
        if self.file:
            self.file.close()
            self.file = None

    @staticmethod
    def _try(handle):
        try:
            if os.name == "nt":
                import msvcrt

                handle.seek(0)
                msvcrt.locking(handle.fileno(), msvcrt.LK_NBLCK, 1)
            else:
                import fcntl

                fcntl.flock(handle, fcntl.LOCK_EX | fcntl.LOCK_NB)
            return True
        except OSError:
            return False

    def __enter__(self):
        self.take()
        return self

    def __exit__(self, *_):
        self.release()


def parse(text):
    try:
        found = json.loads(text)
    except ValueError:
        return None
    return found if isinstance(found, dict) else None


def read_standard_input():
    """Nobody may be writing there, and then it would never end."""
    if sys.stdin is None or sys.stdin.isatty():
        return ""
    parts = []
    reader = threading.Thread(target=lambda: parts.append(sys.stdin.read()), daemon=True)
    reader.start()
    reader.join(1)
    return "".join(parts)


def read_event(arguments):
    """Fields come as JSON, in a JSON file, as name=value, or as --name value; other words name the event."""
    fields, words, name = {}, [], None
    for argument in arguments:
        found = parse(argument)
        if found is None and argument.endswith(".json") and os.path.isfile(argument):
            with open(argument, encoding="utf-8") as file:
                found = parse(file.read())
        if found is not None:
            fields.update(found)
        elif name:
            fields[name], name = argument, None
        elif argument.startswith("--"):
            key, is_given, value = argument[2:].partition("=")
            if is_given:
                fields[key] = value
            else:
                name = key
        elif re.match(r"^\w+=", argument):
            key, _, value = argument.partition("=")
            fields[key] = value
        else:
            words.append(argument)
    if not fields:
        fields = parse(read_standard_input()) or {}
    kind = next((fields[key] for key in ("event", "type", "status", "state") if isinstance(fields.get(key), str)), None)
    label = LABEL.search(json.dumps([fields, words], ensure_ascii=False))
    return {
        "id": str(uuid.uuid4()),
        "type": (kind or " ".join(words) or "unknown")[:200],
        "session_label": label.group(0).strip() if label else "",
        "occurred_at": datetime.now(timezone.utc).isoformat(timespec="milliseconds"),
        "data": shorten(fields),
    }


def shorten(fields):
    if len(json.dumps(fields)) <= 4_000:
        return fields
    return {key: value for key, value in fields.items() if len(json.dumps(value)) <= 200}


def read_waiting():
    try:
        with open(WAITING, encoding="utf-8") as file:
            return [line for line in file.read().split("\n") if parse(line)]
    except FileNotFoundError:
        return []


def write_waiting(lines):
    with open(WAITING + ".new", "w", encoding="utf-8") as file:
        file.writelines(line + "\n" for line in lines[-MOST_WAITING:])
    os.replace(WAITING + ".new", WAITING)


def take_batch(lines):
    batch, size = [], 20
    for line in lines[:MOST_EVENTS]:
        size += len(line.encode()) + 1
        if batch and size > MOST_BYTES:
            break
        batch.append(line)
    return batch


def send(batch):
    """Answers the status; 0 without a network."""
    body = ('{"events":[' + ",".join(batch) + "]}").encode()
    headers = {"Content-Type": "application/json", "Authorization": "Bearer " + KEY}
    try:
        request = urllib.request.Request(ADDRESS, body, headers, method="POST")
        with urllib.request.urlopen(request, timeout=TIMEOUT_SECONDS) as answer:
            return answer.status
    except urllib.error.HTTPError as error:
        return error.code
    except (OSError, ValueError):
        return 0


def send_all():
    """One process sends for all. It gives that up only while nobody can add an event, so none is left behind."""
    sender = Lock("sender", wait=False)
    if not sender.take():
        return 0
    failures = 0
    try:
        time.sleep(GATHER_SECONDS)
        while True:
            with Lock("waiting"):
                batch = take_batch(read_waiting())
                if not batch:
                    sender.release()
                    return 0
            status = send(batch)
            if status in (401, 403):
                with Lock("waiting"):
                    write_waiting([])
                reason = "Cloud sync is off there." if status == 403 else "Save a new script there."
                print("Kelvora takes nothing with this key any more. " + reason, file=sys.stderr)
                return 1
            if status == 0 or status == 429 or status >= 500:
                if failures == len(RETRY_SECONDS):
                    with Lock("waiting"):
                        write_waiting(read_waiting())
                    print("Kelvora can't be reached. The events wait for the next one.", file=sys.stderr)
                    return 2
                time.sleep(RETRY_SECONDS[failures])
                failures += 1
                continue
            failures = 0
            # Also what the server refuses for good, or nothing after it would get through.
            with Lock("waiting"):
                write_waiting(read_waiting()[len(batch):])
    finally:
        sender.release()


def main():
    os.makedirs(FOLDER, mode=0o700, exist_ok=True)
    event = read_event(sys.argv[1:])
    if event["session_label"]:
        with Lock("waiting"):
            with open(WAITING, "a", encoding="utf-8") as file:
                # Begins a line of its own, should a computer have gone out in the middle of the last one.
                file.write("\n" + json.dumps(event, ensure_ascii=False) + "\n")
    return send_all()


if __name__ == "__main__":
    sys.exit(main())
