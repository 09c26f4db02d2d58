import { reportWarn } from '@/shared/services/logger'
import { isRecord } from '@/shared/utils/plain'
import { separateRecords } from '../records'
import { findKind } from './syncedKinds'

export interface Verdict {
  valid: boolean
  /** Why the record is refused; null when it is not. */
  reason: string | null
}

const checkObject = (type: string, data: unknown) =>
  isRecord(data) ? null : `[Validation] ${type} data is not an object`

/** Whether a record from the backend may be applied here. One that may not is skipped; the local copy stays. */
export function validateDataWithReason(type: string, data: unknown): Verdict {
  const kind = findKind(type) ?? separateRecords.find(({ key }) => key === type)
  const reason = kind?.check?.(data) ?? checkObject(type, data)
  if (reason) reportWarn({ message: reason, source: 'validation.validateDataWithReason' })
  return { valid: !reason, reason }
}
