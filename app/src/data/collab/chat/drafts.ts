import { getSetting, setSetting } from '@/shared/services/settings'

const keyOf = (projectId: string) => `chat.draft.${projectId}`

/** What was typed and not sent: it is still there when the chat opens again, also after a new version. */
export const readDraft = (projectId: string): string => getSetting(keyOf(projectId), '')
export const keepDraft = (projectId: string, text: string): void =>
  void setSetting(keyOf(projectId), text || null)
