import { setPlannerPreference, usePlannerPreferences } from '@/core/state'
import { useTranslation } from '@/i18n'
import { SettingsPreferences } from './SettingsPreferences'
import { ThemeCard } from './ThemeCard'

export default function AppearanceSettings() {
  const { t } = useTranslation()
  return (
    <>
      <ThemeCard />
      <SettingsPreferences
        t={t}
        preferences={usePlannerPreferences()}
        onPreferenceChange={setPlannerPreference}
      />
    </>
  )
}
