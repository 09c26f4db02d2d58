import type { DatevBatch, DatevPeriod } from './batch'
import { toWindows1252 } from './datevText'

/** "20260401093000000": when the batch was made. */
export const datevStamp = (now: Date): string => now.toISOString().replace(/\D/g, '').slice(0, 17)

/** The file as DATEV wants to be given it. A half year names its last day, as a year has two of them. */
export const datevFile = ({ csv }: DatevBatch, { year, to }: DatevPeriod) => ({
  name: `EXTF_Buchungsstapel_${year}${to ? `_${to}` : ''}.csv`,
  blob: new Blob([toWindows1252(csv)], { type: 'text/csv;charset=windows-1252' }),
})
