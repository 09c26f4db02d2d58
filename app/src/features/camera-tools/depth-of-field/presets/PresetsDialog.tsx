import { HardDriveDownload, Pencil, Share2 } from 'lucide-react'
import { memo, useRef, useState } from 'react'
import type { DofPreset } from '@/data/records/dofPresets'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, Dialog, FileInput, IconButton, TextField } from '@/shared/components'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { saveJsonWithPicker } from '@/shared/utils/io/savePickers'
import { isComposing } from '@/shared/utils/isComposing'
import { type DofPage, type DofSetup, readDofSetup } from '../dofSetup'
import { useDofTexts } from '../useDofTexts'
import {
  addPresets,
  exportedPresets,
  readPresetFile,
  removePreset,
  renamePreset,
  savePreset,
  useDofPresets,
} from './useDofPresets'
import './PresetsDialog.css'

interface PresetsDialogProps {
  isOpen: boolean
  setup: DofSetup
  onUse: (setup: Partial<DofPage>) => void
  onClose: () => void
}

/** Named setups: save the present one, go back to another. */
export const PresetsDialog = memo(({ isOpen, setup, onUse, onClose }: PresetsDialogProps) => {
  const { t } = useTranslation()
  const texts = useDofTexts()
  const presets = useDofPresets()
  const [name, setName] = useState('')
  const file = useRef<HTMLInputElement>(null)
  const usual = texts.setup(setup)
  const wanted = name.trim() || usual
  const isKnown = presets.some((preset) => preset.name.toLowerCase() === wanted.toLowerCase())

  const save = () => {
    savePreset(wanted, setup)
    setName('')
    showToast({ type: 'success', message: t('dof.presetSaved', '{name} saved', { name: wanted }) })
  }
  const use = (preset: DofPreset) => {
    onUse({ ...readDofSetup({ ...preset }), compared: null })
    onClose()
  }
  const exportAll = async () => {
    try {
      await saveJsonWithPicker(exportedPresets(presets), 'depth-of-field-presets.json')
    } catch (error) {
      reportError({ message: 'The presets were not exported', error, source: 'PresetsDialog' })
      showToast({
        type: 'error',
        code: 'FILE_NOT_SAVED',
        message: t('dof.notExported', 'The presets were not saved. Try again.'),
      })
    }
  }
  const take = async (chosen: File) => {
    const found = readPresetFile(await chosen.text())
    if (found) addPresets(found)
    showToast(
      found
        ? {
            type: 'success',
            message: t('dof.presetsAdded', 'Presets added: {count}', { count: found.length }),
          }
        : {
            type: 'error',
            message: t('dof.noPresets', 'There are no presets in {name}', { name: chosen.name }),
          },
    )
  }
  return (
    <Dialog
      isOpen={isOpen}
      title={t('dof.presets', 'Presets')}
      onClose={onClose}
      onSubmit={save}
      actions={
        <>
          <Button icon={HardDriveDownload} onClick={() => file.current?.click()}>
            {t('dof.import', 'Import')}
          </Button>
          <Button icon={Share2} disabled={!presets.length} onClick={() => void exportAll()}>
            {t('dof.export', 'Export')}
          </Button>
        </>
      }
    >
      <div className="dof-presets">
        <div className="save">
          <TextField
            label={t('dof.presetName', 'Name for this setup')}
            placeholder={usual}
            value={name}
            onChange={setName}
            maxLength={100}
          />
          <Button type="submit" variant="primary">
            {isKnown ? t('dof.replace', 'Replace') : t('dof.save', 'Save')}
          </Button>
        </div>
        {presets.length > 0 ? (
          <ul>
            {presets.map((preset) => (
              <PresetRow key={preset.id} preset={preset} onUse={() => use(preset)} />
            ))}
          </ul>
        ) : (
          <p className="secondary">{t('dof.presetsText', 'Saved setups stand here, on all your devices.')}</p>
        )}
      </div>
      <FileInput
        ref={file}
        label={t('dof.import', 'Import')}
        accept=".json,application/json"
        onChoose={(chosen) => void take(chosen)}
      />
    </Dialog>
  )
})

function PresetRow({ preset, onUse }: { preset: DofPreset; onUse: () => void }) {
  const { t } = useTranslation()
  const texts = useDofTexts()
  const { id, name } = preset
  const [typed, setTyped] = useState<string | null>(null)
  const rename = () => {
    if (typed?.trim() && typed.trim() !== name) renamePreset(id, typed.trim())
    setTyped(null)
  }
  const remove = () => {
    removePreset(id)
    showToast({
      message: t('dof.presetRemoved', '{name} deleted', { name }),
      action: { label: t('common.undo', 'Undo'), onClick: () => addPresets([preset]) },
    })
  }
  if (typed !== null) {
    return (
      <li>
        <TextField
          className="grow"
          aria-label={t('dof.rename', 'Rename {name}', { name })}
          value={typed}
          onChange={setTyped}
          maxLength={100}
          autoFocus
          onBlur={rename}
          onKeyDown={(event) => {
            if ((event.key !== 'Enter' && event.key !== 'Escape') || isComposing(event)) return
            event.preventDefault()
            event.stopPropagation()
            if (event.key === 'Enter') rename()
            else setTyped(null)
          }}
        />
      </li>
    )
  }
  return (
    <li>
      <button type="button" className="use" onClick={onUse}>
        <b className="clip">{name}</b>
        <span className="muted clip">{texts.setup(readDofSetup({ ...preset }))}</span>
      </button>
      <IconButton
        icon={Pencil}
        label={t('dof.rename', 'Rename {name}', { name })}
        onClick={() => setTyped(name)}
      />
      <DeleteButton label={t('dof.delete', 'Delete {name}', { name })} onDelete={remove} />
    </li>
  )
}
