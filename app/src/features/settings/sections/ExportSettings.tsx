/*
 * Settings for exported files: the pattern of their names, the accent color of briefings and
 * reports, and what the PDF contains. Each card reads its preference from the app state and writes
 * changes straight back, so there is no save button. Only the file name keeps a local draft
 * besides, because the field may be empty for a moment while the stored pattern may not.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import {
  setPlannerPreference,
  setPreferences,
  useAppState,
  usePlannerPreferences,
  usePreference,
} from '@/core/state'
import type { Branding } from '@/data/records/preference-sections/branding'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, TextField, ToggleSwitch } from '@/shared/components'
import { ColorInput } from '@/shared/components/ColorInput'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { defaultFilenameFormat, formatExportFilename } from '@/shared/utils/formatExportFilename'
import { BRAND_NAVY } from '@/shared/utils/pdfColors'
import './ExportSettings.css'

export default function ExportSettings() {
  const { t } = useTranslation()
  const { includeProjectNotes } = usePlannerPreferences()
  return (
    <>
      <FileNameCard />
      <BrandingCard />
      <SettingsCard title={t('settings.export.content', 'Content of the PDF')}>
        <div className="settings-row">
          <ToggleSwitch
            label={t('settings.export.notes', "Print the project's notes")}
            checked={includeProjectNotes}
            onChange={() => setPlannerPreference('includeProjectNotes', !includeProjectNotes)}
          />
        </div>
        <SettingsRow
          title={t('settings.export.logo', 'Own logo')}
          description={t(
            'settings.export.logoText',
            'Upload it once, then tick it when you export a gear list or a briefing.',
          )}
        >
          <ButtonLink size="sm" to="/settings/accounting/issuer">
            {t('accounting.company.details', 'Business details')}
          </ButtonLink>
        </SettingsRow>
      </SettingsCard>
    </>
  )
}

function BrandingCard() {
  const { t } = useTranslation()
  // Without a stored color `accentColor` is undefined. The input then shows `BRAND_NAVY`, and the
  // button for the original is hidden.
  const { accentColor } = usePreference<Branding>('branding', {})
  // Called without a color it stores undefined, which is how the button returns to the original.
  // That button wraps the call in a function of its own, or the click event would arrive as the
  // color. The spreads keep the other preferences and the other fields of `branding`.
  const change = (color?: string) =>
    setPreferences((preferences) => ({
      ...preferences,
      branding: { ...preferences.branding, accentColor: color },
    }))
  return (
    <SettingsCard title={t('settings.branding.title', 'Your color')}>
      <SettingsRow
        title={t('settings.branding.accent', 'Color of briefings and reports')}
        description={t('settings.branding.accentText', 'Colors too light to read are printed darker.')}
      >
        {accentColor && (
          <Button size="sm" variant="quiet" onClick={() => change()}>
            {t('settings.export.original', 'Original')}
          </Button>
        )}
        <ColorInput
          label={t('settings.branding.accent', 'Color of briefings and reports')}
          value={accentColor ?? BRAND_NAVY}
          onChange={change}
        />
      </SettingsRow>
    </SettingsCard>
  )
}

function FileNameCard() {
  const { t } = useTranslation()
  // Renamed to `format`, because the imported constant with the original pattern has the same name
  // as the preference.
  const { defaultFilenameFormat: format } = usePlannerPreferences()
  const projectName = useAppState(({ projects }) => projects[0]?.name)
  // Takes the stored pattern only on the first render. From then on the field shows the draft, and
  // a change of the preference from elsewhere does not reach it while the card is mounted.
  const [draft, setDraft] = useState(format)
  // Stores with each keystroke, but trimmed: typing ` Tour ` keeps the spaces in the draft and
  // saves `Tour`. Leaving the field trims the draft as well, so both agree again.
  const change = (next: string) => {
    setDraft(next)
    // An empty field stands for the original form, which it shows as soon as it is left.
    setPlannerPreference('defaultFilenameFormat', next.trim() || defaultFilenameFormat)
  }
  // `text` is the literal placeholder that goes into the pattern and must not be translated; only
  // `label` is. A button shows while its placeholder is absent from the draft. With `Tour` in the
  // field, the one for the date makes it `Tour_{date}` and then disappears; in an empty field it
  // puts `{date}` without the underscore.
  const parts = [
    { text: '{projectName}', label: t('settings.export.projectName', 'Project') },
    { text: '{date}', label: t('settings.export.date', 'Date') },
  ]
  // The preview follows the draft, not the stored pattern. It uses the name of the first project
  // in the state, or a sample name when there is no project or its name is empty.
  const example = formatExportFilename(draft, {
    name: projectName || t('settings.export.exampleName', 'Your project'),
  })
  return (
    <SettingsCard
      title={t('settings.export.fileName', 'Names of exported files')}
      text={t('settings.export.fileNameText', 'Kelvora fills in {projectName} and {date}.')}
    >
      <div className="file-name">
        <TextField
          aria-label={t('settings.export.fileName', 'Names of exported files')}
          value={draft}
          onChange={change}
          onBlur={() => setDraft(draft.trim() || defaultFilenameFormat)}
          hint={<span className="clip">{`${example}.pdf`}</span>}
        />
        <div className="line">
          {parts
            .filter(({ text }) => !draft.includes(text))
            .map(({ text, label }) => (
              <Button
                key={text}
                size="sm"
                icon={Plus}
                onClick={() => change(draft ? `${draft}_${text}` : text)}
              >
                {label}
              </Button>
            ))}
          {draft !== defaultFilenameFormat && (
            <Button size="sm" variant="quiet" onClick={() => change(defaultFilenameFormat)}>
              {t('settings.export.original', 'Original')}
            </Button>
          )}
        </div>
      </div>
    </SettingsCard>
  )
}
