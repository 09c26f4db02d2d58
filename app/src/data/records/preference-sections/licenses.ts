import { preferenceSection } from '../../recordSection'

declare module '@/data/records/preferences' {
  interface Preferences {
    /** Driving, drone and other licenses of the person, as their profile shows them. */
    licenses?: string[]
  }
}

export const licenses = preferenceSection('licenses', {
  read: (stored): string[] =>
    Array.isArray(stored) ? stored.filter((entry) => typeof entry === 'string') : [],
})
