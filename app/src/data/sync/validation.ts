import { reportWarn } from '@/shared/services/logger'
import { isRecord } from '@/shared/utils/plain'
import type { Validator } from '../recordCheck'

export interface Verdict {
  valid: boolean
  /** Why the record is refused; null when it is not. */
  reason: string | null
}

const modules = import.meta.glob<Record<string, Validator>>('../records/checks/*.ts', { eager: true })

/** Checks of received records by the names of their kinds in sync: each answers why a record is refused, or null. */
const checks: ReadonlyMap<string, Validator> = new Map(
  Object.values(modules).flatMap((module) => Object.entries(module)),
)

const checkObject = (type: string, data: unknown) =>
  isRecord(data) ? null : `[Validation] ${type} data is not an object`

/** Whether a record from the backend may be applied here. If not, it is skipped, and the local copy stays. */
export function validateDataWithReason(type: string, data: unknown): Verdict {
  const reason = checks.get(type)?.(data) ?? checkObject(type, data)
  if (reason) reportWarn({ message: reason, source: 'validation.validateDataWithReason' })
  return { valid: !reason, reason }
}
