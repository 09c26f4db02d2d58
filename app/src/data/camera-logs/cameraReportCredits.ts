import type { Translate } from '@/i18n'
import { mapRecords, trimmedText } from '@/shared/utils/shape'
import type { Project } from '@/types'

/** Whom a lab or an editor asks about a take. Aliases are the beginnings of words, in small letters. */
const roles = [
  {
    key: 'director',
    label: 'Director',
    aliases: ['director', 'regie', 'regisseur'],
    not: /photograph|assist/,
  },
  {
    key: 'cinematographer',
    label: 'Cinematographer',
    aliases: [
      'director of photography',
      'cinematographer',
      'dop',
      'dp',
      'bildgestalt',
      'kameramann',
      'kamerafrau',
    ],
  },
  { key: 'operator', label: 'Camera operator', aliases: ['camera operator', 'operateur', 'kameraoperat'] },
  {
    key: 'firstAssistant',
    label: '1st AC',
    aliases: ['1st ac', '1st assistant camera', 'first assistant camera', 'focus puller', '1. kameraassist'],
  },
  {
    key: 'secondAssistant',
    label: '2nd AC',
    aliases: ['2nd ac', '2nd assistant camera', 'second assistant camera', 'clapper', '2. kameraassist'],
  },
  { key: 'dit', label: 'DIT', aliases: ['dit', 'digital imaging'] },
  { key: 'script', label: 'Script', aliases: ['script', 'continuity'] },
] as const satisfies { key: string; label: string; aliases: string[]; not?: RegExp }[]

/** Only at the start of a word: an editor is no DIT. */
const holds = (role: string, alias: string) =>
  ` ${role}`.search(new RegExp(`[^\\p{L}\\d]${alias.replace('.', '\\.')}`, 'u')) >= 0

export interface ReportCredit {
  label: string
  name: string
}

/** The first of the crew in each of these roles. */
export function findCameraReportCredits({ crew }: Pick<Project, 'crew'>, t: Translate): ReportCredit[] {
  const people = mapRecords<{ name?: string; role?: string }>(crew, (member) => member)
    .map(({ name, role }) => ({ name: trimmedText(name), role: trimmedText(role).toLowerCase() }))
    .filter(({ name, role }) => name && role)
  return roles.flatMap((wanted) => {
    const { key, label, aliases } = wanted
    const member = people.find(
      ({ role }) =>
        !('not' in wanted && wanted.not.test(role)) && aliases.some((alias) => holds(role, alias)),
    )
    return member ? [{ label: t(`cameraLogs.pdf.credits.${key}`, label), name: member.name }] : []
  })
}
