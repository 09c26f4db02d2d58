import { type OpeningInputs, transitionGain } from './openingBalance'

const sums = ['bank', 'kasse', 'forderungen', 'verbindlichkeiten', 'umsatzsteuer'] as const

/** What people may correct of a beginning. Null where nobody knows. */
export type OpeningSums = { [sum in (typeof sums)[number]]?: number | null }

/** What the books have begun with. */
type SaidOpening = OpeningSums & Partial<Pick<OpeningInputs, 'anlagevermoegen'>>

/** All that the records know of a beginning. */
export type FoundOpening = Omit<OpeningInputs, 'bank' | 'kasse'> & Pick<OpeningSums, 'bank' | 'kasse'>

const sumsOf = (read: (sum: (typeof sums)[number]) => number | null | undefined): OpeningSums =>
  Object.fromEntries(sums.map((sum) => [sum, read(sum) ?? null]))

export const openingSumsOf = (found: OpeningSums): OpeningSums => sumsOf((sum) => found[sum])

/** What somebody has corrected. All else was as the records said it then, and follows them. */
export const correctedSums = (said: OpeningSums, then: OpeningSums = {}): OpeningSums =>
  sumsOf((sum) => (said[sum] === then[sum] ? null : said[sum]))

/**
 * What the books begin with. `said` holds where the records no longer know: an account that joined later has no balance of
 * the first day.
 */
export const openingInputsOf = (
  found: FoundOpening,
  corrected: OpeningSums,
  said: OpeningSums = {},
): OpeningInputs => ({
  ...found,
  ...(sumsOf((sum) => corrected[sum] ?? found[sum] ?? said[sum] ?? 0) as Record<keyof OpeningSums, number>),
})

const valuesOf = ({ anlagevermoegen = [] }: SaidOpening): string =>
  anlagevermoegen
    .filter(({ amount }) => amount)
    .map(({ accountNumber, amount }) => `${accountNumber} ${amount}`)
    .sort()
    .join()

/**
 * Whether papers from before the first day say something else since the books began: a bill of December comes in January,
 * VAT that is paid until 10 January belongs to the last cash year, and assets of other books are often noted last.
 */
export function isOpeningOutdated(
  said: SaidOpening,
  { gain, found }: { gain: number; found?: OpeningSums },
  now: FoundOpening,
): boolean {
  const inputs = openingInputsOf(now, correctedSums(said, found), said)
  return (
    sums.some((sum) => inputs[sum] !== (said[sum] ?? 0)) ||
    transitionGain(inputs) !== gain ||
    valuesOf(now) !== valuesOf(said)
  )
}
