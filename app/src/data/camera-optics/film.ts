import { twoDigits } from '@common/wallTime'
export interface FilmFormat {
  id: string
  perfsPerFoot: number
  perfsPerFrame: number
}

/** Film is cut by its perforations: frames a foot are seldom whole. */
export const filmFormats = [
  { id: '35-4', perfsPerFoot: 64, perfsPerFrame: 4 },
  { id: '35-3', perfsPerFoot: 64, perfsPerFrame: 3 },
  { id: '35-2', perfsPerFoot: 64, perfsPerFrame: 2 },
  { id: '16', perfsPerFoot: 40, perfsPerFrame: 1 },
  { id: 'super8', perfsPerFoot: 72, perfsPerFrame: 1 },
  { id: '65-5', perfsPerFoot: 64, perfsPerFrame: 5 },
  { id: '65-15', perfsPerFoot: 64, perfsPerFrame: 15 },
] as const satisfies readonly FilmFormat[]

export type FilmId = (typeof filmFormats)[number]['id']

export const footMm = 304.8

/** 23.976 is short for 24000 ÷ 1001, and so are its relatives. */
export function exactFrameRate(rate: number): number {
  const whole = Math.round(rate)
  return rate < whole && Math.abs((whole * 1000) / 1001 - rate) < 0.005 ? (whole * 1000) / 1001 : rate
}

/** Measures of film: any of them gives the other three. */
export type FilmMeasure = 'seconds' | 'frames' | 'feet' | 'meters'
export type FilmLength = Record<FilmMeasure, number>

/** Unrounded: what is shown goes through `roundDown`. */
export function filmLength(
  { perfsPerFoot, perfsPerFrame }: FilmFormat,
  frameRate: number,
  measure: FilmMeasure,
  value: number,
): FilmLength {
  const rate = exactFrameRate(frameRate)
  const perfs = {
    seconds: () => value * rate * perfsPerFrame,
    frames: () => value * perfsPerFrame,
    feet: () => value * perfsPerFoot,
    meters: () => ((value * 1000) / footMm) * perfsPerFoot,
  }[measure]()
  const frames = perfs / perfsPerFrame
  const feet = perfs / perfsPerFoot
  return { seconds: frames / rate, frames, feet, meters: (feet * footMm) / 1000, [measure]: value }
}

/** Down, so that nobody runs out early; but 400 feet stay 400 where the computer has 399.99999999999994. */
export const roundDown = (value: number, decimals = 0): number =>
  Math.floor(value * 10 ** decimals + 1e-6) / 10 ** decimals

/** "5:55", from an hour on "1:02:05". */
export function runningTime(seconds: number): string {
  const whole = roundDown(seconds)
  const hours = Math.floor(whole / 3600)
  const minutes = Math.floor(whole / 60) % 60
  return `${hours ? `${hours}:${twoDigits(minutes)}` : minutes}:${twoDigits(whole % 60)}`
}

/** "5:55", "1:02:05" or minutes such as "5.5", in seconds. */
export function readRunningTime(text: string): number | undefined {
  const parts = text.trim().split(':')
  if (parts.length > 3 || !parts.every((part) => /^\d+(?:[.,]\d+)?$/.test(part))) return undefined
  const numbers = parts.map((part) => Number(part.replace(',', '.')))
  if (numbers.length === 1) return (numbers[0] ?? 0) * 60
  return numbers.reduce((sum, number) => sum * 60 + number, 0)
}
