import type { DriveProgress } from '@/data/offloads'

/** "19:32" on this device's clock. */
export function clockTime(moment: number | string): string {
  const date = new Date(moment)
  return [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':')
}

export interface LaneTimes {
  start: number
  /** When the drive turns from copying to reading back. */
  turn: number
  end: number
}

/** When a drive turns from copying to reading back. Nobody notes that moment: it follows from what is done by now. */
export function laneTimes(
  { copiedBytes, verifiedBytes, readyAt, status }: DriveProgress,
  bytes: number,
  start: number,
  now: number,
): LaneTimes | null {
  if (readyAt === null || readyAt <= start || !bytes) return null
  const written = copiedBytes / bytes
  const read = verifiedBytes / bytes
  const turn =
    status === 'completed'
      ? (start + readyAt) / 2
      : written < 1
        ? now + ((readyAt - now) * (1 - written)) / (2 - written)
        : now - ((readyAt - now) * read) / Math.max(1 - read, 0.01)
  return { start, turn: Math.min(Math.max(turn, start), readyAt), end: readyAt }
}

const minute = 60_000
const steps = [1, 2, 5, 10, 15, 30, 60, 120, 240].map((count) => count * minute)

/** Round times for the scale, seven at most. */
export function clockTicks(start: number, end: number): number[] {
  const step = steps.find((candidate) => (end - start) / candidate <= 7) ?? 480 * minute
  // Whole hours of the person's own clock, whatever its zone.
  const shift = new Date(start).getTimezoneOffset() * minute
  const first = Math.ceil((start - shift) / step) * step + shift
  const count = Math.max(0, Math.floor((end - first) / step) + 1)
  return Array.from({ length: count }, (_, index) => first + index * step)
}
