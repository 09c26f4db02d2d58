import { customAgreements } from '@/data/records/customAgreements'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { placeOfRegion, resolveAgreement } from '@/data/time-tracking'
import { getRecords, isDownloaded, updateRecord } from '../records'
import { getOwnRegion } from './ownRegion'

type Governed = Pick<TimesheetProject, 'agreementId' | 'customAgreementConfig' | 'conditions'>

/** Whose public holidays an engagement has that nobody has set up. */
export function holidayPlaceOf(sheet: Governed): ReturnType<typeof placeOfRegion> {
  const region = sheet.conditions?.holidayState?.toLowerCase() || getOwnRegion()
  return placeOfRegion(region, resolveAgreement(sheet, getRecords(customAgreements)) ?? undefined)
}

/** Older versions made timesheets of quotes without a country: no public holiday was paid. */
export function giveHolidays(sheet: TimesheetProject): void {
  // A new device may not know yet where its person lives.
  if (sheet.country || !isDownloaded()) return
  const { country, holidayState } = holidayPlaceOf(sheet)
  updateRecord(
    timesheetProjects,
    sheet.id,
    (current) => ({ ...current, country, conditions: { ...current.conditions, holidayState } }),
    { isAutomatic: true },
  )
}
