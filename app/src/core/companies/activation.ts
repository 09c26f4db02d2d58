import { actingUid } from '@/data/auth'
import {
  accountingEntityTypes,
  buildCompanyBackup,
  furtherBookTypes,
  persistMcaActivation,
  planMcaActivation,
  preferencesOfCompany,
  taxpayerOf,
  unnamedCompany,
} from '@/data/companies'
import type { AnyList } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { type Company, companies as kind } from '@/data/records/companies'
import { type Preferences, preferences } from '@/data/records/preferences'
import { syncEngine } from '@/data/sync'
import { reportWarn } from '@/shared/services/logger'
import { hasFields, isRecord, nowIso, ownValue } from '@/shared/utils/plain'
import {
  addRecord,
  getLoaded,
  getRecord,
  getSingle,
  inOneStep,
  isDownloaded,
  loadRecords,
  patchRecords,
  removeRecord,
  updateSingle,
} from '../records'
import { chooseCompany } from './activeCompany'
import { getCompanies } from './companyList'
import { getIssuer } from './issuer'

interface Entity {
  id: string
  companyId?: string | null
}

const listsOf = (types: readonly string[]) =>
  types.flatMap((type) => {
    const found = recordKinds.get(type)
    return found?.shape === 'list' ? [found as AnyList] : []
  })
const listsOfBooks = listsOf(accountingEntityTypes)

async function readBooks(lists: readonly AnyList[]): Promise<Record<string, readonly Entity[]>> {
  await Promise.all(lists.map(loadRecords))
  return {
    ...Object.fromEntries(lists.map((list) => [list.key, getLoaded(list)] as const)),
    recurringInvoices: getSingle(preferences).recurringInvoices ?? [],
  }
}

const asSetter = (key: string) => `set${key.charAt(0).toUpperCase()}${key.slice(1)}`

/**
 * Begins to keep several companies: everything that there is goes to the first. What this device does not know yet of
 * the business would be empty in it, on all devices, so the server is asked first.
 */
export async function beginCompanies(): Promise<void> {
  await syncEngine.flushNow()
  if (getIssuer().isAway || !isDownloaded())
    throw new Error('The business details are not on this device yet')
  if (getCompanies().isMultiCompanyEnabled) return
  const own = getSingle(preferences)
  const { recurringInvoices = [], invoicePapers: _, ...lists } = await readBooks(listsOfBooks)
  const plan = planMcaActivation({
    uid: actingUid(),
    preferences: own,
    accountingEntitiesByType: { ...lists, recurringInvoices },
    legalForm: own.legalForm,
    nowIso: nowIso(),
  })
  const stamp = (list: AnyList) => (entities: readonly Entity[]) =>
    patchRecords(list, new Map(entities.map(({ id, companyId }) => [id, { companyId }])), {
      isAutomatic: true,
      keepEditTime: true,
    })
  const commerce = Object.fromEntries(listsOfBooks.map((list) => [asSetter(list.key), stamp(list)]))
  addRecord(kind, plan.defaultCompany)
  const { defaultCompanyId, stampedEntities } = plan
  await persistMcaActivation({
    stampedEntities,
    commerce,
    companyId: defaultCompanyId,
    drainOutbox: syncEngine.drainOutbox,
    onError: (error) =>
      reportWarn({ message: 'The companies reach the cloud later', error, source: 'beginCompanies' }),
  })
}

/** Nobody makes an empty list without taking something out. */
const isEmpty = (value: unknown): boolean =>
  typeof value === 'object' && !Array.isArray(value)
    ? Object.values(value ?? {}).every(isEmpty)
    : value === undefined || value === ''

/** The later values, as far as they say something: nothing that was known is lost where a company knew less. */
function fillOver<T extends object>(known: T, later: object): T {
  const filled = Object.entries(later).flatMap(([field, value]) => {
    const before = ownValue(known, field)
    if (isEmpty(value) && !isEmpty(before)) return []
    return [[field, isRecord(value) && isRecord(before) ? fillOver(before, value) : value]]
  })
  return { ...known, ...Object.fromEntries(filled) }
}

/**
 * Their forms save them whole: what is missing or empty there by now was taken out. Older versions began a company with no
 * fields at all in them.
 */
const savedWhole = ['quoteSettings', 'invoiceEmailDefaults', 'datevConfig'] as const

function withDetailsOf(company: Company, own: Preferences): Preferences {
  const details = preferencesOfCompany(company)
  const whole = savedWhole.flatMap((field) => (hasFields(details[field]) ? [[field, details[field]]] : []))
  return { ...fillOver(own, details), ...Object.fromEntries(whole) }
}

/** Back to one business, as long as there is no other one: what the company said of itself is in the preferences again. */
export function endCompanies(): boolean {
  const { companies, defaultCompanyId } = getCompanies()
  const [only] = companies
  if (companies.length !== 1 || only?.id !== defaultCompanyId) return false
  inOneStep(() => {
    const name = only.name === unnamedCompany ? '' : only.name
    updateSingle(preferences, (own) => withDetailsOf({ ...only, name }, own))
    removeRecord(kind, only.id)
  })
  return true
}

/** A new company. Until it has a legal form of its own, it charges VAT as all businesses do that its owner runs alone. */
export function addCompany(fields: Pick<Company, 'name' | 'numbering'>): Company {
  const [other] = taxpayerOf({ id: '', ...fields }, getCompanies().companies)
  const { vatChanges } = other?.paymentDefaults ?? {}
  const company = addRecord(kind, {
    ownerUid: actingUid(),
    currency: 'EUR',
    vatStatus: other?.vatStatus ?? 'regelbesteuerung',
    ...(vatChanges && { paymentDefaults: { vatChanges } }),
    createdAt: nowIso(),
    ...fields,
  })
  chooseCompany(company.id)
  return company
}

/** Belongs to whom something else does, which its field names. Links and receipts come after their payments. */
const followers = [
  ['invoicePapers', 'id', 'invoices'],
  ['cashCounts', 'registerId', 'cashRegisters'],
  ['bankTransactions', 'accountId', 'bankAccounts'],
  ['bankTransactionLinks', 'transactionId', 'bankTransactions'],
  ['bankTransactionAttachments', 'txId', 'bankTransactions'],
] as const

/** Everything of one company in a file. */
export async function backUpCompany(id: string) {
  const books = await readBooks([...listsOfBooks, ...listsOf(furtherBookTypes)])
  for (const [type, field, owners] of followers) {
    const companyOf = new Map(books[owners]?.map((owner) => [owner.id, owner.companyId]))
    books[type] = (books[type] ?? []).map((entity) => ({
      ...entity,
      companyId: companyOf.get((entity as Entity & Record<string, string>)[field] ?? '') ?? null,
    }))
  }
  const { externalDunningInvoices = [] } = getSingle(preferences)
  return buildCompanyBackup({
    company: getRecord(kind, id) ?? null,
    entitiesByType: { ...books, externalDunningInvoices },
    defaultCompanyId: getCompanies().defaultCompanyId,
  })
}
