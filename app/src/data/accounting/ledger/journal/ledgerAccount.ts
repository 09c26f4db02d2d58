/*
 * Makes the accounts of a company's chart. createAccountRecord trims and checks one account and
 * throws at the first thing that is wrong; skr04Seed sends the accounts of skr04 that a company
 * lacks through it, with ids derived from company and number.
 */
import type { LedgerAccount, LedgerAccountType, LedgerSide } from '@/data/records/chartOfAccounts'
import { generateId } from '@/shared/utils/generateId'
import { nowIso as now } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { skr04 } from '../../chart/skr04'

type AccountInput = Partial<Omit<LedgerAccount, 'type' | 'normalBalance' | 'taxRate'>> & {
  type?: string
  normalBalance?: string
  taxRate?: number | string | null
}

/**
 * Held as unknown values, so that any input can be looked up, while the compiler still checks the
 * spelling of the list.
 */
const types: readonly unknown[] = ['aktiv', 'passiv', 'ertrag', 'aufwand', 'eb'] satisfies LedgerAccountType[]

export function createAccountRecord(input: AccountInput, nowIso = now()): LedgerAccount {
  const { companyId, type, normalBalance, taxRate } = input
  const number = String(input.number ?? '').trim()
  const name = String(input.name ?? '').trim()
  const fail = (problem: string): never => {
    throw new Error(`createAccountRecord: ${problem}`)
  }
  if (typeof companyId !== 'string' || !companyId) return fail('companyId is required')
  if (!number) fail('number is required')
  if (!name) fail('name is required')
  if (!types.includes(type)) fail(`invalid type "${type}"`)
  if (normalBalance !== 'soll' && normalBalance !== 'haben') fail(`invalid normalBalance "${normalBalance}"`)
  // A taxRate of 0 stays 0, and only a missing or empty one becomes null. An account is active
  // unless the input says false. createdAt survives when it is given, but updatedAt is set anew.
  return {
    id: input.id || generateId(),
    companyId,
    number,
    name,
    type: type as LedgerAccountType,
    normalBalance: normalBalance as LedgerSide,
    position: input.position ?? null,
    taxRate: taxRate === undefined || taxRate === null || taxRate === '' ? null : Number(taxRate),
    active: input.active !== false,
    isSeed: input.isSeed === true,
    createdAt: input.createdAt || nowIso,
    updatedAt: nowIso,
  }
}

/** The accounts with which a company's books begin, but for those that it has. */
export function skr04Seed(
  existing: readonly Pick<LedgerAccount, 'number'>[],
  companyId: string,
  nowIso = now(),
): LedgerAccount[] {
  // Only the number decides, so an account that a company has renamed is not added a second time.
  const known = new Set(existing.map(({ number }) => number))
  return skr04
    .filter(({ number }) => !known.has(number))
    .map((account) =>
      createAccountRecord(
        // Two devices that begin the same books have the same accounts.
        { ...account, companyId, id: stableId(`account ${companyId} ${account.number}`), isSeed: true },
        nowIso,
      ),
    )
}
