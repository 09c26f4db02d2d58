import { groupBy } from '@common/groupBy'
import type { ReadStatement } from './readStatement'

const beginOf = ({ camt, lines }: ReadStatement) => camt?.from ?? lines[0]?.bookingDate ?? ''

/** The same day twice, as in an archive and beside it, is one day. */
const contentOf = ({ iban, lines, camt }: ReadStatement) =>
  JSON.stringify([iban, lines, camt?.from, camt?.to, camt?.opening, camt?.closing])

function joined([first, ...others]: readonly ReadStatement[]): ReadStatement[] {
  if (!first) return []
  const all = [first, ...others]
  const last = all.at(-1)?.camt
  return [
    {
      ...first,
      lines: all.flatMap(({ lines }) => lines),
      faults: all.flatMap(({ faults }) => faults),
      pending: all.reduce((sum, { pending }) => sum + pending, 0),
      ...(first.camt && last && { camt: { ...first.camt, to: last.to, closing: last.closing } }),
    },
  ]
}

/** Banks write one statement for each day: those of one account are read as one. */
export function joinStatements(statements: readonly ReadStatement[]): ReadStatement[] {
  const once = [...new Map(statements.map((statement) => [contentOf(statement), statement])).values()]
  const named = once.filter(({ iban }) => iban)
  const byAccount = groupBy(named, ({ iban }) => iban ?? '')
  return [
    ...[...byAccount.values()].flatMap((ofAccount) =>
      joined(ofAccount.toSorted((one, other) => (beginOf(one) < beginOf(other) ? -1 : 1))),
    ),
    ...once.filter(({ iban }) => !iban),
  ]
}
