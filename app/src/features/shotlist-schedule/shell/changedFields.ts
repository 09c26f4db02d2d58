import { isEqual } from '@/shared/utils/difference'

/** What somebody has changed in a form. The rest may have been edited by others since it was opened. */
export const changedFields = <T extends object>(now: T, before: Partial<T>): Partial<T> =>
  Object.fromEntries(
    Object.entries(now).filter(([name, value]) => !isEqual(value, before[name as keyof T])),
  ) as Partial<T>
