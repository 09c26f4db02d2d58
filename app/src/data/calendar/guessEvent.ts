import type { ScheduleType } from '@common/calendar/eventTypes'

/** Words by which people call the parts of a schedule, in English and German. */
const words: readonly [ScheduleType, RegExp][] = [
  ['prep', /^(prep\w*|vorbereitung\w*|aufbau|check ?out)$/i],
  // "Drehfrei" and "Drehgenehmigung" are no shooting days, "Nachtdreh" and "Fotoshooting" are.
  ['shooting', /^((photo|foto)?shoot\w*|\p{L}*dreh(e|tag\w*|block|wochen?|start|beginn|arbeiten)?)$/iu],
  ['return', /^(return\w*|rückgabe\w*|abbau|wrap)$/i],
  ['travel', /^(travel\w*|(an|ab|hin|rück|heim)?reise(tag\w*)?)$/i],
]

/** With one of these a title means something else: "Kein Dreh", "Shoot postponed", "Wrap party". */
const otherwise = /^no |\b(keine?|abgesagt|entfällt|verschoben|cancell?ed|postponed|party)\b/i

interface Guess {
  type: ScheduleType
  projectId: string
}

interface Named {
  id: string
  name: string
}

const wordsOf = (text: string) =>
  text
    .toLowerCase()
    .split(/[^\p{L}\p{N}]+/u)
    .filter(Boolean)

export const guessType = (text: string): ScheduleType | undefined =>
  otherwise.test(text.trim())
    ? undefined
    : wordsOf(text).flatMap((word) => words.find(([, pattern]) => pattern.test(word))?.[0] ?? [])[0]

/** Reads "Prep Volta" as the prep of the project Volta Lastenrad; null where the text names no project so. */
export function guessEvent(text: string, projects: readonly Named[]): Guess | null {
  const type = guessType(text)
  if (!type) return null
  const rest = wordsOf(text).filter((word) => !words.some(([, pattern]) => pattern.test(word)))
  if (!rest.length) return null
  const named = projects.filter(({ name }) => {
    const parts = wordsOf(name)
    return rest.every((word) => word.length > 1 && parts.some((part) => part.startsWith(word)))
  })
  const [project] = named
  return project && named.length === 1 ? { type, projectId: project.id } : null
}
