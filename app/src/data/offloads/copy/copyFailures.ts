import { isRecord } from '@/shared/utils/plain'
import type { CopyStop, ProblemKind } from './copyTypes'

export type CopyErrorCode =
  | 'aborted'
  | 'user_dismissed'
  | 'not_found'
  | 'no_permission'
  | 'drive_full'
  | 'locked'
  | 'name_too_long'
  | 'not_a_file'
  | 'unreadable'
  | 'failed'

export interface CopyError {
  code: CopyErrorCode
  message: string
}

const codes: readonly CopyErrorCode[] = [
  'aborted',
  'user_dismissed',
  'not_found',
  'no_permission',
  'drive_full',
  'locked',
  'name_too_long',
  'not_a_file',
  'unreadable',
  'failed',
]

/** How browsers name what went wrong. */
const byName: Record<string, CopyErrorCode> = {
  AbortError: 'aborted',
  NotFoundError: 'not_found',
  NotAllowedError: 'no_permission',
  SecurityError: 'no_permission',
  QuotaExceededError: 'drive_full',
  NoModificationAllowedError: 'locked',
  // The name and the browser's own ending are too long for the drive.
  InvalidStateError: 'name_too_long',
  TypeMismatchError: 'not_a_file',
  NotReadableError: 'unreadable',
}

/** What a failure of the file system means. Screens turn the code into words. */
export function mapCopyError(error: unknown): CopyError {
  const unknown: CopyError = { code: 'failed', message: '' }
  if (typeof error === 'string') return { ...unknown, message: error }
  if (typeof error !== 'object' || error === null) return unknown
  const { code, name } = error as { code?: unknown; name?: unknown }
  const message = isRecord(error) || error instanceof Error ? String((error as Error).message ?? '') : ''
  const found =
    codes.find((known) => known === code) ??
    (Object.hasOwn(byName, String(name)) ? byName[String(name)] : undefined) ??
    codes.find((known) => message.includes(known))
  return { code: found ?? 'failed', message }
}

/** Ends the whole copy. */
export class CopyStopped extends Error {
  readonly stop: CopyStop

  constructor(stop: CopyStop, cause?: unknown) {
    super(`The copy stopped: ${stop}`, { cause })
    this.stop = stop
  }
}

/** What a drive's failure to take one file means, where the drive itself is still there. */
export const problemOf = (code: CopyErrorCode): ProblemKind => {
  if (code === 'name_too_long') return 'name-too-long'
  if (code === 'not_a_file') return 'exists'
  return 'not-written'
}
