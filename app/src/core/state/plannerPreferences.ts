import { useMemo } from 'react'
import { defaultFilenameFormat } from '@/shared/utils/formatExportFilename'
import { isRecord } from '@/shared/utils/plain'
import type { OpenRecord } from '@/types'
import { getAppState, useAppState } from './appStore'
import { setPreferences } from './preferences'

/** What the user prefers about planning and exporting, with what holds while nothing was chosen. */
export interface PlannerPreferences {
  /** Prints the project's notes in its PDF. */
  includeProjectNotes: boolean
  /** With "{projectName}" and "{date}"; for `formatExportFilename`. */
  defaultFilenameFormat: string
  /** In the headers of the gear list and of its PDF. */
  showItemCounts: boolean
  /** For `cameraColor`. */
  cameraColors?: unknown
}

const defaults: PlannerPreferences = {
  includeProjectNotes: true,
  defaultFilenameFormat,
  showItemCounts: true,
}

// These travel together, as one field of the synced preferences.
const exportKeys: ReadonlySet<string> = new Set(['includeProjectNotes', 'defaultFilenameFormat'])

const exportPart = ({ exportPreferences }: OpenRecord): OpenRecord =>
  isRecord(exportPreferences) ? exportPreferences : {}

const withDefaults = (preferences: OpenRecord): PlannerPreferences & OpenRecord => ({
  ...defaults,
  ...preferences,
  ...exportPart(preferences),
})

/** For exports and other code outside components. */
export const getPlannerPreferences = () => withDefaults(getAppState().preferences)

export function usePlannerPreferences(): PlannerPreferences & OpenRecord {
  const preferences = useAppState((state) => state.preferences)
  return useMemo(() => withDefaults(preferences), [preferences])
}

export const setPlannerPreference = (key: string, value: unknown): void =>
  setPreferences((preferences) =>
    exportKeys.has(key)
      ? { ...preferences, exportPreferences: { ...exportPart(preferences), [key]: value } }
      : { ...preferences, [key]: value },
  )
