/*
 * Builds the automatic journal entries of one fiscal year from invoices, payments, expenses, tills
 * and assets. Generators turn the records into candidates, each with a tax day and a post function
 * that is not called yet. Then run calls these functions one by one, with the VAT status of the
 * candidate's tax day, and sorts the outcome into entries and failures. The work is done in two
 * passes, first for the usual records and then for what assets lose, and projectPostings joins the
 * results in that order.
 */
import { type AssetInBooks, accountOf, assetsInBooks } from '@/data/billing'
import { isSmallOn, taxDayOf, type VatStatus } from '@/data/companies'
import { closingUntaxedOrders, inEuros, lacksRate } from '@/data/invoices'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import type { FiscalYear } from '@/data/records/fiscalYears'
import type { FixedAsset } from '@/data/records/fixedAssets'
import type { Invoice } from '@/data/records/invoices'
import type { JournalEntry } from '@/data/records/journalEntries'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { localUid } from '@/shared/utils/localUid'
import { dayOf, expenseCosts, ratePartsOf, type TaxBooks } from '../../events'
import { documentsInBooks } from '../../import/keptBooks'
import { notedAt } from '../journal/notedAt'
import { assetAccountOf } from './assetAccounts'
import { acquisitionsOf, disposalPosting, openDepreciation, purchasesByAsset } from './assetPostings'
import { cashPostingRule, paymentsOf } from './paymentPostings'
import {
  assetPostingRule,
  expensePostingRule,
  invoicePostingRule,
  type PostedExpense,
  type PostedPayment,
  paymentPostingRule,
  type RuleContext,
} from './rules'

/**
 * A list that is left out counts as empty. The payments given here are booked in addition to those
 * read from money.
 */
export interface PostingSources {
  invoices?: readonly Invoice[]
  payments?: readonly PostedPayment[]
  expenses?: readonly Expense[]
  fixedAssets?: readonly FixedAsset[]
  ownedGear?: readonly OwnedGearItem[]
  expenseCategories?: readonly ExpenseCategory[]
  /** All that was paid of these documents, and the tills. */
  money?: TaxBooks | undefined
}

export type YearOfBooks = Pick<FiscalYear, 'id' | 'start' | 'end'>

export interface PostingContext {
  companyId: string
  fiscalYear: YearOfBooks
  /** Whether the company charges no VAT since the last of its changes. */
  isKleinunternehmer?: boolean
  vatChanges?: VatStatus['vatChanges']
  hasShares?: boolean | undefined
  nowIso?: string
}

/** A record that should be in the books, and isn't: people have to hear of it. */
export interface FailedPosting {
  kind: 'invoice' | 'payment' | 'expense' | 'asset'
  id: string
  name: string
  reason: string
}

const vatStatusOf = ({ isKleinunternehmer, vatChanges }: PostingContext): VatStatus => ({
  isSmallBusiness: isKleinunternehmer === true,
  vatChanges,
})

/**
 * Carries kind, id and name beside the function, so that a failure can be reported even if nothing
 * was built.
 */
interface Candidate extends Omit<FailedPosting, 'reason'> {
  /** Whether there is VAT depends on it: of an invoice the work, of a payment what was bought. */
  taxDay: string
  /**
   * Null means that there is nothing to book, which is no failure; a record that should be booked
   * but can't be has to throw.
   */
  post: (context: RuleContext) => JournalEntry | null
  /** Tells apart what one record gives the journal several times. */
  step?: string
  /** The record behind it, where that is another one. */
  documentId?: string | undefined
}

/** When each record came into the books, and by whom. */
type RecordedAt = ReadonlyMap<string, { at?: string | null | undefined; by?: string | undefined }>

interface Finished {
  status: string
  at: string
  byUid?: string
}

/** The moment in which somebody closed a document, by its history. */
const closing = (history: readonly Finished[] | undefined, status: string) =>
  history?.findLast((event) => event.status === status)

/**
 * One map serves all kinds of records, keyed by id alone; if two shared an id, the later list
 * would win. Payments of a document are looked up by the document's id and so take over its time
 * and person.
 */
const recordedIn = ({ invoices = [], expenses = [], ...others }: PostingSources): RecordedAt =>
  new Map([
    ...invoices.map(({ id, finalizedAt, createdAt, statusHistory, ownerUid }) => {
      // Of an invoice the history only tells the person; the time comes from finalizedAt or
      // createdAt. For expenses below, the closing event gives both.
      const closed = closing(statusHistory, 'finalized') ?? closing(statusHistory, 'pending')
      return [id, { at: finalizedAt ?? createdAt, by: closed?.byUid ?? ownerUid }] as const
    }),
    ...expenses.map(({ id, createdAt, statusEvents, uid }) => {
      const closed = closing(statusEvents, 'final')
      return [id, { at: closed?.at ?? createdAt, by: closed?.byUid ?? uid }] as const
    }),
    // Whoever wrote it down stands in its first event; later ones tell of edits and locks.
    ...(others.money?.cashBookEntries ?? []).map(
      ({ id, createdAt, statusEvents: [made] = [] }) =>
        [id, { at: createdAt, by: made?.byUid ?? undefined }] as const,
    ),
    ...(others.fixedAssets ?? []).map(({ id, createdAt, uid }) => [id, { at: createdAt, by: uid }] as const),
    // Only gear of one's own is in the books, and few items name their account.
    ...(others.ownedGear ?? []).map(
      ({ id, created_at, user_id = localUid }) => [id, { at: created_at, by: user_id }] as const,
    ),
  ])

/**
 * Compares days as strings, which works because year, month and day stand in that order at fixed
 * width. Both the first and the last day belong to the year, and a missing day belongs to none.
 */
export const isIn = ({ start, end }: Pick<YearOfBooks, 'start' | 'end'>, day: string | undefined): boolean =>
  !!day && day >= start && day <= end

/** Cancelled within its year, an invoice is nothing. Later, each of the two counts in its own year. */
function* sales(invoices: readonly Invoice[], year: YearOfBooks): Generator<Candidate> {
  const byId = new Map(invoices.map((invoice) => [invoice.id, invoice]))
  // Leads from a cancelled invoice to the one that cancels it; byId serves the opposite direction.
  const reversals = new Map(
    invoices.flatMap((invoice) => (invoice.isStorno ? [[invoice.cancelsInvoiceId, invoice]] : [])),
  )
  // Hides the history helper of the same name within this generator.
  const closing = closingUntaxedOrders(invoices)
  for (const invoice of invoices) {
    const { id, status, isStorno, cancelsInvoiceId, invoiceNumber, deleted } = invoice
    const { total = 0, taxAmount = 0 } = invoice
    if (deleted || !isIn(year, dayOf(invoice.invoiceDate))) continue
    const isCancelled = status === 'cancelled'
    const other = isStorno ? byId.get(cancelsInvoiceId ?? '') : isCancelled ? reversals.get(id) : undefined
    // An invoice of December 2023 cancelled in January 2024 counts in 2023, and its reversal in
    // 2024; with both dates in 2024, neither is booked. A cancelled invoice whose reversal isn't
    // in the list is skipped, while a reversal whose original isn't there is still booked.
    if (other ? isIn(year, dayOf(other.invoiceDate)) : isCancelled) continue
    yield {
      kind: 'invoice',
      id,
      name: invoiceNumber || id,
      taxDay: taxDayOf(invoice) ?? dayOf(invoice.invoiceDate),
      post: (context) => {
        // Without an exchange rate there is no amount in euros to book. The error is thrown inside
        // post, so run lists this invoice as failed and goes on with the others.
        if (lacksRate(invoice)) throw new Error(`1 ${invoice.currency} = ? €`)
        // A cancelled invoice that gets this far still counts in its own year, so the rule
        // receives it as finalized.
        return invoicePostingRule(
          {
            ...invoice,
            total: inEuros(total, invoice),
            taxAmount: inEuros(taxAmount, invoice),
            ...(isCancelled && { status: 'finalized' }),
            perRate: ratePartsOf(invoice).map(({ rate, net, vat }) => ({
              rate,
              basis: net,
              taxAmount: vat,
              ...(!rate && closing.has(id) && { treatment: 'kleinunternehmer' as const }),
            })),
          },
          context,
        )
      },
    }
  }
}

interface CostBooks {
  categories: ReadonlyMap<string, ExpenseCategory>
  assets: ReadonlyMap<string, AssetInBooks>
}

/**
 * Keyed by the account of the asset; costs falls back to 6220 for the accounts that aren't listed.
 */
const depreciation = { '0670': '6260' } as const

/**
 * Yields the expenses of the year, both stored ones and those made up by openDepreciation. The
 * latter come without partsOf and reach the rule as they are.
 */
function* costs(
  expenses: readonly PostedExpense[],
  year: YearOfBooks,
  { categories, assets }: CostBooks,
  partsOf?: ReturnType<typeof expenseCosts>,
): Generator<Candidate> {
  for (const expense of expenses) {
    const { id, categoryId, vendor, receiptNumber, description, deleted, autoSource } = expense
    if (deleted || !isIn(year, dayOf(expense.occurredAt))) continue
    // Depreciation names its gear in another field than a purchase does, so the field has to be
    // chosen by autoSource.
    const assetId =
      autoSource === 'afa'
        ? expense.linkedGearItemId || expense.linkedAssetId
        : expense.linkedOwnedGearId || expense.linkedAssetId
    // Without a known asset this is the general account for fixed assets.
    const assetAccount = assetAccountOf(assets.get(assetId ?? ''))
    const category = categories.get(categoryId ?? '')
    // A known category wins even for depreciation. Without one, depreciation of an asset on 0670
    // goes to 6260, and of one on 0440 to 6220.
    const costAccount = () =>
      autoSource === 'afa' && !category
        ? (depreciation[assetAccount as '0670'] ?? '6220')
        : accountOf(category)
    yield {
      kind: 'expense',
      id,
      name: vendor || description || receiptNumber || id,
      taxDay: dayOf(expense.occurredAt),
      // What was bought as an asset goes to the asset's account instead of a cost account; it
      // becomes a cost later, through depreciation.
      post: (context) =>
        expensePostingRule(partsOf ? { ...expense, parts: partsOf(expense) } : expense, {
          ...context,
          accountNumber: assetId && autoSource !== 'afa' ? assetAccount : costAccount(),
          assetAccount,
        }),
    }
  }
}

/**
 * Only post is called inside the try. An error thrown in the body of a generator would end the
 * whole run, so work that can fail for a single record belongs in post.
 */
function run(candidates: Iterable<Candidate>, context: PostingContext, recorded: RecordedAt) {
  const { companyId, fiscalYear, hasShares, nowIso } = context
  const status = vatStatusOf(context)
  // The small business flag is missing here on purpose of order: it depends on the tax day and is
  // added for each candidate below.
  const rule: RuleContext = { companyId, fiscalYearId: fiscalYear.id, hasShares, nowIso }
  const entries: JournalEntry[] = []
  const failed: FailedPosting[] = []
  for (const { post, step, kind, id, name, taxDay, documentId = id } of candidates) {
    try {
      const entry = post({ ...rule, isKleinunternehmer: isSmallOn(status, taxDay) })
      // The entry's own date decides in the end, also for payments that were handed in without a
      // check of their day.
      if (!entry || !isIn(fiscalYear, entry.date)) continue
      const { type, refId } = entry.source
      const { at, by } = recorded.get(documentId) ?? {}
      const made = { createdAt: notedAt(at, entry.date), createdBy: by ?? null }
      // The id is made of the source and the step, not of chance, so the same disposal gets the
      // same id on each run: auto:asset:A1:disposal for an asset A1.
      entries.push({ ...entry, ...made, id: `auto:${type}:${refId}${step ? `:${step}` : ''}` })
    } catch (error) {
      // Other entries still count, and the statements name this one.
      failed.push({ kind, id, name, reason: error instanceof Error ? error.message : String(error) })
    }
  }
  return { entries, failed }
}

function readCandidates(sources: PostingSources, context: PostingContext) {
  const { payments = [], fixedAssets = [], ownedGear = [], money } = sources
  const { fiscalYear: year } = context
  const status = { ...vatStatusOf(context), country: money?.country }
  const { invoices = [], expenses = [] } = documentsInBooks(sources, year)
  const { expenseCategories = [] } = sources
  const { assets } = assetsInBooks(ownedGear, fixedAssets)
  const books: CostBooks = {
    categories: new Map(expenseCategories.map((category) => [category.id, category])),
    assets: new Map(assets.map((asset) => [asset.id, asset])),
  }
  const purchases = purchasesByAsset(expenses)
  // The payment of an expense takes the VAT status of the day of purchase, not of the day on which
  // it was paid. Documents not found here fall back to the day of payment.
  const boughtOn = new Map(money?.expenses.map(({ id, occurredAt }) => [id, dayOf(occurredAt)]))
  return {
    usual: function* (): Generator<Candidate> {
      yield* sales(invoices, year)
      const moved = money ? paymentsOf(documentsInBooks(money, year), status) : []
      // The payments from money span all years and are narrowed to this one before they become
      // candidates.
      for (const payment of [...payments, ...moved.filter(({ date }) => isIn(year, date))]) {
        yield {
          kind: 'payment',
          id: payment.id,
          documentId: payment.documentId,
          name: payment.description || payment.id,
          taxDay: boughtOn.get(payment.documentId ?? '') ?? payment.date ?? '',
          post: (rule) => paymentPostingRule(payment, rule),
        }
      }
      for (const entry of money?.cashBookEntries ?? []) {
        if (!isIn(year, entry.entryDate)) continue
        yield {
          kind: 'payment',
          id: entry.id,
          name: entry.description,
          taxDay: entry.entryDate,
          // The cast holds because without money the loop has no entries to go through.
          post: (rule) => cashPostingRule(entry, money as TaxBooks, rule),
        }
      }
      yield* costs(expenses, year, books, expenseCosts({ expenseCategories, ...status }))
      for (const asset of assets) {
        const acquired = acquisitionsOf(asset, purchases.get(asset.id), status.country)
        // The place is counted over all open days, before the check of the year, so a day keeps
        // its step whichever year is projected. The first has place 0 and gets no step; later ones
        // carry their date, which keeps purchases of one asset apart.
        for (const [place, bought] of acquired.entries()) {
          if (isIn(year, bought.acquisitionDate)) {
            yield {
              kind: 'asset',
              id: asset.id,
              name: asset.name,
              taxDay: bought.acquisitionDate ?? '',
              ...(place && { step: bought.acquisitionDate }),
              post: (rule) => assetPostingRule(bought, { ...rule, accountNumber: assetAccountOf(asset) }),
            }
          }
        }
      }
    },
    /** What assets lose without anybody writing it down. */
    ofAssets: function* (): Generator<Candidate> {
      // A fiscal year may touch two calendar years. From July 2023 to June 2024 both are tried,
      // but only December 31 of 2023 lies within, so just that depreciation is booked. If start
      // and end share a year, the set holds it once.
      const lastDays = [year.start, year.end].map((day) => Number(day.slice(0, 4)))
      for (const calendarYear of new Set(lastDays)) {
        if (isIn(year, `${calendarYear}-12-31`))
          yield* costs(openDepreciation({ ownedGear, fixedAssets, expenses }, calendarYear), year, books)
      }
      for (const asset of assets) {
        if (isIn(year, asset.item.disposal?.date)) {
          yield {
            kind: 'asset',
            id: asset.id,
            name: asset.name,
            taxDay: asset.item.disposal?.date ?? '',
            step: 'disposal',
            // The remaining value is worked out only when run calls this, so an error there
            // concerns this asset alone.
            post: (rule) => disposalPosting(asset, rule),
          }
        }
      }
    },
  }
}

/** All that the journal of a year gets by itself, also from assets, and which records could not be booked. */
export function projectPostings(sources: PostingSources, context: PostingContext) {
  // A missing company or year concerns all records, so it throws at once instead of being listed
  // under failed.
  if (!context?.companyId || !context.fiscalYear)
    throw new Error('projectPostings: ctx.companyId and ctx.fiscalYear are required')
  // Nothing is read from the generators yet; each starts when run goes through it.
  const { usual, ofAssets } = readCandidates(sources, context)
  const recorded = recordedIn(sources)
  const own = run(usual(), context, recorded)
  const assets = run(ofAssets(), context, recorded)
  return { entries: [...own.entries, ...assets.entries], failed: [...own.failed, ...assets.failed] }
}
