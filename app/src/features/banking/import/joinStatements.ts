import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { compareTexts } from '@/shared/utils/compareTexts'
import type { ReadStatement } from './readStatement'

/** The same payment reads differently in another file, such as with another number of its entry. */
const withoutSource = (field: string, value: unknown) => (field === 'sourceText' ? undefined : value)

const beginOf = ({ camt, lines }: ReadStatement) => camt?.from ?? lines[0]?.bookingDate ?? ''

/** Whether a statement begins with the balance with which another one of the day ends. */
const goesOn = ({ camt }: ReadStatement, before: ReadStatement) =>
  !!camt && camt.opening !== null && camt.opening === before.camt?.closing

/** The statements of an account, day by day, and those of one day as their balances follow each other. */
function inOrder(byBegin: readonly ReadStatement[]): ReadStatement[] {
  const ordered: ReadStatement[] = []
  for (const ofDay of groupBy(byBegin, beginOf).values()) {
    const left = [...ofDay]
    while (left.length) {
      const before = ordered.at(-1)
      const begins = left.findIndex((one) => !left.some((other) => other !== one && goesOn(one, other)))
      // "100 to 90" and "90 to 100" follow each other both ways: the day before tells.
      const follows = left.findIndex((one) => before && goesOn(one, before))
      ordered.push(...left.splice(Math.max(0, begins < 0 ? follows : begins), 1))
    }
  }
  return ordered
}

const byEnd = (one: { to: string | null }, other: { to: string | null }) =>
  compareTexts(one.to ?? '', other.to ?? '')

/** The same day twice, as in an archive and beside it, is one day. */
const contentOf = ({ iban, lines, camt }: ReadStatement) =>
  JSON.stringify([iban, lines, camt?.from, camt?.to, camt?.opening, camt?.closing], withoutSource)

/** Their periods may overlap: equal payments count as often as in the one that has most of them. */
function linesOf(periods: readonly ReadStatement['lines'][]): ReadStatement['lines'] {
  const most = new Map<string, number>()
  return periods.flatMap((lines) => {
    const own = new Map<string, number>()
    return lines.filter((line) => {
      const says = JSON.stringify(line, withoutSource)
      const count = (own.get(says) ?? 0) + 1
      own.set(says, count)
      if (count <= (most.get(says) ?? 0)) return false
      most.set(says, count)
      return true
    })
  })
}

/** Statements that follow each other from balance to balance. */
function unbroken(ordered: readonly ReadStatement[]): ReadStatement[][] {
  const periods: ReadStatement[][] = []
  for (const one of ordered) {
    const period = periods.find((others) => {
      const last = others.at(-1)
      return last && goesOn(one, last) && beginOf(one) >= (last.camt?.to ?? '')
    })
    if (period) period.push(one)
    else periods.push([one])
  }
  return periods
}

/**
 * Some banks write several statements a day, and none of their payments is there twice. Where an account is emptied every day,
 * all its balances fit each other: what the payments add up to tells whether statements overlap.
 */
function linesOfPeriod(statements: readonly ReadStatement[]): ReadStatement['lines'] {
  const once = linesOf(statements.map(({ lines }) => lines))
  const sum = once.reduce((balance, { amount }) => balance + amount, statements[0]?.camt?.opening ?? 0)
  return roundMoney(sum) === statements.at(-1)?.camt?.closing
    ? once
    : statements.flatMap(({ lines }) => lines)
}

function joined(ofAccount: readonly ReadStatement[]): ReadStatement[] {
  const all = inOrder(ofAccount)
  const [first] = all
  if (!first) return []
  const last = all
    .flatMap(({ camt }) => camt ?? [])
    .toSorted(byEnd)
    .at(-1)
  return [
    {
      ...first,
      lines: linesOf(unbroken(all).map(linesOfPeriod)),
      faults: all.flatMap(({ faults }) => faults),
      pending: all.reduce((sum, { pending }) => sum + pending, 0),
      ...(first.camt && last && { camt: { ...first.camt, to: last.to, closing: last.closing } }),
    },
  ]
}

/** Banks write one statement for each day: those of one account are read as one. */
export function joinStatements(statements: readonly ReadStatement[]): ReadStatement[] {
  const once = [...new Map(statements.map((statement) => [contentOf(statement), statement])).values()]
  const byBegin = once.toSorted((one, other) => compareTexts(beginOf(one), beginOf(other)))
  const named = byBegin.filter(({ iban }) => iban)
  const byAccount = groupBy(named, ({ iban }) => iban ?? '')
  return [...[...byAccount.values()].flatMap(joined), ...byBegin.filter(({ iban }) => !iban)]
}
