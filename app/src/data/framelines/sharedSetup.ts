import { isRecord } from '@/shared/utils/plain'
import { mostLines, squeezes } from './frameLine'

/** What a link carries. Its lines are checked field by field where they are read. */
export interface SharedSetup {
  cam?: string
  /** The name of the sensor mode. */
  sm?: string
  lens?: string
  sq?: number
  codec?: string
  lines?: Record<string, unknown>[]
  /** Whether the middle of the picture is marked. */
  cm?: boolean
  /** What the leader says of the production. */
  meta?: Record<string, unknown>
  /** How the leader looks. */
  lo?: Record<string, unknown>
  mode?: string
}

const isPlain = (value: unknown): value is Record<string, unknown> =>
  isRecord(value) && [Object.prototype, null].includes(Object.getPrototypeOf(value))
const text = (longest: number) => (value: unknown) => typeof value === 'string' && value.length <= longest

const isUsable: { [Key in keyof SharedSetup]-?: (value: unknown) => boolean } = {
  cam: text(128),
  sm: text(128),
  lens: text(128),
  sq: (value) => squeezes.includes(value as (typeof squeezes)[number]),
  codec: text(64),
  lines: (value) => Array.isArray(value) && value.length <= mostLines && value.every(isPlain),
  cm: (value) => typeof value === 'boolean',
  meta: isPlain,
  lo: isPlain,
  mode: text(32),
}

/** Keeps of a link only what can be used; anything else gives an empty setup. */
export function sanitizeSharedSetup(value: unknown): SharedSetup {
  if (!isPlain(value)) return {}
  return Object.fromEntries(
    Object.entries(isUsable)
      .filter(([key, check]) => Object.hasOwn(value, key) && check(value[key]))
      .map(([key]) => [key, value[key]]),
  )
}
