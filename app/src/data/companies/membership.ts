import { stableId } from '@/shared/utils/stableId'

/** The id of a person's default company, equal on each of their devices: none has to ask another one. */
export const defaultCompanyIdOf = (uid: string): string => stableId(`default company of ${uid}`)

/**
 * Of several companies the one to which all belongs that names none. Somebody may have begun before they signed in, or have
 * signed out since.
 */
export const findDefaultCompany = <T extends { id: string; ownerUid?: string }>(
  all: readonly T[],
  uid: string,
): T | undefined =>
  all.find(({ id }) => id === defaultCompanyIdOf(uid)) ??
  all.find(({ id, ownerUid = '' }) => id === defaultCompanyIdOf(ownerUid))

interface Owned {
  companyId?: string | null
}

/** What was written before there were several companies belongs to the default one. */
export const belongsToCompany = (
  { companyId }: Owned,
  company: string | null | undefined,
  defaultCompanyId: string | null | undefined,
): boolean => (companyId ? companyId === company : !!company && company === defaultCompanyId)

export const stampCompany = <T extends object>(record: T, companyId: string): T & { companyId: string } => ({
  ...record,
  companyId,
})

interface Scope {
  activeCompanyId?: string | null
  defaultCompanyId?: string | null
}

/**
 * Writes the edited records of one company back into the whole list. Those of others stay, where they are and as they are.
 * `shown` are the ids that the editor had before it: what has arrived since then stays too.
 */
export function mergeScopedList<T extends { id: string; companyId?: string | null }>(
  full: readonly T[],
  edited: readonly T[],
  { activeCompanyId, defaultCompanyId }: Scope,
  shown?: ReadonlySet<string>,
): readonly T[] {
  if (!activeCompanyId) return edited
  const byId = new Map(edited.filter(({ id }) => id).map((record) => [record.id, record]))
  const merged = full.flatMap((record) => {
    const next = byId.get(record.id)
    byId.delete(record.id)
    if (!belongsToCompany(record, activeCompanyId, defaultCompanyId)) return [record]
    return next ?? (shown && !shown.has(record.id) ? [record] : [])
  })
  return [...merged, ...[...byId.values()].map((record) => stampCompany(record, activeCompanyId))]
}
