/*
 * Turns a character as typed in the editor into the record to store, trimming texts and filling
 * absent fields with empty values. Rows without usable content are dropped: a day note needs a day
 * of at least 1 and a text, a measurement needs a value, and correspondence needs a subject or
 * notes.
 */
import { isDay } from '@common/wallTime'
import type { Character } from '@/data/records/characters'

/** What the editor holds of a character: the fields as typed. */
export type CharacterDraft = Partial<Omit<Character, 'id' | 'project_id'>>

/** What is stored of a typed character; null as long as it has no name. */
export function readCharacterDraft(draft: CharacterDraft): Omit<Character, 'id' | 'project_id'> | null {
  const name = draft.name?.trim()
  // A name of nothing but blanks counts as missing too.
  if (!name) return null
  const text = (value: string | undefined) => value?.trim() ?? ''
  return {
    name,
    actor: text(draft.actor),
    phone: text(draft.phone),
    email: text(draft.email),
    description: text(draft.description),
    photo: draft.photo ?? '',
    skills: (draft.skills ?? []).map(text).filter(Boolean),
    // The diet is stored also where it was taken away.
    ...('dietary' in draft && { dietary: draft.dietary }),
    availability: (draft.availability ?? []).flatMap(({ id, from, to, reason }) => {
      if (!isDay(from) || !isDay(to)) return []
      // Ends typed in reverse are swapped, so 9 to 3 May is stored as 3 to 9 May;
      // computeCastAvailability would match no day in a reversed period.
      const [first, last] = from > to ? [to, from] : [from, to]
      // The entry's own status isn't read: each stored period is marked unavailable.
      return {
        ...(id && { id }),
        from: first,
        to: last,
        status: 'unavailable' as const,
        reason: text(reason),
      }
    }),
    dayNotes: (draft.dayNotes ?? []).flatMap(({ id, day, note, _day }) =>
      Number(day) >= 1 && text(note)
        ? { ...(id && { id }), day: Number(day), note: text(note), ...(_day && { _day }) }
        : [],
    ),
    measurements: Object.fromEntries(
      Object.entries(draft.measurements ?? {}).flatMap(([key, value]) =>
        text(value) ? [[key, text(value)]] : [],
      ),
    ),
    correspondence: (draft.correspondence ?? []).flatMap(({ id, date, type, subject, notes }) =>
      text(subject) || text(notes)
        ? {
            ...(id && { id }),
            date: isDay(date) ? date : '',
            type: type || 'email',
            subject: text(subject),
            notes: text(notes),
          }
        : [],
    ),
  }
}
