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

/** The statements of one day of an account, as their balances follow each other. */
function byBalance(ofDay: readonly ReadStatement[]): ReadStatement[] {
  const left = [...ofDay]
  return ofDay.flatMap(() => {
    const place = left.findIndex((one) => !left.some((other) => other !== one && goesOn(one, other)))
    return left.splice(Math.max(0, place), 1)
  })
}

const byEnd = (one: { to: string | null }, other: { to: string | null }) =>
  compareTexts(one.to ?? '', other.to ?? '')

/** The same day twice, as in an archive and beside it, is one day. */
const contentOf = ({ iban, lines, camt }: ReadStatement) =>
  JSON.stringify([iban, lines, camt?.from, camt?.to, camt?.opening, camt?.closing], withoutSource)

/** Their periods may overlap: equal payments count as often as in the statement that has most of them. */
function linesOf(statements: readonly ReadStatement[]): ReadStatement['lines'] {
  const most = new Map<string, number>()
  return statements.flatMap(({ lines }) => {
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

/** Some banks write several statements a day: where only all of their payments lead from balance to balance, none overlaps. */
function linesBetween(
  statements: readonly ReadStatement[],
  opening: number | null = null,
  closing: number | null = null,
): ReadStatement['lines'] {
  const once = linesOf(statements)
  const all = statements.flatMap(({ lines }) => lines)
  const isWhole = (lines: ReadStatement['lines']) =>
    opening !== null &&
    closing !== null &&
    roundMoney(lines.reduce((sum, { amount }) => sum + amount, opening)) === closing
  return !isWhole(once) && isWhole(all) ? all : once
}

function joined(ofAccount: readonly ReadStatement[]): ReadStatement[] {
  const all = [...groupBy(ofAccount, beginOf).values()].flatMap(byBalance)
  const [first] = all
  if (!first) return []
  const last = all
    .flatMap(({ camt }) => camt ?? [])
    .toSorted(byEnd)
    .at(-1)
  return [
    {
      ...first,
      lines: linesBetween(all, first.camt?.opening, last?.closing),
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
