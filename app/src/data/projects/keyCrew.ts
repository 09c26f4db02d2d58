import { mapRecords, trimmedText } from '@/shared/utils/shape'
import type { Project } from '@/types'

interface KeyRole {
  /** The beginnings of words, in small letters. */
  aliases: readonly string[]
  not?: RegExp
}

/** Whom a lab or an editor asks about what was shot. */
const roles = {
  director: {
    aliases: ['director', 'regie', 'regisseur'],
    not: /photograph|assist|praktik|(art|casting|creative|technical|musical|music) director/,
  },
  cinematographer: {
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
  operator: { aliases: ['camera operator', 'cam operator', 'operateur', 'kameraoperat', 'schwenke'] },
  firstAssistant: {
    aliases: [
      '1st ac',
      '1st assistant camera',
      'first assistant camera',
      'focus puller',
      '1. ac',
      '1. kameraassist',
    ],
  },
  secondAssistant: {
    aliases: [
      '2nd ac',
      '2nd assistant camera',
      'second assistant camera',
      'clapper',
      '2. ac',
      '2. kameraassist',
      'materialass',
    ],
  },
  dit: { aliases: ['dit', 'digital imaging'] },
  script: { aliases: ['script', 'continuity'], not: /writer|editor/ },
  soundMixer: {
    aliases: ['sound', 'ton', 'originalton'],
    not: /assist|boom|angel|angler|utility|design|edit|rerecord|re-record|schnitt/,
  },
} satisfies Record<string, KeyRole>

export type KeyCrewRole = keyof typeof roles

/** Whether a role has this word, at the start of one of its own: an editor is no DIT. */
const holds = (role: string, alias: string) =>
  ` ${role}`.search(new RegExp(`[^\\p{L}\\d]${alias.replace('.', '\\.')}`, 'u')) >= 0

/** The first of the crew in each of these roles. */
export function findKeyCrew(crew: Project['crew']): ReadonlyMap<KeyCrewRole, string> {
  const people = mapRecords<{ name?: string; role?: string }>(crew, (member) => member)
    .map(({ name, role }) => ({ name: trimmedText(name), role: trimmedText(role).toLowerCase() }))
    .filter(({ name, role }) => name && role)
  const found = new Map<KeyCrewRole, string>()
  for (const [key, { aliases, not }] of Object.entries<KeyRole>(roles)) {
    const member = people.find(({ role }) => !not?.test(role) && aliases.some((alias) => holds(role, alias)))
    if (member) found.set(key as KeyCrewRole, member.name)
  }
  return found
}
