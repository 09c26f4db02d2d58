import type { PlannerPreferences, setPlannerPreference } from '@/core/state'
import type { Preferences } from '@/data/records/preferences'
import type { Translate } from '@/i18n'
import { CameraColorsCard } from './CameraColorsCard'
import { EditorPreferencesSection } from './EditorPreferencesSection'

export interface PreferenceProps {
  t: Translate
  preferences: PlannerPreferences & Preferences
  onPreferenceChange: typeof setPlannerPreference
}

/** How the planner looks and behaves. */
export function SettingsPreferences(props: PreferenceProps) {
  return (
    <>
      <CameraColorsCard {...props} />
      <EditorPreferencesSection {...props} />
    </>
  )
}
