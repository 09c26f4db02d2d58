import type { NotificationPreferences } from '@/data/records/preference-sections/notifications'

export type NewsChannel = 'bell' | 'device'

/** Categories that older versions know as part of "projects": until somebody chooses, they follow it. */
const fromProjects: readonly string[] = ['comments', 'invites']

/** What a person has switched off, by where it would be told. */
export function mutedIn(preferences: NotificationPreferences, channel: NewsChannel): readonly string[] {
  const { muted = [], mutedTalk, mutedOnDevices } = preferences
  const inBell = [...muted, ...(mutedTalk ?? (muted.includes('projects') ? fromProjects : []))]
  return channel === 'bell' ? inBell : (mutedOnDevices ?? inBell)
}

/** Switches one category on or off in one place, and leaves all others as they are. */
export function withMuted(
  preferences: NotificationPreferences,
  channel: NewsChannel,
  category: string,
  isMuted: boolean,
): NotificationPreferences {
  const others = mutedIn(preferences, channel).filter((other) => other !== category)
  const next = isMuted ? [...others, category] : others
  if (channel === 'device') return { mutedOnDevices: next }
  return {
    muted: next.filter((other) => !fromProjects.includes(other)),
    mutedTalk: next.filter((other) => fromProjects.includes(other)),
    mutedOnDevices: [...mutedIn(preferences, 'device')],
  }
}
