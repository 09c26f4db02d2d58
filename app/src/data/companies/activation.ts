/*
 * Splits the switch to several companies into a plan and its execution. The plan builds the
 * default company and puts its id on the given records; the caller then hands the stamped lists on
 * to be persisted. Persisting calls the setters first, then waits for the outbox, then for the
 * backfill.
 */
import type { Company } from '@/data/records/companies'
import { buildDefaultCompany, type NewCompany } from './company'
import { stampCompany } from './membership'

interface Entity {
  id: string
  companyId?: string | null
}
type Entities = Readonly<Record<string, readonly Entity[]>>

interface ActivationPlan {
  defaultCompanyId: string
  defaultCompany: Company
  stampedEntities: Entities
}

/** What changes when somebody begins to keep several companies. Writes nothing. */
export function planMcaActivation({
  uid,
  accountingEntitiesByType = {},
  ...given
}: NewCompany & { accountingEntitiesByType?: Entities }): ActivationPlan {
  // The id of the company is derived from the uid, so an empty one is turned away before anything
  // is built.
  if (!uid || typeof uid !== 'string') throw new Error('planMcaActivation: uid is required')
  const defaultCompany = buildDefaultCompany({ uid, ...given })
  const stamp = (entity: Entity) => stampCompany(entity, defaultCompany.id)
  return {
    defaultCompanyId: defaultCompany.id,
    defaultCompany,
    stampedEntities: Object.fromEntries(
      Object.entries(accountingEntitiesByType).map(([type, entities]) => [type, entities.map(stamp)]),
    ),
  }
}

interface Persisting {
  stampedEntities: Entities
  /** Takes a list of one type, as `setInvoices` does that of `invoices`. */
  commerce: Readonly<Record<string, (entities: readonly Entity[]) => void>>
  drainOutbox?: (options: { timeoutMs: number }) => Promise<unknown>
  backfill?: (companyId: string) => Promise<number>
  companyId?: string
  onError?: (error: unknown) => void
  drainTimeoutMs?: number
}

/** The lists are written in any case; a server that can't be reached gets them later. */
export async function persistMcaActivation({
  stampedEntities,
  commerce,
  drainOutbox,
  backfill,
  companyId,
  onError,
  drainTimeoutMs = 5000,
}: Persisting): Promise<{ persistedTypes: string[]; drained: boolean; backfilledCount: number | null }> {
  const persistedTypes = Object.keys(stampedEntities).filter((type) => {
    // The type invoices leads to setInvoices. A type without a setter is skipped and missing from
    // persistedTypes.
    const setter = commerce[`set${type.charAt(0).toUpperCase()}${type.slice(1)}`]
    setter?.(stampedEntities[type] ?? [])
    return setter !== undefined
  })
  // Reports a rejection and turns it into null, so that a failed drain doesn't keep the backfill
  // from running.
  const attempt = <T>(work: Promise<T>) =>
    work.catch((error: unknown) => {
      onError?.(error)
      return null
    })
  const drained = drainOutbox
    ? (await attempt(drainOutbox({ timeoutMs: drainTimeoutMs }).then(() => true))) === true
    : false
  // Null means that it failed or was not asked for, which differs from a count of 0.
  const backfilledCount = backfill && companyId ? await attempt(backfill(companyId)) : null
  return { persistedTypes, drained, backfilledCount }
}
