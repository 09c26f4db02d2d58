import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'
import { useTheme } from '@/shared/contexts/ThemeContext'

const themes = ['light', 'dark', 'pink'] as const
type Theme = (typeof themes)[number]

/** Visitors have no settings page. The choice stays on their device. */
export function AppearanceSwitch() {
  const { t } = useTranslation()
  const { theme, setTheme } = useTheme()
  // "system" is none of the three: the page itself says what that means here.
  const [shown] = useState(() => document.documentElement.dataset.theme)
  return (
    <Segmented
      label={t('rentalCatalogue.appearance', 'Appearance')}
      value={(themes as readonly string[]).includes(theme) ? (theme as Theme) : ((shown as Theme) ?? 'light')}
      onChange={setTheme}
      segments={[
        { value: 'light', label: t('rentalCatalogue.light', 'Light') },
        { value: 'dark', label: t('rentalCatalogue.dark', 'Dark') },
        { value: 'pink', label: t('rentalCatalogue.pink', 'Pink') },
      ]}
    />
  )
}
