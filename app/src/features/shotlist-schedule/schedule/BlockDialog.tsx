import { useState } from 'react'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, Dialog, Select, TextField } from '@/shared/components'
import { blockTypeLabel, blockTypes } from './scheduleWords'
import type { BlockValues } from './useStripActions'

const usualMinutes: Record<string, string> = { lunch: '45', move: '30', scene_change: '15', wrap: '20' }

interface BlockDialogProps {
  /** Missing for a new one. */
  block?: Shot | undefined
  onSave: (values: BlockValues) => void
  onDelete: (id: string) => void
  onClose: () => void
}

/** Lunch, a move, a change of scene: what takes time between shots. */
export function BlockDialog({ block, onSave, onDelete, onClose }: BlockDialogProps) {
  const { t } = useTranslation()
  const [type, setType] = useState(block?.padding_type ?? 'lunch')
  const [name, setName] = useState(block?.action_description ?? '')
  const [minutes, setMinutes] = useState(
    block ? String(Math.round((block.expected_duration_secs ?? 0) / 60)) : (usualMinutes.lunch ?? ''),
  )
  const length = Number.parseFloat(minutes.replace(',', '.'))
  const isValid = length > 0 && length <= 1440
  return (
    <Dialog
      isOpen
      width={420}
      title={block ? t('preproduction.block.edit', 'Edit block') : t('preproduction.block.add', 'Add block')}
      onClose={onClose}
      onSubmit={() => {
        if (!isValid) return
        onSave({ type, name: name.trim(), minutes: length })
        onClose()
      }}
      summary={
        block && (
          <DeleteButton
            label={t('preproduction.block.delete', 'Delete block')}
            onDelete={() => {
              onClose()
              onDelete(block.id)
            }}
          />
        )
      }
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit" disabled={!isValid}>
            {t('preproduction.block.save', 'Save block')}
          </Button>
        </>
      }
    >
      <Select
        label={t('preproduction.block.type', 'Kind')}
        value={type}
        onChange={(next) => {
          setType(next)
          if (!block && usualMinutes[next]) setMinutes(usualMinutes[next])
        }}
        options={blockTypes.map((value) => ({ value, label: blockTypeLabel(t, value) }))}
      />
      <TextField
        label={t('preproduction.block.name', 'Name')}
        placeholder={blockTypeLabel(t, type)}
        autoComplete="off"
        value={name}
        onChange={setName}
      />
      <TextField
        label={t('preproduction.shot.duration', 'Duration')}
        suffix={t('preproduction.minutes', 'min')}
        inputMode="decimal"
        autoComplete="off"
        value={minutes}
        onChange={setMinutes}
        error={!isValid && minutes ? t('preproduction.block.invalid', 'Between 1 minute and a day.') : null}
      />
    </Dialog>
  )
}
