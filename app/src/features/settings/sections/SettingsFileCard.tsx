import { FileDown, FileUp } from 'lucide-react'
import { useRef } from 'react'
import { setLocale, useTranslation } from '@/i18n'
import { FileInput } from '@/shared/components'
import { SettingsActionRow } from '@/shared/components/SettingsActionRow'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { useUiContext } from '@/shared/contexts/appContexts'
import { useLongTask } from '@/shared/hooks/ui/useLongTask'
import { showToast } from '@/shared/services/showToast'
import { toIsoDay } from '@/shared/utils/dates'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { saveFile } from '@/shared/utils/io/saveFile'
import {
  applySettings,
  collectSettings,
  readSettings,
  type Settings,
  settingsFile,
} from '../logic/settingsFile'

/** Takes the settings along without any project, for another account or a colleague. */
export function SettingsFileCard() {
  const { t, locale } = useTranslation()
  const { theme, setTheme } = useUiContext()
  const input = useRef<HTMLInputElement>(null)
  const { isRunning, run } = useLongTask('settings.settingsFile')

  const save = async () => {
    const result = await run(
      async () => {
        const text = settingsFile(await collectSettings({ theme, locale }))
        return saveFile(new Blob([text], { type: 'application/json' }), `kelvora-settings-${toIsoDay()}.json`)
      },
      t('settings.file.notSaved', 'The settings were not saved. Try again.'),
    )
    if (result?.status === 'saved')
      showToast({ type: 'success', message: t('settings.file.saved', 'Settings saved') })
  }
  const apply = (settings: Settings, options?: { isWhole: boolean }) => {
    applySettings(settings, options)
    if (settings.theme) setTheme(settings.theme)
    if (settings.locale) void setLocale(settings.locale)
  }
  const read = (file: File) =>
    run(
      async () => {
        const settings = readSettings(await readTextFile(file))
        if (!settings) {
          showToast({
            type: 'error',
            message: t(
              'settings.file.unknown',
              '{name} holds no settings. Choose a file that was saved here.',
              {
                name: file.name,
              },
            ),
          })
          return
        }
        const before = await collectSettings({ theme, locale })
        apply(settings)
        showToast({
          type: 'success',
          message: t('settings.file.read', 'Settings taken over'),
          action: { label: t('common.undo', 'Undo'), onClick: () => apply(before, { isWhole: true }) },
        })
      },
      t('settings.import.unreadable', '{name} could not be read. Choose it again.', { name: file.name }),
    )
  return (
    <SettingsCard
      id="settings-file"
      title={t('settings.file.title', 'Settings as a file')}
      text={t(
        'settings.file.text',
        'Look, language, keys, colors and your own rules, without projects. Bank details and keys of services stay here.',
      )}
    >
      <FileInput
        ref={input}
        label={t('settings.file.choose', 'Read settings')}
        accept=".json,application/json"
        onChoose={(file) => void read(file)}
      />
      <SettingsActionRow
        title={t('settings.file.save', 'Save settings')}
        icon={FileDown}
        actionLabel={t('settings.file.saveAction', 'Save file')}
        isLoading={isRunning}
        onClick={() => void save()}
      />
      <SettingsActionRow
        title={t('settings.file.choose', 'Read settings')}
        description={t('settings.file.chooseText', 'They count at once, and your other rules stay.')}
        icon={FileUp}
        actionLabel={t('settings.import.action', 'Choose file')}
        isLoading={isRunning}
        onClick={() => input.current?.click()}
      />
    </SettingsCard>
  )
}
