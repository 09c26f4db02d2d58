import { Download, LayoutTemplate, Save, Trash2, Upload } from 'lucide-react'
import { useRef, useState } from 'react'
import { inOneStep, offerUndo, removeRecord, useRecords, useSingle } from '@/core/records'
import { setPreferences } from '@/core/state'
import { type Agreement, customAgreements } from '@/data/records/customAgreements'
import type { TimesheetTemplate } from '@/data/records/preference-sections/timesheetTemplates'
import { preferences } from '@/data/records/preferences'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import {
  buildTimesheetSettingsFile,
  configOfRules,
  parseTimesheetSettingsImport,
  pickSheetSettings,
} from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button, FileInput, Menu, PromptModal } from '@/shared/components'
import { useDeletion } from '@/shared/hooks/forms/useDeletion'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { SheetForm } from './useSheetForm'

/** Carries the conditions of one engagement to others, by templates or by a file. */
export function SettingsMenu({ form: sheet }: { form: SheetForm }) {
  const { t } = useTranslation()
  const remove = useDeletion()
  const file = useRef<HTMLInputElement>(null)
  const [isNaming, setIsNaming] = useState(false)
  const { timesheetTemplates: templates = [] } = useSingle(preferences)
  const sheets = useRecords(timesheetProjects)
  const unnamed = t('timeTracking.agreement.unnamed', 'Own agreement')
  /** What some timesheet is paid by has to stay. */
  const userOf = ({ id }: Agreement) => {
    if (sheet.form.agreementId === id) return t('timeTracking.agreement.inUseHere', 'Chosen here')
    const follower = sheets.find(({ agreementId, deleted }) => agreementId === id && !deleted)
    return follower && t('timeTracking.agreement.inUse', 'Used by {name}', { name: follower.name ?? '' })
  }
  const removeAgreement = ({ id, name }: Agreement) => {
    const changes = inOneStep(() => removeRecord(customAgreements, id))
    offerUndo(t('timeTracking.sheet.deleted', '{name} deleted', { name: name || unnamed }), changes)
  }
  const changeTemplates = (edit: (templates: TimesheetTemplate[]) => TimesheetTemplate[]) =>
    setPreferences((current) => ({ ...current, timesheetTemplates: edit(current.timesheetTemplates ?? []) }))
  const current = () => ({ id: '', ...sheet.form, customAgreementConfig: configOfRules(sheet.rules.form) })

  const importFile = async (chosen: File) => {
    try {
      sheet.apply(parseTimesheetSettingsImport(await chosen.text()))
      showToast({ message: t('timeTracking.settings.read', 'Settings read. Save them to use them.') })
    } catch (error) {
      reportWarn({ message: 'Timesheet settings could not be read', error, source: 'SettingsMenu' })
      const code = error instanceof Error ? error.message : ''
      const messages: Record<string, string> = {
        INVALID_JSON: t(
          'timeTracking.settings.noJson',
          'This file can’t be read. Export the settings once more.',
        ),
        UNSUPPORTED_VERSION: t(
          'timeTracking.settings.newer',
          'A newer version wrote this file. Update first, then import it again.',
        ),
        MISSING_SETTINGS: t(
          'timeTracking.settings.missing',
          'This file holds no settings. Nothing was changed.',
        ),
      }
      showToast({
        type: 'error',
        code: 'INVALID_FORMAT',
        message:
          messages[code] ??
          t('timeTracking.settings.other', 'This is no file with timesheet settings. Nothing was changed.'),
      })
    }
  }
  return (
    <>
      <Menu
        align="start"
        side="top"
        trigger={
          <Button variant="quiet" icon={LayoutTemplate}>
            {t('timeTracking.settings.more', 'Templates and files')}
          </Button>
        }
        items={[
          templates.length > 0 && {
            label: t('timeTracking.settings.use', 'Use a template'),
            icon: LayoutTemplate,
            items: templates.map(({ name, settings }) => ({
              label: name,
              onSelect: () => sheet.apply(pickSheetSettings(settings)),
            })),
          },
          {
            label: t('timeTracking.settings.keep', 'Save as template'),
            icon: Save,
            onSelect: () => setIsNaming(true),
          },
          {
            label: t('timeTracking.settings.import', 'Import settings'),
            icon: Upload,
            onSelect: () => file.current?.click(),
          },
          {
            label: t('timeTracking.settings.export', 'Export settings'),
            icon: Download,
            onSelect: () =>
              void saveFile(
                new Blob([buildTimesheetSettingsFile(current())], { type: 'application/json' }),
                'timesheet-settings.json',
              ),
          },
          templates.length > 0 && {
            label: t('timeTracking.settings.remove', 'Delete template'),
            icon: Trash2,
            items: templates.map(({ id, name }) => ({
              label: name,
              danger: true,
              asksFirst: true,
              onSelect: () =>
                remove(name, () => changeTemplates((all) => all.filter((template) => template.id !== id))),
            })),
          },
          sheet.agreements.length > 0 && {
            label: t('timeTracking.agreement.remove', 'Delete agreement'),
            icon: Trash2,
            items: sheet.agreements.map((agreement) => ({
              label: agreement.name || unnamed,
              danger: true,
              disabledReason: userOf(agreement),
              onSelect: () => removeAgreement(agreement),
            })),
          },
        ]}
      />
      <FileInput
        ref={file}
        label={t('timeTracking.settings.file', 'File with timesheet settings')}
        accept=".json,application/json"
        onChoose={(chosen) => void importFile(chosen)}
      />
      <PromptModal
        isOpen={isNaming}
        title={t('timeTracking.settings.keep', 'Save as template')}
        label={t('timeTracking.settings.name', 'Name')}
        initialValue={sheet.form.name}
        onCancel={() => setIsNaming(false)}
        onConfirm={(name) => {
          setIsNaming(false)
          changeTemplates((all) => [
            ...all,
            { id: generateId(), name, settings: pickSheetSettings(current()) },
          ])
          showToast({ type: 'success', message: t('timeTracking.settings.kept', '{name} saved', { name }) })
        }}
      />
    </>
  )
}
