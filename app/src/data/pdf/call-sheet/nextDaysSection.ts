/*
 * Prints the preview table of coming shooting days on a call sheet, one row per day in the order
 * given. Each day is mapped to five cells that match the five columns by position, so a column
 * added or moved needs the same change in the row. Missing values show as a dash.
 */
import type { Content } from 'pdfmake/interfaces'
import type { ComingDay } from '@/data/call-sheets'
import { fillPlaceholders } from '@/i18n/lookup'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { longDate } from './headSections'
import { bold, orDash, sheetTable, small } from './pieces'

/** The days to come, by which people plan their evening. Their own sheets count once they are there. */
export function buildNextDaysSection(days: readonly ComingDay[], paper: Paper): Content[] {
  if (!days.length) return []
  const { t, locale } = paper
  // The main place and the other places go through the same mapping, main one first. An address
  // equal to its place is not printed twice. Scenes join number and heading, so 12 with "Kitchen"
  // followed by a bare 13 reads "12 Kitchen, 13". The day count is left out when the day has no
  // number.
  return [
    sheetTable(
      paper,
      t('callSheet.pdf.nextDays', 'Next shooting days, preliminary'),
      [
        { title: t('callSheet.pdf.date', 'Date'), width: 110 },
        { title: t('callSheet.pdf.crewCall', 'Crew call'), width: 'auto' },
        { title: t('callSheet.pdf.place', 'Location'), width: 120 },
        { title: t('callSheet.pdf.scenes', 'Scenes'), width: '*' },
        { title: t('callSheet.pdf.cast', 'Cast'), width: 110 },
      ],
      days.map(({ date, number, total, call, place, address, otherPlaces = [], scenes, cast }) => [
        {
          stack: [
            bold(longDate(date, locale)),
            number
              ? small(
                  paper,
                  fillPlaceholders(t('callSheet.pdf.shootDay', 'Day {current} of {total}'), {
                    current: number,
                    total,
                  }),
                )
              : '',
          ],
        },
        bold(orDash(call)),
        {
          stack: [{ place, address }, ...otherPlaces].flatMap((stop) => [
            bold(orDash(stop.place)),
            stop.address && stop.address !== stop.place ? { text: pdfRuns(stop.address) } : '',
          ]),
        },
        orDash(
          scenes.map(({ number: scene, heading }) => [scene, heading].filter(Boolean).join(' ')).join(', '),
        ),
        orDash(cast.join(', ')),
      ]),
    ),
  ]
}
