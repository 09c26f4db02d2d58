import { timeText } from '@common/wallTime'
import type { Agreement } from '@/data/records/customAgreements'
import type { ComputedEntry, PayKind } from '@/data/time-tracking'
import { clockChangeName, dayTypeName, type Figures, isTravelDay, payLineName } from '@/data/time-tracking'
import type { Translate } from '@/i18n'
import type { ShowFlags } from './timesheetColumns'
import type { TimesheetOptions } from './timesheetData'

export interface OvertimeColumn {
  /** "daily1": the first band of a day, "weekly2" the second of a week. */
  key: string
  label: string
}

const hoursOf = ({ payLines }: ComputedEntry, ...kinds: PayKind[]): number =>
  payLines.reduce((sum, line) => sum + (kinds.includes(line.kind) ? (line.hours ?? 0) : 0), 0)

/** The columns for overtime, one for each band that some day of the paper reaches. */
export function overtimeColumnsOf(
  entries: readonly ComputedEntry[],
  agreement: Pick<Agreement, 'overtimeTiers'> | null,
  words: { t: Translate; figures: Figures },
): OvertimeColumn[] {
  return (['daily', 'weekly'] as const).flatMap((kind) =>
    (agreement?.overtimeTiers?.[kind] ?? []).flatMap(({ afterHours, upToHours, surchargePercent }, index) => {
      const isReached = entries.some(({ surcharges }) =>
        surcharges[`${kind}OT`].some(({ tier }) => tier === index + 1),
      )
      if (!isReached) return []
      const line = {
        kind: `${kind}Tier` as const,
        from: afterHours,
        upTo: upToHours,
        percent: surchargePercent,
        amount: 0,
      }
      return [{ key: `${kind}${index + 1}`, label: payLineName(line, words) }]
    }),
  )
}

/** When the journey of a day began. A day that was a travel day at first still holds it. */
const journeyOf = ({ dayType, travelStart = '' }: ComputedEntry) => (isTravelDay(dayType) ? travelStart : '')

/** Columns without a value on the whole paper would only make the others narrow. */
export function showFlagsOf(entries: readonly ComputedEntry[], options: TimesheetOptions): ShowFlags {
  const has = (...kinds: PayKind[]) => entries.some((entry) => hoursOf(entry, ...kinds) > 0)
  return {
    showTravel: entries.some(journeyOf),
    showNight: options.showNight && has('night', 'nightOvertime'),
    showSaturday: has('saturday'),
    showSixthDay: has('sixthDay'),
    showSunday: has('sunday'),
    showHoliday: has('holiday'),
    showMealPenalty: entries.some(({ hasMealPenalty }) => hasMealPenalty),
    showTurnaround: options.showTurnaround && entries.some((entry) => entry.hasTurnaroundViolation),
  }
}

/** Hours that are added up below a column; undefined for columns of words. */
export function hoursInColumn(
  key: string,
  entry: ComputedEntry,
  options: TimesheetOptions,
): number | undefined {
  const tier = /^(daily|weekly)(\d+)$/.exec(key)
  if (tier) {
    const rows = tier[1] === 'daily' ? entry.surcharges.dailyOT : entry.surcharges.weeklyOT
    return rows.find((row) => row.tier === Number(tier[2]))?.hours ?? 0
  }
  switch (key) {
    case 'totalHrs':
      return entry.netHours
    case 'night': {
      const hours = hoursOf(entry, 'night', 'nightOvertime')
      return options.nightInQuarters ? Math.ceil(Number((hours * 4).toFixed(6))) / 4 : hours
    }
    case 'saturday':
    case 'sunday':
    case 'sixthDay':
    case 'holiday':
      return hoursOf(entry, key)
    default:
      return undefined
  }
}

/** What a column of words says of a day. */
export function textInColumn(key: string, entry: ComputedEntry, t: Translate): string {
  switch (key) {
    case 'type':
      return dayTypeName(t, entry.dayType)
    case 'call':
      return entry.callTime ?? ''
    case 'wrap':
      return entry.wrapTime ?? ''
    case 'break':
      return entry.breakMinutes ? timeText(entry.breakMinutes).replace(/^0/, '') : ''
    case 'travel':
      return journeyOf(entry)
    case 'mealPenalty':
      return entry.hasMealPenalty ? '1' : ''
    case 'notes':
      return [clockChangeName(entry, t), entry.notes].filter(Boolean).join('. ')
    default:
      return ''
  }
}
