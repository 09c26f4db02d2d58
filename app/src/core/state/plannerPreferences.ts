import { useMemo } from 'react'
import type { Preferences } from '@/data/records/preferences'
import { defaultFilenameFormat } from '@/shared/utils/formatExportFilename'
import { useAppState } from './appStore'
import { setPreferences } from './preferences'

/** What the user prefers about planning and exporting, with what holds while nothing was chosen. */
export interface PlannerPreferences {
  /** Prints the project's notes in its PDF. */
  includeProjectNotes: boolean
  /** Name of exported files, with "{projectName}" and "{date}", for `formatExportFilename`. */
  defaultFilenameFormat: string
  /** Shows numbers of items in the headers of the gear list and of its PDF. */
  showItemCounts: boolean
  /** Tape colours by camera letter, for `cameraColor`. */
  cameraColors?: Preferences['cameraColors']
}

const defaults: PlannerPreferences = {
  includeProjectNotes: true,
  defaultFilenameFormat,
  showItemCounts: true,
}

// These travel together, as one field of the synced preferences.
const exportKeys: ReadonlySet<string> = new Set(['includeProjectNotes', 'defaultFilenameFormat'])

const withDefaults = (preferences: Preferences): Preferences & PlannerPreferences => ({
  ...defaults,
  ...preferences,
  ...preferences.exportPreferences,
})

/** All preferences, with what holds where nothing was chosen. */
export function usePlannerPreferences(): Preferences & PlannerPreferences {
  const preferences = useAppState((state) => state.preferences)
  return useMemo(() => withDefaults(preferences), [preferences])
}

export const setPlannerPreference = (
  key: keyof PlannerPreferences | keyof Preferences,
  value: unknown,
): void =>
  setPreferences(
    (preferences): Preferences =>
      exportKeys.has(key)
        ? { ...preferences, exportPreferences: { ...preferences.exportPreferences, [key]: value } }
        : { ...preferences, [key]: value },
  )
