import { Bookmark, BookmarkPlus, HardDriveDownload, ListChecks, RotateCcw, Settings2 } from 'lucide-react'
import { useRef, useState } from 'react'
import {
  type AutoGearPreset,
  createPreset,
  type ImportProblem,
  readRuleFile,
} from '@/data/auto-gear/services/presetStore'
import { type Translate, useTranslation } from '@/i18n'
import { Button, ConfirmDialog, FileInput, Menu, PromptModal } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { showToast } from '@/shared/services/showToast'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import type { RuleManager } from '../rules/useRuleManager'
import { PresetLoadDialog } from './PresetLoadDialog'
import { usePresets } from './usePresets'

const PresetManagerModal = lazyWithRetry(() => import('./PresetManagerModal'), {
  componentName: 'PresetManagerModal',
})

const problemText = (t: Translate, problem: string): string => {
  const texts: Partial<Record<string, string>> = {
    'File too large': t('autoGear.import.tooLarge', 'The file is too large to be a set of rules.'),
    'Invalid JSON': t('autoGear.import.invalid', 'This is no file with rules.'),
    'Unsupported version': t(
      'autoGear.import.version',
      'The file comes from a newer version. Update the app first.',
    ),
    'Too many rules': t('autoGear.import.tooMany', 'The file holds more than 1,000 rules.'),
  } satisfies Partial<Record<ImportProblem, string>>
  return texts[problem] ?? t('autoGear.import.unknown', 'The file holds no rules.')
}

type Open = 'save' | 'manage' | 'restore' | null

/** Saved sets of rules: load, save, import, and the way back to where everything started. */
export function PresetMenu({ manager }: { manager: RuleManager }) {
  const { t } = useTranslation()
  const presets = usePresets()
  const fileInput = useRef<HTMLInputElement>(null)
  const [open, setOpen] = useState<Open>(null)
  const [loaded, setLoaded] = useState<AutoGearPreset | null>(null)
  const close = () => setOpen(null)

  const importFile = async (file: File) => {
    try {
      const content = await readRuleFile(file)
      if (content.type === 'rule') manager.append([content.rule])
      else setLoaded(createPreset(content.name, content.rules))
    } catch (error) {
      showToast({
        type: 'error',
        title: t('autoGear.import.failed', '{name} was not imported', { name: file.name }),
        message: problemText(t, (error as Error).message),
      })
    }
  }
  const chooseFile = () => fileInput.current?.click()
  const importLabel = t('autoGear.import.action', 'Import')

  return (
    <>
      <Menu
        trigger={<Button icon={Bookmark}>{t('autoGear.presets.title', 'Presets')}</Button>}
        items={[
          ...presets.map((preset) => ({
            label: preset.name,
            edits: true,
            icon: ListChecks,
            detail: preset.rules.length,
            onSelect: () => setLoaded(preset),
          })),
          presets.length > 0 && 'line',
          {
            label: t('autoGear.presets.save', 'Save as preset'),
            icon: BookmarkPlus,
            onSelect: () => setOpen('save'),
          },
          presets.length > 0 && {
            label: t('autoGear.presets.manage', 'Manage presets'),
            icon: Settings2,
            onSelect: () => setOpen('manage'),
          },
          { edits: true, label: importLabel, icon: HardDriveDownload, onSelect: chooseFile },
          'line',
          manager.isOwn && {
            label: t('autoGear.rules.useShared', 'Use my rules from Settings'),
            edits: true,
            icon: RotateCcw,
            onSelect: manager.followGlobal,
          },
          {
            label: t('autoGear.rules.restore', 'Restore the original rules'),
            edits: true,
            icon: RotateCcw,
            onSelect: () => setOpen('restore'),
          },
        ]}
      />
      <Button data-edits icon={HardDriveDownload} className="desk" onClick={chooseFile}>
        {importLabel}
      </Button>
      <FileInput
        ref={fileInput}
        label={t('autoGear.import.file', 'File with rules')}
        accept=".json,application/json"
        onChoose={(file) => void importFile(file)}
      />
      <PromptModal
        isOpen={open === 'save'}
        title={t('autoGear.presets.save', 'Save as preset')}
        label={t('autoGear.presets.name', 'Name')}
        onCancel={close}
        onConfirm={(name) => {
          createPreset(name, manager.rules)
          close()
          showToast({ type: 'success', message: t('autoGear.presets.saved', '{name} saved', { name }) })
        }}
      />
      <ConfirmDialog
        isOpen={open === 'restore'}
        isDestructive
        title={t('autoGear.rules.restoreAsk', 'Replace all rules by the original ones?')}
        message={t('autoGear.rules.restoreText', 'Your own rules go. Save them as a preset to keep them.')}
        confirmText={t('autoGear.rules.replace', 'Replace rules')}
        onCancel={close}
        onConfirm={() => {
          manager.restoreFactory()
          close()
        }}
      />
      {loaded && (
        <PresetLoadDialog
          preset={loaded}
          onClose={() => setLoaded(null)}
          onLoad={(mode) => {
            manager[mode](loaded.rules)
            setLoaded(null)
          }}
        />
      )}
      {open === 'manage' && (
        <DialogOnDemand onClose={close}>
          <PresetManagerModal
            onClose={close}
            onLoad={(preset) => {
              close()
              setLoaded(preset)
            }}
          />
        </DialogOnDemand>
      )}
    </>
  )
}
