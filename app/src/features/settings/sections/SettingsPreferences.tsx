import type { PlannerPreferences } from '@/core/state'
import type { Translate } from '@/i18n'
import type { OpenRecord } from '@/types'
import { CameraColorsCard } from './CameraColorsCard'
import { EditorPreferencesSection } from './EditorPreferencesSection'

export interface PreferenceProps {
  t: Translate
  preferences: PlannerPreferences & OpenRecord
  onPreferenceChange: (key: string, value: unknown) => void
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
