import type { BankTransaction } from '@/data/records/bankTransactions'
import { createBreather } from '@/shared/utils/inSlices'
import { stableId } from '@/shared/utils/stableId'
import { canonicalDedup } from '../lines/dedupHash'
import { headingsIn, shareUnder } from './asWritten'
import type { StatementLine } from './statementLine'

type Source = BankTransaction['source']

export interface HashedLine extends Omit<StatementLine, 'older'> {
  dedupHash: string
}

export interface Comparison {
  fresh: HashedLine[]
  /** Lines that are in the ledger already. */
  known: HashedLine[]
  /** Same day and amount as a line that came another way: banks cut names and texts differently in each. */
  similar: HashedLine[]
}

type KnownLine = Pick<
  BankTransaction,
  'accountId' | 'dedupHash' | 'source' | 'bookingDate' | 'amount' | 'sourceText'
>

interface Target {
  accountId: string
  source: Source
  /** The account's currency. */
  currency?: string | undefined
  userSeed: string
  /** The lines of all accounts. */
  existing: readonly KnownLine[]
}

const countUp = (counts: Map<string, number>, key: string, by = 1) =>
  counts.set(key, (counts.get(key) ?? 0) + by)
const takeOne = (counts: Map<string, number>, key: string): boolean => {
  const left = counts.get(key) ?? 0
  if (left > 0) counts.set(key, left - 1)
  return left > 0
}
export const dayAndAmount = ({ bookingDate, amount }: Pick<StatementLine, 'bookingDate' | 'amount'>) =>
  `${bookingDate} ${amount.toFixed(2)}`

/** What the bank wrote stays the same, also where a newer version reads more of it. */
const marksOf = ({ dedupHash, sourceText }: Pick<KnownLine, 'dedupHash' | 'sourceText'>): string[] =>
  sourceText ? [dedupHash, sourceText] : [dedupHash]

/** The browser hashes beside the page: whoever waits for each by itself waits ten thousand times. */
const hashedAtOnce = 50
/** A column without a cell in this file may have had one in another. */
const half = 0.5
/** In so many lines each column of a table has a cell somewhere. */
const readForColumns = 50
/** How many lines are compared before the page may answer in between: a busy decade has thousands. */
const countedAtOnce = 500

/** What of a file is new. Two equal coffees on one day are two: as many are new as the file has more than the ledger. */
export async function compareLines(
  lines: readonly StatementLine[],
  { accountId, source, userSeed, existing, currency: ownCurrency = 'EUR' }: Target,
): Promise<Comparison> {
  const breathe = createBreather()
  const hashed: HashedLine[] = []
  /** An older version took each amount without a currency for euros, and some cells for something else. */
  const olderHashes = new Map<HashedLine, string[]>()
  const hashOf = (line: StatementLine) => canonicalDedup({ ...line, accountId }, userSeed)
  const hash = async ({ older, ...told }: StatementLine): Promise<HashedLine> => {
    const line = { ...told, currency: told.currency || ownCurrency }
    const hashed = { ...line, dedupHash: await hashOf(line) }
    const currencies = told.currency || ownCurrency === 'EUR' ? [line.currency] : [line.currency, 'EUR']
    const readings = older ? [line, { ...line, ...older }] : [line]
    const [, ...others] = readings.flatMap((reading) =>
      currencies.map((currency) => ({ ...reading, currency })),
    )
    if (others.length) olderHashes.set(hashed, await Promise.all(others.map(hashOf)))
    return hashed
  }
  for (let start = 0; start < lines.length; start += hashedAtOnce) {
    hashed.push(...(await Promise.all(lines.slice(start, start + hashedAtOnce).map(hash))))
    await breathe()
  }
  const own = existing.filter((line) => line.accountId === accountId)
  const byMark = new Map<string, KnownLine[]>()
  for (const [index, line] of own.entries()) {
    for (const mark of marksOf(line)) {
      const marked = byMark.get(mark)
      if (marked) marked.push(line)
      else byMark.set(mark, [line])
    }
    if (index % countedAtOnce === 0) await breathe()
  }
  const taken = new Set<KnownLine>()
  const takeMarked = (mark: string): boolean => {
    const marked = byMark.get(mark) ?? []
    let line = marked.pop()
    while (line && taken.has(line)) line = marked.pop()
    if (line) taken.add(line)
    return !!line
  }
  const hashesOf = (line: HashedLine) => [line.dedupHash, ...(olderHashes.get(line) ?? [])]
  const known = new Set(hashed.filter((line) => [...hashesOf(line), ...marksOf(line)].some(takeMarked)))
  const hashes = new Set([...[...known].flatMap(hashesOf), ...[...taken].map(({ dedupHash }) => dedupHash)])
  const others = hashed.filter((line) => !known.has(line))
  const days = new Set(others.map(({ bookingDate }) => bookingDate))
  const columns = new Set(
    others.slice(0, readForColumns).flatMap((line) => headingsIn(line.sourceText ?? '')),
  )
  /** Some banks have two kinds of tables, or have changed theirs. */
  const cameOtherwise = (line: KnownLine) =>
    line.source !== source ||
    (columns.size > 0 && !!line.sourceText && shareUnder(line.sourceText, columns) < half)
  const elsewhere = new Map<string, number>()
  for (const [index, line] of own.entries()) {
    if (days.has(line.bookingDate) && !hashes.has(line.dedupHash) && cameOtherwise(line))
      countUp(elsewhere, dayAndAmount(line))
    if (index % countedAtOnce === 0) await breathe()
  }
  const similar = new Set(others.filter((line) => takeOne(elsewhere, dayAndAmount(line))))
  return { fresh: others.filter((line) => !similar.has(line)), known: [...known], similar: [...similar] }
}

/** Two devices that import the same file make the same records. */
export function* transactionSteps(
  lines: readonly HashedLine[],
  {
    accountId,
    source,
    userId,
    now,
    takenIds,
  }: {
    accountId: string
    source: Source
    userId: string
    now: string
    takenIds: (id: string) => boolean
  },
): Generator<void, BankTransaction[]> {
  const made = new Set<string>()
  const records: BankTransaction[] = []
  for (const line of lines) {
    let count = 1
    let id = stableId(`${line.dedupHash} ${count}`)
    while (made.has(id) || takenIds(id)) id = stableId(`${line.dedupHash} ${++count}`)
    made.add(id)
    records.push({
      ...line,
      id,
      userId,
      accountId,
      source,
      status: 'unmatched',
      createdAt: now,
      updatedAt: now,
    })
    yield
  }
  return records
}
