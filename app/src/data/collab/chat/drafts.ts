import { getSetting, setSetting } from '@/shared/services/settings'

const keyOf = (projectId: string) => `chat.draft.${projectId}`
const placesKeyOf = (projectId: string) => `chat.drafts.${projectId}`
const readPlaces = (projectId: string) => getSetting<Record<string, string>>(placesKeyOf(projectId), {})

/**
 * What was typed and not sent: it is still there when people come back, also after a new version. Without a place it was
 * meant for the chat.
 */
export const readDraft = (projectId: string, placeId?: string): string =>
  placeId ? (readPlaces(projectId)[placeId] ?? '') : getSetting(keyOf(projectId), '')

export function keepDraft(projectId: string, text: string, placeId?: string): void {
  if (!placeId) return void setSetting(keyOf(projectId), text || null)
  const { [placeId]: _, ...others } = readPlaces(projectId)
  const drafts = text ? { ...others, [placeId]: text } : others
  setSetting(placesKeyOf(projectId), Object.keys(drafts).length ? drafts : null)
}

export function forgetDrafts(projectId: string): void {
  setSetting(keyOf(projectId), null)
  setSetting(placesKeyOf(projectId), null)
}
