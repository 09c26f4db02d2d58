import { isRecord } from '@/shared/utils/plain'
import { text, withFields } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** What the user knows of when somebody can't work. That person never sees it. */
export interface CrewAvailabilityNote {
  id: string
  contactId: string
  /** Calendar dates "YYYY-MM-DD". */
  start: string
  end: string
  reason?: string
}

declare module '@/types/appState' {
  interface AppState {
    crewAvailabilityNotes: InState<typeof crewAvailabilityNotes>
  }
}

/** Null for what names no person or no day. A note without an end is about one day. */
export function normalizeCrewAvailabilityNote(stored: unknown): CrewAvailabilityNote | null {
  if (!isRecord(stored)) return null
  const note = stored as unknown as CrewAvailabilityNote
  const start = text(note.start).slice(0, 10)
  const end = text(note.end).slice(0, 10)
  if (!text(note.id) || !text(note.contactId) || !start) return null
  const isTurned = end < start
  return withFields(note, { start, end: isTurned ? start : end, reason: text(note.reason) })
}

export const crewAvailabilityNotes = recordList<CrewAvailabilityNote>('crewAvailabilityNotes', {
  isSensitive: true,
  refersTo: { contactId: 'contacts' },
  read: (stored) => normalizeCrewAvailabilityNote(stored) ?? stored,
})
