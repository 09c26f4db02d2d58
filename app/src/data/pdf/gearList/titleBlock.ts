/*
 * Builds the top of the gear list: the paper head with title, subtitle and version, then a row of
 * facts, then the project notes if they are wanted. Each fact pairs its values with a remark:
 * dates with a place or a count of shooting days, the contact with phone and email. Missing data
 * becomes an empty string or an empty list along the way. The version text and number are exported
 * for use elsewhere as well.
 */
import type { Content } from 'pdfmake/interfaces'
import { numberShootingDays } from '@/data/projects'
import { formatPdfPeriod } from '@/shared/utils/paperDates'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { trimmedText } from '@/shared/utils/shape'
import type { CrewMember, SchedulePeriod } from '@/types'
import { type Fact, paperFacts, paperHead } from '../paper'
import { pdfRuns, printableText } from '../pdfText'
import type { PrintContext } from './printContext'

export function titleBlock(context: PrintContext): Content[] {
  const { paper, project, options, t } = context
  const company = ownValue(project.projectRequirements?.productionCompany, 'name')
  // Notes of blanks only trim to an empty string, which leaves out the whole block below.
  const notes = options.includeProjectNotes ? trimmedText(project.notes) : ''
  return [
    ...paperHead(paper, {
      kind: t('project.print.title'),
      title: printableText(trimmedText(project.name)) || t('project.untitled'),
      subtitle: [project.client, company, project.location].map(trimmedText).filter(Boolean).join('   ·   '),
      mark: versionText(context),
      logo: options.logo,
    }),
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

const longestPart = 32

/** A list without the gear of some suppliers says so: nobody shall take it for all of the version. */
export function versionText(context: PrintContext): string {
  // The part decides which wording is used, so it has to be reduced to its printable characters
  // first.
  const part = printableText(context.options.part)
  const text = context.t(part ? 'project.print.versionPart' : 'project.print.version')
  return text
    .replace('{version}', `${printedVersion(context)}`)
    .replace('{part}', () => (part.length > longestPart ? `${part.slice(0, longestPart).trim()}…` : part))
}

/** When and where the gear is needed, and whom to call: what a rental house looks for first. */
function facts(context: PrintContext): Content[] {
  const { paper, project, t } = context
  const { prepPeriods, shootingPeriods, returnDays } = project.shootSchedule ?? {}
  return paperFacts(paper, [
    {
      label: t('project.print.facts.prep'),
      values: periodTexts(context, prepPeriods),
      remark: place(context, prepPeriods),
    },
    {
      label: t('project.print.facts.shoot'),
      values: periodTexts(context, shootingPeriods),
      remark: shootingDays(context),
    },
    {
      label: t('project.print.facts.return'),
      values: periodTexts(context, returnDays),
      remark: place(context, returnDays),
    },
    ...contactFact(context),
  ])
}

function periodTexts({ locale }: PrintContext, periods: SchedulePeriod[] | undefined): string[] {
  // Periods without a start are dropped. The filter also makes a new array, so sorting leaves the
  // project's own order alone.
  const dated = (periods ?? []).filter(({ start }) => start).sort((a, b) => a.start.localeCompare(b.start))
  // The ends are sorted by themselves because the period that starts last need not end last; an
  // open period ends on its start day.
  const last = dated.map(({ start, end }) => end || start).sort()
  // More than three periods shrink to one span: starts on 1, 5, 9 and 12 March with a latest end
  // on 20 March print as 1 to 20 March.
  const shown = dated.length > 3 ? [{ start: dated[0]?.start ?? '', end: last.at(-1) ?? '' }] : dated
  return shown.map((period) => formatPdfPeriod(period, locale)).filter(Boolean)
}

function shootingDays({ project, t }: PrintContext): string {
  const count = Object.keys(
    numberShootingDays(project.shootSchedule, {
      excludeWeekends: project.excludeWeekendsFromCalendar === true,
    }),
  ).length
  // No days means no remark, rather than a count of zero.
  if (!count) return ''
  const text = t(count === 1 ? 'project.print.facts.shootingDay' : 'project.print.facts.shootingDays')
  return text.replace('{count}', `${count}`)
}

function place({ project }: PrintContext, periods: SchedulePeriod[] | undefined): string {
  // The first period that has a location speaks for all of them.
  const id = periods?.find(({ locationId }) => locationId)?.locationId
  const locations = ownValue(project.productionHub, 'shootLocations')
  const location =
    id && Array.isArray(locations) ? locations.filter(isRecord).find((entry) => entry.id === id) : null
  return trimmedText(location?.name)
}

/**
 * Matches "1st AC", "First Assistant Camera" and "1. Kameraassistent", but not "1st AD".
 */
const firstAssistant = /\b(1st|first|1\.)\s*(ac\b|assistant camera|camera assistant|kamera-?assist)/i

/** The first camera assistant answers for the gear; without a number of theirs, whoever can be reached. */
function contactFact({ project, t }: PrintContext): Fact[] {
  const crew = (project.crew ?? []).filter((member) => trimmedText(member?.name))
  const reach = ({ phone, email }: CrewMember) => [phone, email].map(trimmedText).filter(Boolean).join('\n')
  const assistants = crew.filter(({ role }) => firstAssistant.test(role ?? ''))
  // The order matters: a first assistant with a phone or email, then anybody in the crew with one,
  // and only then a first assistant without either.
  const contact = assistants.find(reach) ?? crew.find(reach) ?? assistants[0]
  if (!contact) return []
  const role = trimmedText(contact.role)
  // No line ends with "1st"; longer roles would not fit their column whole.
  const wholeRole = role.length <= 20 ? role.replaceAll(' ', '\u00A0') : role
  // A name without printable characters falls out together with its comma.
  const name = [printableText(contact.name), wholeRole].filter(Boolean).join(', ')
  return [{ label: t('project.print.facts.contact'), values: [name], remark: reach(contact) }]
}
