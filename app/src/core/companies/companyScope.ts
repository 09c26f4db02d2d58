import { useMemo, useRef } from 'react'
import { belongsToCompany, mergeScopedList, stampCompany } from '@/data/companies'
import { useCompanies } from './companyList'

interface Owned {
  id: string
  companyId?: string | null
}
type Update<T> = T | ((current: T) => T)
type Setter<T> = (update: Update<readonly T[]>) => void

/** What a list shows and a new record gets, while somebody keeps several companies: those of the active one alone. */
export function useCompanyScope() {
  const { isMultiCompanyEnabled: enabled, activeCompanyId, defaultCompanyId } = useCompanies()
  const shown = useRef(new Set<string>())
  return useMemo(() => {
    const isIn = (record: Owned) => belongsToCompany(record, activeCompanyId, defaultCompanyId)
    const isScoped = enabled && activeCompanyId !== null
    return {
      enabled,
      activeCompanyId,
      defaultCompanyId,
      /** The records of the active company. Without one it gives all of them, as `scopeSetter` then replaces all. */
      scope<T extends Owned>(list: readonly T[]): readonly T[] {
        if (!isScoped) return list
        const scoped = list.filter(isIn)
        for (const { id } of scoped) shown.current.add(id)
        return scoped
      },
      stampActive: <T extends object>(record: T): T =>
        isScoped ? stampCompany(record, activeCompanyId) : record,
      scopeSetter<T extends Owned>(setter: Setter<T>): Setter<T> {
        if (!isScoped || typeof setter !== 'function') return setter
        return (update) =>
          setter((full) => {
            const all: readonly T[] = Array.isArray(full) ? full : []
            const view = all.filter(isIn)
            const isFunction = typeof update === 'function'
            const edited = isFunction ? update(view) : update
            // A list drawn some time ago knows nothing of what has arrived since.
            const known = isFunction ? undefined : shown.current
            return mergeScopedList(all, edited, { activeCompanyId, defaultCompanyId }, known)
          })
      },
    }
  }, [enabled, activeCompanyId, defaultCompanyId])
}
