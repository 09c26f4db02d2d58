import type { Column, Content } from 'pdfmake/interfaces'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { normalizeText } from '@/shared/utils/project/projectNaming'
import { numberShootingDays } from '@/shared/utils/project/shootingDays'
import type { CrewMember, SchedulePeriod } from '@/types'
import { formatPdfDate, formatPdfPeriod } from '../pdfDates'
import { pdfRuns, printableText } from '../pdfText'
import { type PrintContext, rule } from './printContext'

export function titleBlock(context: PrintContext, createdAt: string): Content[] {
  const { project, locale, options, theme, t } = context
  const company = ownValue(project.projectRequirements?.productionCompany, 'name')
  const line = [project.client, company, project.location].map(normalizeText).filter(Boolean).join('   ·   ')
  const notes = options.includeProjectNotes ? normalizeText(project.notes) : ''
  const name = printableText(normalizeText(project.name)) || t('project.untitled')
  return [
    {
      columns: [
        {
          width: '*',
          stack: [
            {
              text: pdfRuns(t('project.print.title').toLocaleUpperCase(locale)),
              fontSize: 7.5,
              bold: true,
              characterSpacing: 1.2,
              color: theme.accent,
            },
            {
              text: pdfRuns(name, {}, 24),
              fontSize: name.length > 40 ? 15 : 22,
              bold: true,
              color: theme.brand,
            },
            line ? { text: pdfRuns(line), color: theme.muted } : '',
          ],
        },
        {
          width: 'auto',
          alignment: 'right',
          margin: [16, 10, 0, 0],
          stack: [
            {
              text: t('project.print.version').replace('{version}', `${printedVersion(context)}`),
              fontSize: 11,
              bold: true,
              noWrap: true,
            },
            {
              text: formatPdfDate(createdAt, locale),
              noWrap: true,
              color: theme.muted,
              margin: [0, 2, 0, 0],
            },
          ],
        },
      ],
    },
    rule(theme.brand, 1, [0, 7, 0, 8]),
    ...facts(context),
    ...(notes
      ? [
          {
            text: [...pdfRuns(`${t('project.print.notes')}: `, { bold: true }), ...pdfRuns(notes)],
            margin: [0, 0, 0, 10] as [number, number, number, number],
          },
        ]
      : []),
  ]
}

export const printedVersion = ({ project, options }: PrintContext): number =>
  options.version ?? project.version ?? 1

/** When and where the gear is needed, and whom to call: what a rental house looks for first. */
function facts(context: PrintContext): Content[] {
  const { project, theme, t } = context
  const { prepPeriods, shootingPeriods, returnDays } = project.shootSchedule ?? {}
  const columns = [
    fact(
      context,
      t('project.print.facts.prep'),
      periodTexts(context, prepPeriods),
      place(context, prepPeriods),
    ),
    fact(
      context,
      t('project.print.facts.shoot'),
      periodTexts(context, shootingPeriods),
      shootingDays(context),
    ),
    fact(
      context,
      t('project.print.facts.return'),
      periodTexts(context, returnDays),
      place(context, returnDays),
    ),
    contactFact(context),
  ].filter((column) => column !== null)
  if (!columns.length) return []
  while (columns.length < 4) columns.push({ width: '*', text: '' }) // four equal columns, filled from the left
  return [{ columns, columnGap: 12, color: theme.text, margin: [0, 0, 0, 10] }]
}

function fact(
  { theme, locale }: PrintContext,
  label: string,
  values: string[],
  remark: string,
): Column | null {
  if (!values.length) return null
  return {
    width: '*',
    stack: [
      {
        text: pdfRuns(label.toLocaleUpperCase(locale)),
        fontSize: 6.5,
        characterSpacing: 0.5,
        color: theme.muted,
        margin: [0, 0, 0, 1],
      },
      ...values.map((value) => ({ text: pdfRuns(value, {}, 18), bold: true })),
      remark ? { text: pdfRuns(remark, {}, 22), fontSize: 8, color: theme.muted } : '',
    ],
  }
}

function periodTexts({ locale }: PrintContext, periods: SchedulePeriod[] | undefined): string[] {
  const dated = (periods ?? []).filter(({ start }) => start).sort((a, b) => a.start.localeCompare(b.start))
  const last = dated.map(({ start, end }) => end || start).sort()
  const shown = dated.length > 3 ? [{ start: dated[0]?.start ?? '', end: last.at(-1) ?? '' }] : dated
  return shown.map((period) => keepDates(formatPdfPeriod(period, locale))).filter(Boolean)
}

/** A narrow column breaks a period between its dates only. */
const keepDates = (period: string) => period.replace(/(?<!–)\s(?!–)/g, '\u00A0')

function shootingDays({ project, t }: PrintContext): string {
  const count = Object.keys(
    numberShootingDays(project.shootSchedule, {
      excludeWeekends: project.excludeWeekendsFromCalendar === true,
    }),
  ).length
  if (!count) return ''
  const text = t(count === 1 ? 'project.print.facts.shootingDay' : 'project.print.facts.shootingDays')
  return text.replace('{count}', `${count}`)
}

function place({ project }: PrintContext, periods: SchedulePeriod[] | undefined): string {
  const id = periods?.find(({ locationId }) => locationId)?.locationId
  const locations = ownValue(project.productionHub, 'shootLocations')
  const location =
    id && Array.isArray(locations) ? locations.filter(isRecord).find((entry) => entry.id === id) : null
  return normalizeText(location?.name)
}

const firstAssistant = /\b(1st|first|1\.)\s*(ac\b|assistant camera|camera assistant|kamera-?assist)/i

/** The first camera assistant answers for the gear; without one, whoever can be reached. */
function contactFact(context: PrintContext): Column | null {
  const crew = (context.project.crew ?? []).filter((member) => normalizeText(member?.name))
  const reach = ({ phone, email }: CrewMember) => [phone, email].map(normalizeText).filter(Boolean).join('\n')
  const contact = crew.find(({ role }) => firstAssistant.test(role ?? '')) ?? crew.find(reach)
  if (!contact) return null
  const role = normalizeText(contact.role)
  // No line ends with "1st"; longer roles would not fit their column whole.
  const wholeRole = role.length <= 20 ? role.replaceAll(' ', '\u00A0') : role
  const name = [normalizeText(contact.name), wholeRole].filter(Boolean).join(', ')
  return fact(context, context.t('project.print.facts.contact'), [name], reach(contact))
}
