import { type FrameLine, readFrameLines, type SharedSetup, sanitizeSharedSetup } from '@/data/framelines'
import { isNumber } from '@/shared/utils/plain'
import { oneOf, type ToolSetup } from '../kit'

/** Texts on the leader; that of the recording is `codec`. */
export const leaderTexts = [
  'title',
  'company',
  'director',
  'dop',
  'camera',
  'lenses',
  'recording',
  'lut',
  'date',
] as const
export type LeaderTextName = (typeof leaderTexts)[number]

export const leaderParts = ['logo', 'background', 'stars', 'scales', 'arrows'] as const
type LeaderPart = (typeof leaderParts)[number]

export interface LeaderOptions {
  /** What doesn't stand on the leader, though it keeps its text. */
  off: (LeaderTextName | LeaderPart)[]
  /** Sizes of texts, where somebody chose another one than usual. */
  sizes: Partial<Record<LeaderTextName, number>>
  onlyOneStar: boolean
}

/** What the composer draws. The fields have the short names that links carry. */
export interface FrameLineSetup extends Required<Omit<SharedSetup, 'lines' | 'meta' | 'lo' | 'mode'>> {
  lines: FrameLine[]
  /** What is absent comes from the setup, or is today. */
  meta: Partial<Record<LeaderTextName, string>>
  lo: LeaderOptions
  mode: 'lines' | 'leader'
}

export const textSizes = [10, 60] as const
export const usualSize = (name: LeaderTextName): number => {
  if (name === 'title') return 60
  if (name === 'company' || name === 'date') return 32
  return 24
}

const defaults: FrameLineSetup = {
  cam: 'ARRI ALEXA Mini LF',
  sm: '4.5K LF 3:2 Open Gate',
  lens: '',
  sq: 1,
  codec: '',
  lines: [{ id: '1', enabled: true, aspectRatio: 2.39, color: '#FFFFFF', scaling: 0.95, shaded: true }],
  cm: true,
  meta: {},
  lo: { off: [], sizes: {}, onlyOneStar: false },
  mode: 'lines',
}

const longestText = 120
const readOptions = ({ off, sizes, onlyOneStar }: Record<string, unknown>): LeaderOptions => ({
  off: [...leaderTexts, ...leaderParts].filter((name) => Array.isArray(off) && off.includes(name)),
  sizes: pick(sizes, (size) => isNumber(size) && size >= textSizes[0] && size <= textSizes[1]),
  onlyOneStar: onlyOneStar === true,
})

const pick = <Value>(stored: unknown, isUsable: (value: unknown) => boolean) => {
  const known = Object(stored) as Record<string, unknown>
  return Object.fromEntries(
    leaderTexts.filter((name) => isUsable(known[name])).map((name) => [name, known[name] as Value]),
  )
}

export const frameLineTool: ToolSetup<FrameLineSetup> = {
  key: 'frameLines',
  defaults,
  read: (stored) => {
    const { lines, meta, lo, mode, ...plain } = sanitizeSharedSetup(stored)
    return {
      ...defaults,
      ...plain,
      lines: lines ? readFrameLines(lines) : defaults.lines,
      meta: pick(meta, (text) => typeof text === 'string' && text.length <= longestText),
      lo: lo ? readOptions(lo) : defaults.lo,
      mode: oneOf(['lines', 'leader'] as const, 'lines', mode),
    }
  },
}
