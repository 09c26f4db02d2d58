import type { Content } from 'pdfmake/interfaces'
import type { CallSheetDay } from '@/data/call-sheets'
import { fillPlaceholders } from '@/i18n/lookup'
import { capitals, contentWidth, paperCaption, rule } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { dayStripSvg } from './dayStrip'
import { fact, ink } from './pieces'

/** "Thursday, 19 February 2026" */
export function longDate(date: string, locale: string): string {
  // The date is cut to its first ten characters, so a time behind it does no harm. Noon without a
  // zone is read as local time, which keeps the calendar day the same wherever the code runs; a
  // bare date would be read as UTC and could slip to the day before.
  const day = new Date(`${date.slice(0, 10)}T12:00`)
  if (Number.isNaN(day.getTime())) return ''
  // Plain "en" would put the month first, as in the United States; British English gives "19
  // February 2026".
  const region = locale === 'en' ? 'en-GB' : locale
  // The weekday is formatted on its own, so the comma after it is the same in every language.
  return `${day.toLocaleDateString(region, { weekday: 'long' })}, ${day.toLocaleDateString(region, { day: 'numeric', month: 'long', year: 'numeric' })}`
}

/**
 * A title of nothing but spaces counts as missing and gives way to the translated default.
 */
export const titleOf = ({ title }: CallSheetDay, { t }: Paper) =>
  title.trim() || t('callSheet.pdf.title', 'Call Sheet')

/** Empty on a sheet that holds. */
export const preliminaryText = ({ isPreliminary }: CallSheetDay, { t }: Paper) =>
  isPreliminary ? t('callSheet.pdf.preliminary', 'Preliminary') : ''

/** "Day 2 of 5" */
export const dayCountOf = ({ shootDayNumber, totalShootDays }: CallSheetDay, { t }: Paper) =>
  shootDayNumber && totalShootDays
    ? fillPlaceholders(t('callSheet.pdf.shootDay', 'Day {current} of {total}'), {
        current: shootDayNumber,
        total: totalShootDays,
      })
    : ''

/**
 * An open call is spelled out instead of leaving the line away, because a missing call could pass
 * for an oversight of the reader.
 */
export const callLine = ({ schedule }: CallSheetDay, { t }: Paper) =>
  `${t('callSheet.pdf.crewCall', 'Crew call')}: ${schedule.crewCall || t('callSheet.pdf.tba', 'TBA')}`

/** What the sheet is, the day and the call: readable at arm's length. */
export function buildCallSheetHeader(day: CallSheetDay, paper: Paper): Content[] {
  const { colors, locale, t } = paper
  const { name, productionCompany } = day.project
  // Day count and day type are joined only if both exist: "Day 4 of 5 — Night", or either one
  // without the dash.
  const dayLine = [dayCountOf(day, paper), day.dayType.trim()].filter(Boolean).join(' — ')
  // The left column takes the room that the right one leaves, as date and call must not wrap. A
  // project name of more than 26 characters is therefore set in size 17 instead of 25.
  return [
    {
      // The margin at the top of each page holds the line that later pages have there.
      margin: [0, -16, 0, 0],
      columns: [
        {
          width: '*',
          stack: [
            {
              text: pdfRuns(titleOf(day, paper).toLocaleUpperCase(locale)),
              ...capitals(7.5),
              bold: true,
              color: colors.accent,
            },
            {
              text: pdfRuns(name, {}, 24),
              fontSize: name.length > 26 ? 17 : 25,
              bold: true,
              color: colors.brand,
            },
            productionCompany ? { text: pdfRuns(productionCompany), color: colors.muted } : '',
          ],
        },
        {
          width: 'auto',
          alignment: 'right',
          margin: [16, 7, 0, 0],
          stack: [
            {
              text: `${t('callSheet.pdf.date', 'Date')}: ${longDate(day.date, locale)}`,
              bold: true,
              fontSize: 9.5,
              noWrap: true,
            },
            dayLine ? { text: pdfRuns(dayLine), color: colors.muted, margin: [0, 2, 0, 0] } : '',
            day.isPreliminary
              ? {
                  text: pdfRuns(preliminaryText(day, paper).toLocaleUpperCase(locale)),
                  fontSize: 12,
                  bold: true,
                  color: ink.alarm,
                  margin: [0, 3, 0, 0],
                }
              : '',
            { text: callLine(day, paper), fontSize: 16, bold: true, noWrap: true, margin: [0, 3, 0, 0] },
          ],
        },
      ],
    },
    rule(colors.brand, 1, [0, 6, 0, 9]),
  ]
}

/** Where, and the day as a scale. */
export function buildPlaceSection(day: CallSheetDay, paper: Paper): Content[] {
  const { t, colors } = paper
  const { place, otherPlaces, schedule, sunrise, sunset, polar } = day
  // The strip and the plain facts that replace it share these labels, so a time is called the same
  // in both forms.
  const labels = {
    crewCall: t('callSheet.pdf.crewCall', 'Crew call'),
    lunch: t('callSheet.pdf.lunch', 'Lunch'),
    wrap: t('callSheet.pdf.wrap', 'Wrap'),
  }
  // The strip is null while the crew call is missing or unreadable, and the layout below depends
  // on that.
  const strip = dayStripSvg({ ...schedule, sunrise, sunset, polar }, labels)
  // The scale begins with the call: until somebody says it, the other times stand there alone.
  const times = (['lunch', 'wrap'] as const).filter((name) => !strip && schedule[name])
  // Nothing is returned, not even the closing rule, if there is neither a place nor a time to
  // show.
  if (!place && !strip && !times.length) return []
  // The name and the address of the main place carry the same map link; without a URL the spread
  // adds nothing.
  const link = place?.mapsUrl ? { link: place.mapsUrl } : {}
  // The right column is 250 wide, the length of the strip's own scale. With no strip it holds
  // lunch and wrap at the same width, and if those are missing too it shrinks to 1, so the place
  // gets nearly the whole line.
  return [
    {
      columnGap: 14,
      columns: [
        {
          width: '*',
          stack: place
            ? [
                paperCaption(paper, t('callSheet.pdf.place', 'Location')),
                { text: pdfRuns(place.name), fontSize: 15, bold: true, ...link },
                place.address && place.address !== place.name
                  ? { text: pdfRuns(place.address), fontSize: 9.5, ...link }
                  : '',
                ...otherPlaces.map(
                  ({ name, address, mapsUrl }): Content => ({
                    text: [
                      { text: pdfRuns(name), bold: true },
                      address && address !== name ? { text: pdfRuns(` · ${address}`) } : '',
                    ],
                    fontSize: 9.5,
                    margin: [0, 3, 0, 0],
                    ...(mapsUrl && { link: mapsUrl }),
                  }),
                ),
              ]
            : [],
        },
        strip
          ? { width: 250, svg: strip }
          : {
              width: times.length ? 250 : 1,
              columns: times.map((name) => fact(paper, labels[name], schedule[name])),
            },
      ],
    },
    rule(colors.faintLine, 0.5, [0, 7, 0, 8], contentWidth.portrait),
  ]
}

/** Who makes the production, and what the sky does. */
export function buildProductionInfoBlock(
  day: CallSheetDay,
  paper: Paper,
  { includeWeather = true } = {},
): Content {
  const { t, colors } = paper
  const { producedBy, directedBy, weather } = day.header
  // Producer and director fall back to "TBA", as they are still to be named; weather and client
  // fall back to "N/A", since a sheet can do without them.
  const tba = t('callSheet.pdf.tba', 'TBA')
  const none = t('callSheet.pdf.notAvailable', 'N/A')
  // Each entry is an empty or false value when its fact is missing, and the filter removes those.
  // A polar day without sunrise and sunset thus leaves just the sentence that the sun does not
  // set.
  const sun = [
    day.sunrise && `${t('callSheet.pdf.sunrise', 'Sunrise')}: ${day.sunrise}`,
    day.sunset && `${t('callSheet.pdf.sunset', 'Sunset')}: ${day.sunset}`,
    day.polar === 'day' && t('callSheet.pdf.polarDay', 'The sun does not set'),
    day.polar === 'night' && t('callSheet.pdf.polarNight', 'The sun does not rise'),
  ].filter(Boolean)
  // Switching the weather off also removes the line about the sun, while the client stays in the
  // right column. The width of 250 lines that column up with the day strip above.
  return {
    columnGap: 14,
    columns: [
      {
        width: '*',
        stack: [
          fact(paper, t('callSheet.pdf.producer', 'Producer'), producedBy || tba),
          fact(paper, t('callSheet.pdf.director', 'Director'), directedBy || tba),
        ],
      },
      {
        width: 250,
        stack: [
          ...(includeWeather
            ? [
                fact(paper, t('callSheet.pdf.weather', 'Weather'), weather || none),
                ...(sun.length
                  ? [{ text: sun.join('  |  '), color: colors.muted, margin: [0, -3, 0, 5] } as Content]
                  : []),
              ]
            : []),
          fact(paper, t('callSheet.pdf.client', 'Client'), day.project.client || none),
        ],
      },
    ],
  }
}
