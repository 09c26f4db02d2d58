/*
 * Writes a shooting day's brief as plain text for a message. It gathers five blocks of lines, from
 * title and call to notes and warnings, and joins them once all are there, so empty fields can be
 * left in until the end.
 */
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import type { Translate } from '@/i18n'
import type { BriefWarning } from './briefWarnings'
import { warningText } from './warningText'

interface MessageParts {
  brief: ShootDayBrief
  /** The day in words. */
  dayText: string
  project: string
  warnings: readonly BriefWarning[]
}

/** The brief as people send it: when, where, whom to ring, what to think of. */
export function briefMessage({ brief, dayText, project, warnings }: MessageParts, t: Translate): string {
  // Leaves out missing and empty parts, so no comma stands alone.
  const join = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(', ')
  const blocks = [
    [
      join(brief.title || project, dayText),
      brief.crewCall && t('callSheets.brief.call', 'Call {time}', { time: brief.crewCall }),
    ],
    brief.timeline.map(({ time, label, locationName }) =>
      [time, join(label, locationName)].filter(Boolean).join(' '),
    ),
    brief.locations.map(({ name, address, parking }) =>
      join(name, address, parking && t('callSheets.brief.parkingAt', 'Parking: {parking}', { parking })),
    ),
    brief.contacts.map(({ name, role, phone }) => join(name, role, phone)),
    [...brief.customInfos.map(({ text }) => text), ...warnings.map((warning) => warningText(warning, t))],
  ]
  // Empty lines go first, then blocks that have none left: a brief without contacts shows no
  // double gap.
  return blocks
    .map((lines) => lines.filter(Boolean).join('\n'))
    .filter(Boolean)
    .join('\n\n')
}
