import { useTranslation } from '@/i18n'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { type ThemeChoice, type ThemeName, useUiContext } from '@/shared/contexts/appContexts'
import './ThemeCard.css'

const choices: { value: ThemeChoice; title: string; looks: ThemeName[] }[] = [
  { value: 'light', title: 'Light', looks: ['light'] },
  { value: 'dark', title: 'Dark', looks: ['dark'] },
  { value: 'pink', title: 'Pink', looks: ['pink'] },
  { value: 'system', title: 'System', looks: ['light', 'dark'] },
]

const rows = [
  ['A', 46],
  ['B', 58],
  ['C', 38],
] as const

/** A small picture of the application in a look. */
function Miniature({ look }: { look: ThemeName }) {
  return (
    <span className="look" data-theme={look} aria-hidden="true">
      <span className="head">
        <i />
        <b />
      </span>
      {rows.map(([letter, width]) => (
        <span key={letter} className="row">
          <span className={`ui-tape cam-${letter.toLowerCase()}`}>{letter}</span>
          <i style={{ width: `${width}%` }} />
        </span>
      ))}
    </span>
  )
}

export function ThemeCard() {
  const { t } = useTranslation()
  const { theme, setTheme } = useUiContext()
  const title = t('settings.theme.title', 'Theme')
  return (
    <SettingsCard
      id="theme"
      title={title}
      text={t('settings.theme.text', 'Light for sun and office, dark for the stage.')}
    >
      <fieldset className="themes">
        <legend className="sr-only">{title}</legend>
        {choices.map(({ value, title: name, looks }) => (
          <label key={value}>
            <span className="picture">
              {looks.map((look) => (
                <Miniature key={look} look={look} />
              ))}
            </span>
            <span className="line">
              <input type="radio" name="theme" checked={theme === value} onChange={() => setTheme(value)} />
              {t(`settings.theme.${value}`, name)}
            </span>
          </label>
        ))}
      </fieldset>
    </SettingsCard>
  )
}
