/*
 * Keeps the bank settings in the `banking` part of the one preferences record. Reading fills gaps
 * with defaults without storing them; saving merges only the fields it is given, so the others
 * stay.
 */
import { type ColumnMapping, defaultMatchWeights, hashString53, type MatchWeights } from '@/data/banking'
import { preferences } from '@/data/records/preferences'
import { getSingle, updateSingle, useSingle } from '../records'

const withDefaults = (
  { matchWeights = defaultMatchWeights, isAutoLinkOn = true, columns = {} } = {} as Stored,
) => ({
  matchWeights,
  isAutoLinkOn,
  columns,
})
type Stored = {
  matchWeights?: MatchWeights
  isAutoLinkOn?: boolean
  columns?: Readonly<Record<string, ColumnMapping>>
}

/** What the user has set about bank accounts. */
export const useBankingSettings = () => withDefaults(useSingle(preferences).banking)
export const getBankingSettings = () => withDefaults(getSingle(preferences).banking)

export const saveBankingSettings = (changes: Stored): void =>
  updateSingle(preferences, (own) => ({ ...own, banking: { ...own.banking, ...changes } }))

/**
 * Order counts: "Date, Amount" and "Amount, Date" join to different texts, so each layout has its
 * own key.
 */
const nameOf = (columns: readonly string[]) => hashString53(columns.join('\n'))

/** What somebody said of a file with these columns the last time. */
export const knownColumns = (columns: readonly string[]): ColumnMapping | undefined =>
  getBankingSettings().columns[nameOf(columns)]

/**
 * A save replaces `columns` as a whole, so the mappings of other files are copied in first.
 */
export const rememberColumns = (columns: readonly string[], mapping: ColumnMapping): void =>
  saveBankingSettings({ columns: { ...getBankingSettings().columns, [nameOf(columns)]: mapping } })
