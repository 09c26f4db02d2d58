import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { dayNumber, toDay } from '@common/wallTime'
import { actingUid } from '@/data/auth'
import {
  type BankSource,
  type BankStatus,
  backfillDedupHashes,
  bankFeeToExpense,
  compareLines,
  findMatchRule,
  type HashedLine,
  type LinkProposal,
  linksByLine,
  type Proposals,
  proposeAutoLinks,
  restOf,
  type StatementLine,
  transactionSteps,
} from '@/data/banking'
import { needsRate } from '@/data/billing'
import { type Changes, combine } from '@/data/changes'
import { type BankAccount, bankAccounts } from '@/data/records/bankAccounts'
import { type BankMatchRule, bankMatchRules } from '@/data/records/bankMatchRules'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { generateId } from '@/shared/utils/generateId'
import { createBreather, giveWay, throughSteps, whileCalm } from '@/shared/utils/inSlices'
import { nowIso } from '@/shared/utils/plain'
import { getCompanies, getIssuer, isInBooksOf } from '../companies'
import { ownOf, stampActive } from '../companies/scopeNow'
import { categoryIdOf } from '../expenses/categories'
import {
  addRecord,
  addRecords,
  getLoaded,
  getRecord,
  getRecords,
  inOneStep,
  loadRecords,
  patchRecords,
  updateRecord,
} from '../records'
import { editBankAccount } from './accounts'
import { feeIdFor } from './lines'
import { type FreshLines, getStandingLinks, linkPayments, type NewLink, toldOfPaid } from './links'
import { getBankingSettings } from './settings'

export const loadBankRecords = () =>
  Promise.all([bankTransactions, bankTransactionLinks, invoices, expenses].map((kind) => loadRecords(kind)))

/** Lines that were written before somebody signed in, or by an older version, become what they would be now. */
export async function renewHashes(): Promise<void> {
  const { changed } = await backfillDedupHashes(getLoaded(bankTransactions), actingUid())
  const renewed = new Map(
    changed.map(({ id, dedupHash, currency, bookingDate }) => [id, { dedupHash, currency, bookingDate }]),
  )
  if (renewed.size) inOneStep(() => patchRecords(bankTransactions, renewed), { isAutomatic: true })
}

/** What of a file is new to this account. */
export async function compareWithLedger(
  lines: readonly StatementLine[],
  {
    earlier = [],
    ...target
  }: {
    accountId: string
    source: BankSource
    /** What comes into the account just before them: files may overlap. */
    earlier?: readonly HashedLine[]
  },
) {
  // The dialog that asks is drawn first.
  await giveWay()
  await loadRecords(bankTransactions)
  await renewHashes()
  return compareLines(lines, {
    ...target,
    // A new account will have the money of its business.
    currency: (getRecord(bankAccounts, target.accountId) ?? getIssuer()).currency,
    userSeed: actingUid(),
    existing: [...getLoaded(bankTransactions), ...earlier.map((line) => ({ ...line, ...target }))],
  })
}

const feeCategory = '6855'

interface Owned {
  companyId?: string | null
}

/** A closed expense stays in the books: taking this step back deletes it, or its cost would count without a payment. */
const withFeesDeletable = (changes: Changes): Changes =>
  changes.map((change) =>
    change.key === expenses.key && !change.before
      ? { ...change, before: { ...change.after, deleted: true } }
      : change,
  )

/** Books what the bank took for itself, with its receipt: the line is one. What else has a part of it keeps that. */
export function bookBankFees(
  lines: readonly BankTransaction[],
  description?: string,
  fresh?: FreshLines,
): Changes {
  if (!lines.length) return []
  const categoryId = categoryIdOf(feeCategory)
  const links = linksByLine(lines.every(({ id }) => fresh?.has(id)) ? [] : getStandingLinks())
  const changes = inOneStep(
    () => {
      const fees = lines.flatMap((line): NewLink | [] => {
        const others = links.get(line.id) ?? []
        const amount = restOf(line, others)
        if (!amount) return []
        const id = feeIdFor(line, amount, others)
        const known = getRecord(expenses, id)
        if (known?.deleted) updateRecord(expenses, id, { deleted: false })
        else if (!known) {
          const fee = bankFeeToExpense(
            { ...line, amount: 0 - amount },
            { currentUid: actingUid(), categoryId },
          )
          // Only a person knows the rate of another currency, so the fee stays a draft.
          const { companyId } = getRecord(bankAccounts, line.accountId) ?? stampActive<Owned>({})
          addRecord(expenses, {
            ...fee,
            ...(companyId && { companyId }),
            id,
            status: needsRate(fee) ? 'draft' : 'final',
          })
        }
        const allocatedAmount = Math.min(amount, known?.amountOriginal ?? amount)
        return { transactionId: line.id, entityType: 'expense', entityId: id, allocatedAmount }
      })
      linkPayments(fees, undefined, fresh)
    },
    { description },
  )
  return withFeesDeletable(changes)
}

export interface ImportResult {
  imported: number
  linked: number
  suggested: number
  changes: Changes
}

/** What the person's own rules say of new lines, before documents are looked for. */
function* byRules(lines: readonly BankTransaction[]): Generator<void, Map<string, BankMatchRule>> {
  const rules = getRecords(bankMatchRules)
  const found = new Map<string, BankMatchRule>()
  if (rules.length) {
    for (const line of lines) {
      const rule = findMatchRule(line, rules)
      if (rule && (rule.action.type === 'ignore' || line.amount < 0)) found.set(line.id, rule)
      yield
    }
  }
  return found
}

function countHits(found: ReadonlyMap<string, BankMatchRule>): void {
  for (const [rule, hits] of groupBy([...found.values()], (rule) => rule)) {
    updateRecord(
      bankMatchRules,
      rule.id,
      { hitCount: rule.hitCount + hits.length, lastHitAt: nowIso() },
      { isAutomatic: true },
    )
  }
}

/** IBANs from which a customer has paid before, or to which money went. */
function knownIbans(): Map<string, string> {
  const names = new Map<string, string>()
  const links = getLoaded(bankTransactionLinks)
  if (!links.length) return names
  const ibans = new Map<string, string>()
  for (const { id, counterpartyIban } of getLoaded(bankTransactions)) {
    if (counterpartyIban) ibans.set(id, counterpartyIban)
  }
  for (const { transactionId, entityType, entityId } of links) {
    const iban = ibans.get(transactionId)
    if (!iban) continue
    const name =
      entityType === 'expense'
        ? getRecord(expenses, entityId)?.vendor
        : getRecord(invoices, entityId)?.customerSnapshot?.name
    if (name) names.set(name, iban)
  }
  return names
}

/** What payments may be for, of the company whose books are open or that has this account. */
export function openDocuments(accountId?: string) {
  const account = accountId && getRecord(bankAccounts, accountId)
  const ownDocuments = <T extends Owned>(list: readonly T[]) =>
    account ? list.filter(isInBooksOf(account)) : ownOf(list)
  return {
    invoices: ownDocuments(getLoaded(invoices)),
    expenses: ownDocuments(getLoaded(expenses)),
    knownIbans: knownIbans(),
  }
}

/** What surely belongs together, and for what else there is a document. */
function propose(lines: readonly BankTransaction[], accountId?: string): Promise<Proposals> {
  const { matchWeights: weights, isAutoLinkOn } = getBankingSettings()
  const options = { weights, ...(!isAutoLinkOn && { threshold: Number.POSITIVE_INFINITY }) }
  return throughSteps(proposeAutoLinks(lines, openDocuments(accountId), options))
}

const toLink = (proposal: LinkProposal): NewLink => ({
  transactionId: proposal.tx_id,
  entityType: proposal.entity_type,
  entityId: proposal.entity_id,
  allocatedAmount: proposal.allocated_amount,
  linkType: 'auto',
  matchScore: proposal.match_score,
  matchReasons: proposal.match_reasons,
})

/** Looks once more for the documents of lines that have none. */
export async function matchLines(lines: readonly BankTransaction[], description: string): Promise<Changes> {
  const { links, suggested } = await propose(lines)
  const offered = new Set(suggested)
  const statuses = lines.flatMap(({ id, status }) => {
    const next = offered.has(id) ? 'suggested' : 'unmatched'
    return status === next || (status !== 'suggested' && status !== 'unmatched') ? [] : [[id, next] as const]
  })
  return toldOfPaid(
    () => {
      patchRecords(bankTransactions, new Map(statuses.map(([id, status]) => [id, { status }])))
      linkPayments(links.map(toLink))
    },
    { description },
  )
}

/** Nobody writes the document of a payment more than so many days later. */
const lateDocuments = 400

/** The lists, and the company, with which `suggestAgain` has looked last. */
let lookedThrough: readonly unknown[] = []

/** Documents that were written after a payment had come: says which payments have a proposal by now. */
export async function suggestAgain(signal: AbortSignal): Promise<void> {
  await loadBankRecords()
  const readLists = () => [getLoaded(invoices), getLoaded(expenses), getCompanies().activeCompanyId]
  const lists = readLists()
  if (lists.every((list, place) => list === lookedThrough[place])) return
  const accounts = getRecords(bankAccounts)
  const own = new Set(ownOf(accounts))
  const others = new Set(accounts.flatMap((account) => (own.has(account) ? [] : account.id)))
  const since = toDay(dayNumber(nowIso().slice(0, 10)) - lateDocuments)
  const { matchWeights: weights } = getBankingSettings()
  function* look() {
    const lines = getLoaded(bankTransactions).filter(
      ({ status, bookingDate, accountId }) =>
        status === 'unmatched' && bookingDate >= since && !others.has(accountId),
    )
    yield
    return yield* proposeAutoLinks(lines, openDocuments(), { weights, threshold: Number.POSITIVE_INFINITY })
  }
  const { suggested } = await whileCalm(look(), signal)
  // The search can take a while: a document may have been paid, or added, meanwhile.
  if (readLists().some((list, place) => list !== lists[place])) return suggestAgain(signal)
  lookedThrough = lists
  // Somebody may have linked or ignored a line meanwhile.
  const open = suggested.filter((id) => getRecord(bankTransactions, id)?.status === 'unmatched')
  patchRecords(bankTransactions, new Map(open.map((id) => [id, { status: 'suggested' }])), {
    isAutomatic: true,
  })
}

/** Whoever sets a later opening balance with an earlier version leaves `balanceKnownOn` as it was. */
const dayOfBalance = ({ openingBalanceDate, balanceKnownOn = '' }: BankAccount): string =>
  balanceKnownOn > openingBalanceDate ? balanceKnownOn : openingBalanceDate

/** Payments of which the opening balance of their account knows already. */
export const beforeOpening = <Line extends Pick<StatementLine, 'bookingDate'>>(
  account: BankAccount,
  lines: readonly Line[],
): Line[] =>
  account.openingBalance ? lines.filter(({ bookingDate }) => bookingDate < dayOfBalance(account)) : []

interface ImportTarget {
  accountId: string
  source: BankSource
  description: string
  /** Older payments move the opening balance back, so that today's stays what it is. */
  keepsBalance?: boolean
}

function* listIds(lines: readonly BankTransaction[]): Generator<void, Set<string>> {
  const ids = new Set<string>()
  for (const { id } of lines) {
    if (ids.add(id).size % 500 === 0) yield
  }
  return ids
}

/** How many lines are written at once, so that the page stays smooth. */
const sliceSize = 250

/**
 * Adds lines of a statement to an account, each with its document where that is sure. A page that dies meanwhile has
 * booked no payment without its document, nor without its part of the opening balance: the same file then brings the
 * rest. One undo takes everything back.
 */
export async function importLines(
  lines: readonly HashedLine[],
  { accountId, source, description, keepsBalance = false }: ImportTarget,
): Promise<ImportResult> {
  await loadBankRecords()
  // One look through the ledger finds all ids: asking for each line takes longer than all else here.
  const taken = await throughSteps(listIds(getLoaded(bankTransactions)))
  const made = await throughSteps(
    transactionSteps(lines, {
      accountId,
      source,
      userId: actingUid(),
      now: nowIso(),
      takenIds: (id) => taken.has(id),
    }),
  )
  const ruled = await throughSteps(byRules(made))
  const { links, suggested } = await propose(
    made.filter(({ id }) => !ruled.has(id)),
    accountId,
  )
  const offered = new Set(suggested)
  const linksOf = groupBy(links, ({ tx_id }) => tx_id)
  const statusOf = (line: BankTransaction): BankStatus => {
    const action = ruled.get(line.id)?.action.type
    if (action) return action === 'ignore' ? 'ignored' : 'matched'
    const [link] = linksOf.get(line.id) ?? []
    if (link?.allocated_amount === Math.abs(line.amount)) return 'matched'
    return offered.has(line.id) ? 'suggested' : line.status
  }
  const account = keepsBalance ? getRecord(bankAccounts, accountId) : undefined
  const older = new Set(account && beforeOpening(account, made))
  const balanceKnownOn = account && dayOfBalance(account)
  const firstDay = [
    account?.openingBalanceDate ?? '',
    ...[...older].map(({ bookingDate }) => bookingDate),
  ].sort()[0]
  const gesture = generateId()
  const written: Changes[] = []
  const moveOpening = (lines: readonly BankTransaction[]) => {
    const { openingBalance } = (older.size && getRecord(bankAccounts, accountId)) || {}
    if (openingBalance === undefined) return
    editBankAccount(accountId, {
      openingBalance: roundMoney(lines.reduce((rest, { amount }) => rest - amount, openingBalance)),
      openingBalanceDate: firstDay,
      // Says which lines the rest of this file, and of others, still has to move.
      ...(balanceKnownOn && { balanceKnownOn }),
    })
  }
  await giveWay() // What was worked out up to here and the first slice would be one long task.
  const breathe = createBreather()
  for (let start = 0; start < made.length; start += sliceSize) {
    const slice = made.slice(start, start + sliceSize)
    const fresh = new Map(slice.map((line) => [line.id, line]))
    const ofSlice = slice.flatMap(({ id }) => linksOf.get(id) ?? [])
    const write = () => {
      bookBankFees(
        slice.filter(({ id }) => ruled.get(id)?.action.type === 'bankFee'),
        undefined,
        fresh,
      )
      linkPayments(ofSlice.map(toLink), undefined, fresh)
      moveOpening(slice.filter((line) => older.has(line)))
      // Last: whoever reads a record after that has the whole ledger put together once more.
      addRecords(
        bankTransactions,
        slice.map((line) => ({ ...line, status: statusOf(line) })),
      )
    }
    written.push(toldOfPaid(write, { description, gesture }))
    await breathe()
  }
  countHits(ruled)
  const result = { imported: made.length, linked: links.length, suggested: suggested.length }
  return { ...result, changes: withFeesDeletable(combine([], written.flat())) }
}
